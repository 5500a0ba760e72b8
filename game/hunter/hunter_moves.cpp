/*
 * Moves the body over the ground. An ordinary step is scaled by the terrain, joined by pushes and
 * then limited by obstacles. A dodge is either a rush, whose stride is handed out step by step, or
 * a vault over a rift, which sets the place itself until it lands. Footfalls follow from the
 * distance covered.
 */
#include "game/hunter/hunter.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

namespace {

constexpr float rift_hint_pause_s = 2;

}

void Hunter::face(Vec2 direction) {
    // A purely vertical direction keeps the present side.
    if (direction.x != 0) look_.body.place.flip = direction.x < 0;
}

void Hunter::try_move(Vec2 step, bool follow_grade, Vec2 pushed) {
    const WorldQueries& world = stage().world;
    // A vault follows its own line, so the requested step and any push are ignored.
    if (dodge.vaulting()) return advance_vault();
    const bool airborne = is_airborne(), walks = follow_grade && !airborne && step != Vec2(0);
    const bool can_swim = walks && !mounting.mounted();
    const Vec2 before = place;
    if (walks) step = can_swim ? stride_on_foot(world, before, step) : world.ground_stride(before, step);
    // Added after the terrain has scaled the stride, so slopes and deep water don't weaken a push.
    step += pushed;
    if (step == Vec2(0)) return;

    place = walks ? project_walk(world, before, step, can_swim)
                  : project_move(world, before, step, airborne, can_swim);
    // Looks at the way that was wanted, not at the place reached, since project_walk may already
    // have stopped or turned the step.
    if (!airborne && timers_.rift_hint <= 0 && world.rift_path_blocked(before, before + step)) {
        timers_.rift_hint = rift_hint_pause_s;
        stage().tell(FieldHint{id(), "msg_rift_vault"});
    }
    if (airborne && place != before && world.is_walkable(place)) mounting.remember_ground(place);
}

// --- dodging ---

void Hunter::begin_dodge(Vec2 way) {
    mounting.cancel_preparation();
    ++aims_dropped_;
    buffered_s_.dodge = 0;
    // Without a clear way to go (0.1 or shorter), the dodge heads for the aim, and if that gives
    // no direction either, to the right.
    Vec2 direction = direction_of(glm::length(way) > 0.1f ? way : intent.aim - place);
    if (direction == Vec2(0)) direction = {1, 0};
    dodge.start(direction, stats.dodge_recharge_s);
    // Records the start before anything moves the body; missed_by later tests blows against it.
    dodged_ = {place, stage().real_time};
    play_action(HunterAction::dodge, 0.18f);

    const std::optional<Vec2> far_bank = stage().world.rift_vault_landing(place, direction, Dodge::distance);
    if (far_bank) {
        dodge.vault(place, *far_bank);
        knockback_ = {0, 0};
        face(direction);
        motion.reset();
    } else {
        motion.dodge(direction);
    }
    // Only the player's own machine goes on, so the wind burst of the gale rune is also limited to
    // it.
    if (!traits.plays_here) return;

    tell_dodge(stage(), id(), place, far_bank.value_or(place + direction * Dodge::distance));
    if (stats.rune_dodge == Rune::gale) wind_burst();
}

// Leaves three afterimages behind, which help the eye to follow.
Vec2 Hunter::rush() {
    const float before = dodge.seconds();
    const Vec2 stride = dodge.step(step_s);
    if (!dodge.vaulting() && dodge.leaves_image(before)) stage().tell(Afterimage{id()});
    return stride;
}

void Hunter::advance_vault() {
    const Dodge::Vault vault = *dodge.vaulting();
    // Placed by progress between both banks rather than by adding strides, so no error builds up.
    place = lerp(vault.from, vault.to, dodge.progress());
    if (dodge.running()) return;
    const WorldQueries& world = stage().world;
    // If the far end can't be walked on, the hunter resumes at a point found from where the vault
    // began.
    if (!world.is_walkable(place)) place = world.resume_point(vault.from);
    dodge.land();
    pose.feet.distance = 0;
}

// --- feet ---

void Hunter::tread(Vec2 moved) {
    if (mounting.flying()) return;
    const std::optional<Vec2> foot = pose.feet.step(place, moved);
    const WorldQueries& world = stage().world;
    // The stride is counted before this check, so swimming still advances it but leaves no
    // footfall.
    if (!foot || world.is_crater_swimming(place)) return;
    const bool rides = mounting.mounted();
    stage().tell(GrassFootfall{id(), *foot, rides ? 39.0f : 33.0f, rides ? 1.15f : 1.0f});
    if (traits.plays_here && !rides)
        stage().tell(Footstep{*foot, direction_of(moved), world.has_rocky_footing(place)});
}

}
