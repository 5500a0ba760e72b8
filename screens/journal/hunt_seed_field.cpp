#include "screens/journal/hunt_seed_field.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/text_field.hpp"
#include "game/hunt/hunt_plan.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;
using lang::t;

namespace {

// One entry of the list of known worlds, or a heading if it has no seed.
struct KnownWorld {
    std::string text;
    std::optional<HuntSeed> seed;
};

std::vector<KnownWorld> known_worlds(const HuntSeeds& seeds) {
    constexpr std::size_t most_recent = 50;
    std::vector<KnownWorld> worlds;
    auto add_part = [&](std::string_view title, const std::vector<HuntSeed>& part) {
        if (!part.empty()) worlds.push_back({std::string(t(title)), {}});
        for (HuntSeed seed : part) worlds.push_back({std::to_string(seed), seed});
    };
    std::vector<HuntSeed> recent;
    for (HuntSeed seed : seeds.hunt_seed_history())
        if (!seeds.is_favorite(seed) && recent.size() < most_recent) recent.push_back(seed);
    add_part("hunt_seed_favorites", seeds.favorite_hunt_seeds());
    add_part("hunt_seed_recent", recent);
    return worlds;
}

}

HuntSeedField::HuntSeedField(Session& session, Page& page, std::string_view start_button)
    : session_(session), page_(page), start_button_(start_button) {
    if (const auto proposed = HuntPlan::proposed_seed(session)) text_ = std::to_string(*proposed);
}

void HuntSeedField::add_to(Control& rows) {
    auto& own = rows.add<Column>(4);
    own.add<Label>(t("hunt_seed_label")).color(theme::gold);
    add_buttons(own);
    own.add<TextField>(text_)
        .placeholder(t("hunt_seed_random"))
        .for_typing(Keyboard::digits)
        .clearable()
        .on_change([this](const std::string& text) { choose(text); })
        .on_submit([this](const std::string&) {
            if (submitted) submitted();
        })
        .named("HuntSeedEdit")
        .neighbours({.up = "HuntSeedHistory", .down = start_button_})
        .min_size(0, 26);
    if (!is_valid())
        own.add<Label>(t("hunt_seed_invalid")).named("HuntSeedError").wrapped().color(theme::bad);
}

void HuntSeedField::add_buttons(Control& rows) {
    auto& row = rows.add<Row>(4);
    std::vector<Option> options;
    const auto worlds = known_worlds(session_.hunt_seeds);
    for (const KnownWorld& world : worlds)
        options.push_back(world.seed ? Option(world.text) : Option::part(world.text));
    row.add<DropDown>()
        .caption(t("hunt_seed_history"))
        .options(std::move(options))
        .on_pick([this, worlds](int index) { choose(worlds[static_cast<std::size_t>(index)].text); })
        .named("HuntSeedHistory")
        .disabled(worlds.empty())
        .neighbours({.down = "HuntSeedEdit"})
        .wide()
        .min_size(0, 22);
    const bool is_favorite = seed() && session_.hunt_seeds.is_favorite(*seed());
    row.add<Button>(t(is_favorite ? "hunt_seed_unfavorite" : "hunt_seed_favorite"))
        .toggles(is_favorite)
        .on_press([this] { toggle_favorite(); })
        .named("HuntSeedFavorite")
        .disabled(!seed() || !session_.hunt_seeds.can_be_favorite(*seed()))
        .neighbours({.down = "HuntSeedEdit"})
        .wide();
    row.add<Button>(t("hunt_seed_roll"))
        .allows_quick_presses()
        .on_press([this] { choose(""); })
        .named("HuntSeedRandom")
        .neighbours({.down = "HuntSeedEdit"})
        .wide();
}

void HuntSeedField::choose(std::string_view text) {
    text_ = text;
    page_.refresh();
}

void HuntSeedField::toggle_favorite() {
    session_.hunt_seeds.toggle_favorite_hunt_seed(*seed());
    page_.refresh();
}

bool HuntSeedField::apply() {
    if (!is_valid()) return false;
    session_.next_hunt.seed = seed();
    return true;
}

}
