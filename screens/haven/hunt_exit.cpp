#include "screens/haven/hunt_exit.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/interface.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/text_field.hpp"
#include "game/hunt/hunt_plan.hpp"
#include "game/session/solo_worlds.hpp"
#include "screens/panels/outing.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace qf {

using namespace ui;
using lang::t;

namespace {

struct SubpageLayout {
    std::string_view title;
    Vec2 size;
    std::string_view focus;
};
constexpr std::array<SubpageLayout, 3> layouts{{{"hv_go_hunting", {362, 244}, "HuntStart"},
                                                {"world_list", {380, 288}, "NewWorld"},
                                                {"world_new", {380, 310}, "WorldName"}}};

}

HuntExit::HuntExit(HavenScreen& host)
    : Service(host, "HuntExitPage"),
      subpage_(first_subpage()),
      seed_(host.session, *this, "HuntStart"),
      new_seed_(host.session, *this, "CreateWorld") {
    seed_.submitted = [this] { start(); };
    new_seed_.submitted = [this] { create(); };
    resize(layouts[static_cast<std::size_t>(subpage_)].size);
}

void HuntExit::attached() {
    Service::attached();
    interface()->focus(subpage_ == Subpage::gate ? "HuntStart" : "OpenWorld");
}

std::string HuntExit::title() const {
    return std::string(t(layouts[static_cast<std::size_t>(subpage_)].title));
}

HuntExit::Subpage HuntExit::first_subpage() const {
    return host.session.solo_world().empty() ? Subpage::gate : Subpage::lives;
}

bool HuntExit::cancel() {
    if (subpage_ == first_subpage()) return Service::cancel();
    turn_to(subpage_ == Subpage::new_life ? Subpage::lives : Subpage::gate);
    return true;
}

void HuntExit::turn_to(Subpage subpage) {
    const SubpageLayout& layout = layouts[static_cast<std::size_t>(subpage)];
    subpage_ = subpage;
    failed_ = false;
    if (subpage == Subpage::new_life && name_.empty())
        name_ = solo_worlds::unused_label(host.session.player_name());
    resize(layout.size);
    refresh({std::string(layout.focus)});
}

void HuntExit::fill(Control& rows) {
    switch (subpage_) {
        case Subpage::gate: return fill_gate(rows);
        case Subpage::lives: return fill_lives(rows);
        case Subpage::new_life: return fill_new_life(rows);
    }
}

// --- the gate ---

void HuntExit::fill_gate(Control& rows) {
    if (hunter().kills == 0)
        note(rows, t("hunt_first_gate"));
    else
        rows.add<Label>(fmt::format("{}", fmt::join(nearly_reached(host.session), "\n")))
            .wrapped()
            .color(theme::lumen);
    note(rows, land_note());
    rows.add<Button>(t("hunt_start"), "PrimaryButton")
        .named("HuntStart")
        .min_size(0, 26)
        .neighbours({.up = "HuntSeedEdit", .down = "SoloWorlds"})
        .disabled(!seed_.is_valid())
        .on_press([this] { start(); });
    seed_.add_to(rows);
    if (host.session.plays_alone())
        rows.add<Button>(t("world_list")).named("SoloWorlds").min_size(0, 22).on_press([this] {
            turn_to(Subpage::lives);
        });
}

// A land that the hunter knows keeps its countries, so those opened since are only in new lands. Countries
// behind a gate are in every land.
std::string HuntExit::land_note() const {
    const HuntResume land = seed_.seed() ? HuntPlan::last_place(host.session, seed_.seed()) : HuntResume();
    if (land.empty()) return std::string(t("hunt_begins_anew"));
    std::vector<std::string> missing;
    for (const std::string& id : biomes::hunt_biome_pool(hunter()))
        if (std::ranges::find(land.biomes, id) == land.biomes.end() &&
            !biomes::biome_definition(id)->entrance())
            missing.push_back(biomes::biome_name(id));
    if (missing.empty()) return std::string(t("hunt_goes_on"));
    return t("hunt_lacks_countries", fmt::format("{}", fmt::join(missing, ", ")));
}

// An empty field means a new world, so a seed is chosen here: without one, the hunt would continue where the
// last one ended.
void HuntExit::start() {
    if (!seed_.apply()) return refresh({"HuntSeedEdit"});
    std::optional<HuntSeed>& seed = host.session.next_hunt.seed;
    if (!seed) seed = host.session.rng().next();
    host.go_to("hunt");
}

// --- other lives ---

void HuntExit::fill_lives(Control& rows) {
    const std::string& open = host.session.solo_world();
    auto add = [&](const std::string& text, bool is_open, std::function<void()> then) {
        auto& button = rows.add<Button>((is_open ? "• " : "") + text);
        button.shortened().tooltip(text).min_size(0, 22).on_press(std::move(then));
        if (is_open) button.named("OpenWorld");
        return &button;
    };
    note(rows, t(failed_ ? "world_error" : "world_tip"));
    rows.add<Button>(t("world_new")).named("NewWorld").min_size(0, 22).on_press([this] {
        turn_to(Subpage::new_life);
    });
    add(std::string(t("world_original")), open.empty(),
        [this] { host.session.solo_world().empty() ? turn_to(Subpage::gate) : enter_life(""); });
    for (const SoloWorldRow& world : solo_worlds::list(host.session.player_name())) {
        if (world.state == SoloWorldRow::lost) {
            note(rows, t("world_lost"));
            continue;
        }
        const bool damaged = world.state == SoloWorldRow::damaged;
        add(damaged ? t("world_damaged", world.label) : fmt::format("{}  ·  {}", world.label, world.seed),
            world.label == open, [this, label = world.label] { enter_life(label); });
    }
}

// The main save continues in the Haven, a solo world in its hunt.
void HuntExit::enter_life(std::string_view world) {
    failed_ = !host.session.open_solo_world(world);
    if (failed_) return refresh();
    host.go_to(world.empty() ? "haven" : "hunt");
}

void HuntExit::fill_new_life(Control& rows) {
    rows.add<TextField>(name_)
        .placeholder(t("world_name"))
        .at_most(solo_worlds::max_label_length)
        .on_change([this](const std::string& text) { name_ = text; })
        .on_submit([this](const std::string&) { create(); })
        .named("WorldName")
        .min_size(0, 24);
    new_seed_.add_to(rows);
    note(rows, t(failed_ ? "world_error" : "world_tip"));
    rows.add<Button>(t("world_create"), "PrimaryButton")
        .named("CreateWorld")
        .min_size(0, 26)
        .neighbours({.up = "HuntSeedEdit"})
        .on_press([this] { create(); });
    rows.add<Button>(t("world_list")).named("WorldList").min_size(0, 22).on_press([this] {
        turn_to(Subpage::lives);
    });
}

void HuntExit::create() {
    if (!new_seed_.is_valid()) return refresh({"HuntSeedEdit"});
    const HuntSeed seed = new_seed_.seed().value_or(host.session.rng().next());
    failed_ = !host.session.create_solo_world(name_, seed);
    if (failed_) return refresh({"WorldName"});
    host.go_to("hunt");
}

}
