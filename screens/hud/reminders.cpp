#include "screens/hud/reminders.hpp"

#include "engine/text/lang.hpp"
#include "engine/text/turns.hpp"

namespace qf {

using lang::t;

Reminders::Reminders(const HudContext& context) : kept_points_(points_to_spend(context.session.hunter())) {}

// A reminder that is interrupted by foes counts as read.
bool Reminders::keeps_showing(float& left_s, bool calm) {
    if (!calm && left_s < reading_time_s) left_s = 0;
    if (!calm || left_s <= 0) return false;
    left_s -= check_interval_s;
    return true;
}

std::string Reminders::current_hint(const HudContext& context) {
    constexpr int many = 2 * progression::points_per_level;
    constexpr float breath_s = 2;
    if (context.hunter.hosted) return "";
    const HunterState& hunter = context.session.hunter();
    calm_s_ = context.hunter.dead || !context.no_foe_in_sight() ? 0 : calm_s_ + check_interval_s;
    const bool calm = calm_s_ > breath_s;
    if (belongings::has_room(hunter))
        bag_left_s_ = reading_time_s, bag_hint_.clear();
    else if (keeps_showing(bag_left_s_, calm)) {
        if (bag_hint_.empty()) bag_hint_ = lang::in_turn("hunt_bag_full");
        return std::string(t(bag_hint_));
    }

    const int points = points_to_spend(hunter);
    kept_points_ = std::min(kept_points_, points);
    if (points < many || (kept_points_ >= many && points < 2 * kept_points_)) return "";
    if (keeps_showing(points_left_s_, calm)) {
        const std::string key = context.keys.label("toggle_character");
        return key.empty() ? t("hunt_points_menu", points) : t("hunt_points", key, points);
    }
    if (points_left_s_ <= 0) kept_points_ = points, points_left_s_ = reading_time_s;
    return "";
}

}
