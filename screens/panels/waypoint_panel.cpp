/*
 * Builds the rows for one world's marks and carries out the presses on them. build() chooses the
 * world and a mark, then adds the parts that this world allows; the marking row and the action row
 * need a journal. Presses go to the Journal, which answers with a problem key that is empty on
 * success. show_result() keeps that key or the success key in status_, and the refreshed page
 * shows it. entry() reads through seed_, so build() or offer_travel() has to run before anything
 * else.
 */
#include "screens/panels/waypoint_panel.hpp"

#include "engine/ui/label.hpp"
#include "engine/ui/text_field.hpp"
#include "game/hunt/journal.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;
using lang::t;

static const Color mark_colour = Color::from_hex(waypoints::color, {});

const WaypointEntry& WaypointPanel::entry() const {
    return recorded(host_.session.hunter().travels.hunt_waypoints, *seed_);
}

// Null outside a hunt and also in a hunt in another world. mark(), track(), erase() and travel()
// use the result unchecked, because their controls are only added while it is not null.
Journal* WaypointPanel::journal() const {
    Journal* journal = host_.journal();
    return journal && journal->seed() == *seed_ ? journal : nullptr;
}

// The start comes first, then the pins in their order.
std::vector<int> WaypointPanel::destinations() const {
    std::vector<int> all;
    if (entry().spawn) all.push_back(waypoints::spawn_target);
    for (int pin = 0; pin < std::ssize(entry().pins); ++pin) all.push_back(pin);
    return all;
}

void WaypointPanel::build(Control& rows, HuntSeed seed) {
    // Only a change of world resets the choice and the message. A rebuild for the same seed keeps
    // both, and so does the first build after offer_travel(), which has already set seed_.
    if (std::exchange(seed_, seed) != seed) {
        chosen_ = entry().target;
        status_.clear();
    }
    const std::vector<int> all = destinations();
    // A removed pin can leave chosen_ pointing at nothing. The first destination then takes its
    // place, so add_destinations() can count on finding chosen_ in the list.
    if (std::ranges::find(all, chosen_) == all.end())
        chosen_ = all.empty() ? waypoints::no_target : all.front();
    if (journal()) journal()->consider(chosen_);

    auto& column = rows.add<Column>(4).named("HuntWaypoints");
    column.add<Label>(t("hunt_waypoint_title")).variation("Title").color(mark_colour);
    if (journal()) add_marking(column);
    if (!all.empty()) add_destinations(column);
    if (journal()) add_actions(column);
    std::string_view status = status_;
    // A result from the last press goes before the hint about having no pins. The start doesn't
    // count as a pin here.
    if (status.empty() && entry().pins.empty()) status = "hunt_waypoint_empty";
    if (!status.empty()) column.add<Label>(t(status)).named("WaypointStatus").wrapped();
}

void WaypointPanel::offer_travel() {
    // Needs a running hunt. Setting seed_ here keeps the next build() from replacing the journal's
    // suggestion with the followed mark.
    seed_ = host_.journal()->seed();
    chosen_ = host_.journal()->destination();
    if (chosen_ == waypoints::no_target) status_ = "hunt_waypoint_travel_refuge";
}

void WaypointPanel::add_marking(Control& rows) {
    auto& row = rows.add<Row>(4);
    row.add<TextField>(name_)
        .placeholder(t("hunt_waypoint_name"))
        .at_most(waypoints::max_name)
        .on_change([this](const std::string& text) { name_ = text; })
        .on_submit([this](const std::string&) { mark(); })
        .named("WaypointName")
        .wide()
        .min_size(0, theme::button_height);
    row.add<Button>(t("hunt_waypoint_mark"))
        .named("MarkWaypoint")
        .min_size(0, theme::button_height)
        .neighbours({.down = "WaypointDestination"})
        .on_press([this] { mark(); });
}

void WaypointPanel::add_destinations(Control& rows) {
    const std::vector<int> all = destinations();
    std::vector<Option> titles;
    for (int index : all) titles.emplace_back(waypoints::title(entry(), index));
    const auto picked = std::ranges::find(all, chosen_) - all.begin();
    // The menu works with positions in the list, not with pin numbers. With a start and two pins
    // the list is start, 0, 1, so picking position 2 chooses pin 1. The handler holds its own copy
    // of the list because it runs after this function has returned.
    rows.add<DropDown>()
        .options(std::move(titles), static_cast<int>(picked))
        .on_pick([this, all](int index) {
            chosen_ = all[static_cast<std::size_t>(index)];
            status_.clear();
            page_.refresh();
        })
        .shortened()
        .named("WaypointDestination")
        .tooltip(waypoints::title(entry(), chosen_))
        .min_size(0, theme::button_height);
    const std::string way = bearing();
    if (!way.empty()) rows.add<Label>(way).wrapped().color(mark_colour);
}

void WaypointPanel::add_actions(Control& rows) {
    // Pins count from 0, so a negative choice such as the start is no pin and can be followed, but
    // not travelled to or removed.
    const bool tracked = chosen_ == entry().target, is_pin = chosen_ >= 0;
    auto& row = rows.add<Row>(4);
    auto add = [&](std::string_view name, std::string_view text, bool able, void (WaypointPanel::*act)()) {
        row.add<Button>(t(text))
            .named(name)
            .wide()
            .min_size(0, theme::button_height)
            .disabled(!able)
            .on_press([this, act] { (this->*act)(); });
    };
    add("TrackWaypoint", tracked ? "hunt_waypoint_untrack" : "hunt_waypoint_track",
        chosen_ != waypoints::no_target, &WaypointPanel::track);
    add("TravelWaypoint", "hunt_waypoint_travel", is_pin, &WaypointPanel::travel);
    add("RemoveWaypoint", "hunt_waypoint_remove", is_pin, &WaypointPanel::erase);
}

// Outside a hunt, marks have no direction, so this only says which one is followed.
std::string WaypointPanel::bearing() const {
    const int followed = entry().target;
    if (!host_.journal())
        return followed == waypoints::no_target
                   ? ""
                   : t("hunt_waypoint_active", waypoints::title(entry(), followed));
    const std::optional<Vec2> at = waypoints::position(entry(), chosen_);
    // A direction needs both the hunter's place in this same world and a known position for the
    // mark; without either, the label is left out.
    if (!journal() || !at) return "";
    const std::string way = waypoints::bearing(journal()->hunter_place(), *at, tile_size);
    return chosen_ == followed ? t("hunt_waypoint_active", way) : way;
}

// --- actions ---

void WaypointPanel::say(std::string_view key) {
    status_ = key;
    chosen_ = entry().target;
    page_.refresh();
}

// Shows the result of an action. Returns true if there was no problem.
bool WaypointPanel::show_result(std::string_view problem, std::string_view done) {
    status_ = problem.empty() ? done : problem;
    page_.refresh();
    return problem.empty();
}

void WaypointPanel::mark() {
    // After a problem the typed name stays, so that it can be corrected.
    if (!show_result(journal()->mark_hunt_waypoint(name_), "hunt_waypoint_marked"))
        return page_.refresh({"WaypointName"});
    name_.clear();
    // The new pin is the last one: with three pins it has number 2. show_result() refreshed before
    // this choice was made, so the page is refreshed again.
    chosen_ = static_cast<int>(entry().pins.size()) - 1;
    page_.refresh({"WaypointDestination"});
}

void WaypointPanel::track() {
    // Read before the journal call, which changes the target that this compares with.
    const bool stop = chosen_ == entry().target;
    show_result(journal()->target_hunt_waypoint(stop ? waypoints::no_target : chosen_),
                stop ? "hunt_waypoint_stopped" : "");
}

void WaypointPanel::erase() {
    if (!show_result(journal()->remove_hunt_waypoint(chosen_), "hunt_waypoint_removed")) return;
    // Pins are known by their position, so the old number may now belong to another pin.
    chosen_ = entry().target;
    page_.refresh({"WaypointDestination"});
}

void WaypointPanel::travel() {
    // The title is taken before the journal moves the hunter, and arrived_() comes last because it
    // may put the page away.
    const std::string place = waypoints::title(entry(), chosen_);
    if (!show_result(journal()->travel_to_hunt_waypoint(chosen_))) return;
    host_.hint(t("hunt_waypoint_traveled", place));
    arrived_();
}

}
