#include "game/hunter/proto_player.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

namespace {

constexpr float crater_swim_speed = 0.55f, rift_hint_pause_s = 2, footfall_px = 20;
constexpr float still = 0.05f;  // pixels; who moves less stands

}

void ProtoPlayer::face(Vec2 direction) {
    if (direction.x != 0) look_.body.place.flip = direction.x < 0;
}

void ProtoPlayer::_try_move(Vec2 step, bool follow_grade, Vec2 pushed) {
    const WorldQueries& world = stage().world;
    if (dodge.vaulting()) return advance_vault();
    const bool airborne = is_airborne(), walks = follow_grade && !airborne && step != Vec2(0);
    const bool can_swim = walks && !mounting.mounted();
    const Vec2 before = place;
    if (walks) step = world.ground_stride(before, step);
    if (can_swim && world.is_crater_swimming(before)) step *= crater_swim_speed;
    step += pushed;
    if (step == Vec2(0)) return;

    place = _project_move(world, before, step, airborne, can_swim);
    if (!airborne && timers_.rift_hint <= 0 && world.rift_path_blocked(before, before + step)) {
        timers_.rift_hint = rift_hint_pause_s;
        stage().tell(FieldHint{id(), "msg_rift_vault"});
    }
    if (airborne && place != before && world.is_walkable(place)) mounting.remember_ground(place);
}

// --- dodging ---

void ProtoPlayer::begin_dodge(Vec2 way) {
    mounting.cancel_preparation();
    ++aims_dropped_;
    asked_.dodge = 0;
    Vec2 direction = direction_of(glm::length(way) > 0.1f ? way : intent.aim - place);
    if (direction == Vec2(0)) direction = {1, 0};
    dodge.start(direction, stats.dodge_recharge_s);
    dodged_ = {place, stage().real_time};
    play_action(HunterAction::dodge, 0.18f);

    const std::optional<Vec2> far_bank = stage().world.rift_vault_landing(place, direction, Dodge::distance);
    if (far_bank) {
        dodge.vault(place, *far_bank);
        knockback_ = {0, 0};
        face(direction);
        motion.rest();
    } else {
        motion.dodge(direction);
    }
    if (role != HunterRole::local) return;

    stage().tell(PlaySfx{Sfx::swing, place, -16});
    stage().tell(Burst{.at = place,
                       .direction = -direction,
                       .amount = 8,
                       .lifetime = 0.28f,
                       .spread_deg = 24,
                       .v_min = 60,
                       .v_max = 150,
                       .s_min = 0.6f,
                       .s_max = 1.4f,
                       .colour = {0.55f, 0.9f, 1, 0.75f}});
    stage().tell(CastEffect{.shape = CastShape::ribbon_streak,
                            .who = id(),
                            .at = place,
                            .to = far_bank.value_or(place + direction * Dodge::distance),
                            .life = 0.25f,
                            .width = 7,
                            .tone = Tone::azure});
    if (stats.rune_dodge == Rune::gale) wind_burst();
}

// Its picture stays behind three times, which makes the eye follow.
Vec2 ProtoPlayer::rush() {
    const float before = dodge.seconds();
    const Vec2 stride = dodge.step(step_s);
    for (float moment : {0.02f, 0.055f, 0.09f})
        if (!dodge.vaulting() && before < moment && moment <= dodge.seconds()) stage().tell(Afterimage{id()});
    return stride;
}

void ProtoPlayer::advance_vault() {
    const Dodge::Vault vault = *dodge.vaulting();
    place = lerp(vault.from, vault.to, dodge.progress());
    if (dodge.running()) return;
    const WorldQueries& world = stage().world;
    if (!world.is_walkable(place)) place = world.resume_point(vault.from);
    dodge.land();
    pose.tread_distance = 0;
}

// --- feet ---

void ProtoPlayer::tread(Vec2 moved) {
    const float distance = glm::length(moved);
    if (distance <= still || mounting.flying()) return;
    pose.tread_distance += distance;
    if (pose.tread_distance < footfall_px) return;
    pose.tread_distance = std::fmod(pose.tread_distance, footfall_px);

    const WorldQueries& world = stage().world;
    if (world.is_crater_swimming(place)) return;
    const Vec2 direction = moved / distance;
    const Vec2 foot = place + left_of(direction) * (pose.left_foot ? 2.5f : -2.5f);
    pose.left_foot = !pose.left_foot;
    const bool rides = mounting.mounted();
    stage().tell(GrassFootfall{id(), foot, rides ? 39.0f : 33.0f, rides ? 1.15f : 1.0f});
    if (role == HunterRole::local && !rides)
        stage().tell(Footstep{foot, direction, world.has_rocky_footing(place)});
}

}
