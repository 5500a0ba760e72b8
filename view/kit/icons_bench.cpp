/*
 * Shows the icons of the atlas in rows for a look by eye, and checks that the game's content has
 * icons at all. The drawing goes through the atlas itself, whereas the check starts from the
 * content tables and asks sprites::icon for each key. Neither function is called directly here:
 * the two objects at the end hand them to the bench under the name "icons".
 */
#include "engine/atlas/atlas.hpp"
#include "engine/bench/bench.hpp"
#include "engine/canvas/scene.hpp"
#include "game/career/discoveries.hpp"
#include "game/career/dragon_gifts.hpp"
#include "game/career/political_contract.hpp"
#include "game/career/rivals.hpp"
#include "game/content/companion_skill.hpp"
#include "game/content/endgame_drops.hpp"
#include "game/content/lair_chapter.hpp"
#include "game/items/item_tables.hpp"
#include "game/skills/class_tree.hpp"
#include "game/skills/hunter_class.hpp"
#include "view/kit/icons.hpp"

#include <cstdlib>

using namespace qf;

// workbench shot icons [PART OF A NAME] [--icon 16] [--from 100]: all icons of that size.
static void draw_icons(Canvas& canvas, const Arguments& arguments) {
    // The slash belongs to the ending, so that a size of 6 does not also match "/16". Without a
    // part of a name, every name matches.
    const std::string wanted = arguments.word(1), ending = "/" + arguments.option("icon", "16");
    // The number starts after the slash; 16 gives steps of 19, which leaves 3 pixels between
    // icons.
    const auto step = static_cast<float>(std::atoi(ending.c_str() + 1) + 3);
    double hidden = arguments.number("from", 0);
    canvas.rect({{0, 0}, canvas.size()}, Color(0x17142c));
    Vec2 place(2, 2);
    for (const AtlasPicture& entry : read_atlas(art_folder(), "icons").value_or(Atlas{}).pictures) {
        // The countdown comes last, so it runs only for entries that match: --from 100 passes over
        // the first 100 matches, not the first 100 pictures of the atlas.
        if (!entry.name.ends_with(ending) || entry.name.find(wanted) == std::string::npos || hidden-- > 0)
            continue;
        canvas.sprite(picture("icons/" + entry.name), place, {.root = Vec2(0)});
        place.x += step;
        // Starts a new row when the next icon would not fit. Nothing stops at the lower edge;
        // --from brings later icons into view.
        if (place.x + step > canvas.size().x) place = {2, place.y + step};
    }
}

// The skills that quests, rivals, dragons and a writ teach.
static std::vector<std::pair<std::string_view, std::string_view>> skills_of_rewards() {
    // Pairs of the file to name in a report and the id to look up. They are views, not copies, so
    // the tables must outlive the list.
    std::vector<std::pair<std::string_view, std::string_view>> skills{
        {"political_contract.json", political_contract().spell.id}};
    for (const auto& [_, gift] : dragon_gifts())
        skills.emplace_back("dragon_inheritance.json", gift.skill.id);
    // Rewards of other kinds are passed over, here and in the quests below.
    for (const auto& [_, reward] : rivals::reward_table())
        if (reward.kind == RewardKind::skill) skills.emplace_back("hunt_rival_rewards.json", reward.id);
    for (const DiscoveryQuest& quest : discoveries::discovery_table().quests)
        for (const Reward& reward : quest.rewards)
            if (reward.kind == RewardKind::skill) skills.emplace_back("hunt_discoveries.json", reward.id);
    return skills;
}

// Items are looked up through sprites::icon too, because item_icon would answer with a pouch and
// hide the gap. No rarity is given, so a thing painted only in its rarities is reported; one
// painted size is enough.
static void check_icons(const bench::Report& report) {
    auto expect = [&](std::string_view file, std::string_view name) {
        if (!sprites::icon(name)) report(file, name, "has no icon");
    };
    for (const auto& [key, base] : items::item_bases()) expect("items.json", key);
    for (const RuneDef& rune : items::rune_defs()) expect("runes.json", rune.key);
    // Drops without a prestige variant have no key to check here.
    for (const EndgameDrop& drop : endgame_drops::all())
        if (drop.prestige) expect("hunt_endgame_drops.json", drop.prestige->key);
    for (const Artifact& artifact : lair_chapter().release.artifacts) expect("chapter.json", artifact.id);
    for (std::string_view id : class_ids)
        for (const SkillDef& skill : class_tree(id).nodes()) expect("skill_trees", skill.id);
    for (const CompanionSkillDef& skill : companion_tables().skills) expect("companions.json", skill.id);
    for (auto [file, id] : skills_of_rewards()) expect(file, id);
}

static const bench::Scene icons{"icons", draw_icons};
static const bench::Check icons_check{"icons", check_icons};
