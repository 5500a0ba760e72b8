#include "game/session/deeds/looks.hpp"

#include "game/session/character_file.hpp"

namespace qf::deeds {

const CosmeticRecord* grant_hunt_cosmetic(Session& session, std::string_view biome, bool legendary) {
    if (!may::earn_rewards(session.play_mode())) return nullptr;
    const CosmeticRecord* piece = wardrobe::grant_hunt_cosmetic(session.edit(), biome, legendary);
    if (session.mark_changed(piece != nullptr)) session.discovery_rewards_changed.emit();
    return piece;
}

void toggle_cosmetic(Session& session, std::string_view id) {
    if (session.mark_changed(wardrobe::toggle_cosmetic(session.edit(), id)))
        session.discovery_rewards_changed.emit();
}

void set_wings_visible(Session& session, bool visible) {
    if (session.mark_changed(std::exchange(session.edit().wardrobe.hunt_cosmetics.wings_visible, visible) !=
                             visible))
        session.discovery_rewards_changed.emit();
}

bool set_hunter_look(Session& session, const TrailLook& look, bool immediate) {
    if (look == session.hunter().wardrobe.look) return true;
    auto change = [&](HunterState& hunter) {
        hunter.wardrobe.look = look;
        return true;
    };
    if (immediate ? !session.commit(change) : !session.mark_changed(change(session.edit()))) return false;
    session.discovery_rewards_changed.emit();
    return true;
}

// --- indicators ---

bool set_indicator_choice(Session& session, std::string_view skill, std::string_view choice) {
    ActiveIndicators& in_force = session.indicators();
    if (!in_force.theme_available(session.hunter(), choice)) return false;
    if (!indicators::can_customize(session.hunter(), skill)) return false;
    if (!in_force.choose(session.edit(), skill, choice)) return true;
    session.mark_changed(!in_force.guest);
    session.indicator_choice_changed.emit(skill);
    return true;
}

void begin_guest_indicators(Session& session, std::string_view nickname) {
    const std::string_view name = utf8::trimmed(nickname);
    const files::Path save = character_file::main_save(name);
    std::optional<IndicatorProfile>& guest = session.indicators().guest;
    if (session.logged_in() && save == session.save_path())
        guest = {session.hunter().wardrobe.indicator_choices, indicators::earned_themes(session.hunter())};
    else
        guest = name.empty() ? IndicatorProfile() : indicators::read_profile(save);
    session.indicator_themes_changed.emit();
}

void end_guest_indicators(Session& session) {
    if (!session.indicators().guest) return;
    session.indicators().guest.reset();
    session.indicator_themes_changed.emit();
}

void read_account_themes(Session& session, int status, std::string_view reply) {
    auto themes = indicators::account_themes(status, reply);
    if (themes == session.indicators().account_themes) return;
    session.indicators().account_themes = std::move(themes);
    session.indicator_themes_changed.emit();
}

}
