#include "screens/hud/reminders.hpp"

#include "engine/text/lang.hpp"

namespace qf {

using lang::t;

Reminders::Reminders(const HudShown& shown) : kept_points_(points_to_spend(shown.session.hunter())) {}

// Whoever is disturbed has read it.
bool Reminders::goes_on(float& left_s, bool calm) {
    if (!calm && left_s < reads_s) left_s = 0;
    if (!calm || left_s <= 0) return false;
    left_s -= looks_every_s;
    return true;
}

std::string Reminders::now(const HudShown& shown) {
    constexpr int many = 2 * progression::points_per_level;
    constexpr float breath_s = 2;
    if (shown.hunter.hosted) return "";
    const HunterState& hunter = shown.session.hunter();
    calm_s_ = shown.hunter.dead || !shown.in_peace() ? 0 : calm_s_ + looks_every_s;
    const bool calm = calm_s_ > breath_s;
    if (belongings::has_room(hunter))
        bag_left_s_ = reads_s;
    else if (goes_on(bag_left_s_, calm))
        return std::string(t("hunt_bag_full"));

    const int points = points_to_spend(hunter);
    kept_points_ = std::min(kept_points_, points);
    if (points < many || (kept_points_ >= many && points < 2 * kept_points_)) return "";
    if (goes_on(points_left_s_, calm)) {
        const std::string key = shown.keys.label("toggle_character");
        return key.empty() ? t("hunt_points_menu", points) : t("hunt_points", key, points);
    }
    if (points_left_s_ <= 0) kept_points_ = points, points_left_s_ = reads_s;
    return "";
}

}
