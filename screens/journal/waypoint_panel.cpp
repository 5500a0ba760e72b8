#include "screens/journal/waypoint_panel.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/text_field.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;
using ProtoLang::t;

static const Color mark_colour = Color::from_hex(HuntWaypoints::color, {});

// The spawn point comes first, then the pins in their order.
static std::vector<int> destinations(const WaypointEntry& entry) {
    std::vector<int> all;
    if (entry.spawn) all.push_back(HuntWaypoints::spawn_target);
    for (int pin = 0; pin < std::ssize(entry.pins); ++pin) all.push_back(pin);
    return all;
}

void WaypointPanel::build() {
    const WaypointEntry& entry = journal_.waypoints();
    const std::vector<int> all = destinations(entry);
    if (std::ranges::find(all, chosen_) == all.end())
        chosen_ = all.empty() ? HuntWaypoints::no_target : all.front();
    journal_.consider(chosen_);

    auto& rows = add<Column>(4);
    rows.add<Label>(t("hunt_waypoint_title")).variation("Title").color(mark_colour);
    auto& marking = rows.add<Row>(4);
    marking.add<TextField>(name_)
        .placeholder(t("hunt_waypoint_name"))
        .at_most(HuntWaypoints::max_name)
        .on_change([this](const std::string& text) { name_ = text; })
        .on_submit([this](const std::string&) { mark(); })
        .named("WaypointName")
        .wide()
        .min_size(0, 20);
    marking.add<Button>(t("hunt_waypoint_mark")).named("MarkWaypoint").on_press([this] { mark(); });
    if (!all.empty()) {
        std::vector<Option> titles;
        for (int index : all) titles.emplace_back(HuntWaypoints::title(entry, index));
        const auto picked = std::ranges::find(all, chosen_) - all.begin();
        rows.add<DropDown>()
            .options(std::move(titles), static_cast<int>(picked))
            .on_pick([this, all](int index) {
                chosen_ = all[static_cast<std::size_t>(index)];
                status_.clear();
                refresh();
            })
            .shortened()
            .named("WaypointDestination")
            .tooltip(HuntWaypoints::title(entry, chosen_))
            .min_size(0, 20);
        rows.add<Label>(bearing()).wrapped().color(mark_colour);
    }
    add_actions(rows);
    std::string_view status = status_;
    if (status.empty() && entry.pins.empty()) status = "hunt_waypoint_empty";
    if (!status.empty()) rows.add<Label>(t(status)).named("WaypointStatus").wrapped();
}

void WaypointPanel::add_actions(Control& rows) {
    const bool tracked = chosen_ == journal_.waypoints().target, is_pin = chosen_ >= 0;
    auto& row = rows.add<Row>(4);
    row.add<Button>(t(tracked ? "hunt_waypoint_untrack" : "hunt_waypoint_track"))
        .named("TrackWaypoint")
        .wide()
        .min_size(0, 20)
        .disabled(chosen_ == HuntWaypoints::no_target)
        .on_press([this] { track(); });
    row.add<Button>(t("hunt_waypoint_travel"))
        .named("TravelWaypoint")
        .wide()
        .min_size(0, 20)
        .disabled(!is_pin)
        .on_press([this] { travel(); });
    row.add<Button>(t("hunt_waypoint_remove"))
        .named("RemoveWaypoint")
        .wide()
        .min_size(0, 20)
        .disabled(!is_pin)
        .on_press([this] { erase(); });
}

std::string WaypointPanel::bearing() const {
    const WaypointEntry& entry = journal_.waypoints();
    const std::optional<Vec2> at = HuntWaypoints::position(entry, chosen_);
    if (!at) return "";
    const std::string way = HuntWaypoints::bearing(hunter_.place, *at, tile_size);
    return chosen_ == entry.target ? t("hunt_waypoint_active", way) : way;
}

// --- what is done ---

// True when it was, and the page shows what came of it either way.
bool WaypointPanel::did(std::string_view problem, std::string_view done) {
    status_ = problem.empty() ? done : problem;
    refresh();
    return problem.empty();
}

void WaypointPanel::mark() {
    if (!did(journal_.mark_hunt_waypoint(name_), "hunt_waypoint_marked")) return;
    name_.clear();
    chosen_ = static_cast<int>(journal_.waypoints().pins.size()) - 1;
    refresh({"WaypointDestination"});
}

void WaypointPanel::track() {
    const bool stop = chosen_ == journal_.waypoints().target;
    did(journal_.target_hunt_waypoint(stop ? HuntWaypoints::no_target : chosen_),
        stop ? "hunt_waypoint_stopped" : "");
}

void WaypointPanel::erase() {
    if (!did(journal_.remove_hunt_waypoint(chosen_), "hunt_waypoint_removed")) return;
    chosen_ = journal_.waypoints().target;
    refresh({"WaypointDestination"});
}

void WaypointPanel::travel() {
    const std::string place = HuntWaypoints::title(journal_.waypoints(), chosen_);
    if (did(journal_.travel_to_hunt_waypoint(chosen_))) arrived_(place);
}

}
