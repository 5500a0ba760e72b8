#include "game/items/item_tables.hpp"
#include "game/items/named_gear.hpp"
#include "game/session/deeds/belongings.hpp"
#include "screens/haven/haven_bench.hpp"

// The pages for work on gear and skills: with nothing yet, with a few things, with as much as a hunter can
// have, and, for scripts, with enough of everything that recipes need.
namespace qf {

namespace {

using bench::HavenAlone;
using bench::open_page;

std::unique_ptr<Screen> supply(Devices& devices, const Arguments&) {
    const std::vector<std::string> given{"--life", "new"};
    auto haven = std::make_unique<HavenAlone>(devices, Arguments(given), HavenScreen::Mode::home);
    HunterState& hunter = haven->session.change();
    hunter.gold = 1000;
    for (std::string_view material : materials::ids) hunter.workshop.materials[std::string(material)] = 30;
    ItemRecord essences = items::make_essence();
    essences.qty = 3;
    deeds::add_item(haven->session, essences);
    for (const RuneDef& rune : items::rune_defs())
        deeds::add_item(haven->session, items::make_rune(rune.key));
    return haven;
}

const bench::ScreenMaker workshop{"workshop", supply};
const bench::ScreenMaker forge{"forge", open_page({"Forge"}, "ordinary")};
const bench::ScreenMaker full_forge{"forge-full", open_page({"Forge"}, "full")};
const bench::ScreenMaker new_forge{"forge-new", open_page({"Forge"}, "new")};
const bench::ScreenMaker enchanter{"enchanter", open_page({"Enchanter"}, "ordinary")};
const bench::ScreenMaker full_enchanter{"enchanter-full", open_page({"Enchanter"}, "full")};
const bench::ScreenMaker alchemy{"skill-alchemy", open_page({"Enchanter", "SkillAlchemy"}, "ordinary")};
const bench::ScreenMaker new_alchemy{"skill-alchemy-new", open_page({"Enchanter", "SkillAlchemy"}, "new")};
const bench::ScreenMaker new_enchanter{"enchanter-new", open_page({"Enchanter"}, "new")};

}

}
