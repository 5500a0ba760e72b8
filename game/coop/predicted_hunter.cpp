#include "game/coop/predicted_hunter.hpp"

#include "game/stage/countdown.hpp"

namespace qf {

namespace {

constexpr std::size_t longest = 60;  // steps without an answer, after which the hunter stops

}

void PredictedHunter::step(const Intent& wants, std::uint32_t number) {
    cool_down();
    cast(wants, number);
    const Vec2 before = place_;
    const Stride taken = stride(wants, number);
    if (unconfirmed_.size() < longest) {
        unconfirmed_.push_back(taken);
        place_ = after(place_, taken);
    }
    if (!dodge_.running()) tread(place_ - before);

    constexpr float small = 8, slowly = 0.08f, quickly = 0.25f;  // pixels; shares corrected in each step
    const Vec2 back = error_ * (glm::length(error_) < small ? slowly : quickly);
    place_ += back;
    error_ -= back;
}

// --- skills ---

// Cooldowns never quite end here: only the host can say that a skill is ready.
void PredictedHunter::cool_down() {
    constexpr float almost = 0.001f;
    for (SlotSheet& slot : hunter_.slots)
        if (slot.left_s > 0) slot.left_s = std::max(slot.left_s - Body::step_s, almost);
    for (Cast& cast : casts_) cast.since_s += Body::step_s;
}

void PredictedHunter::cast(const Intent& wants, std::uint32_t number) {
    for (std::size_t i = 0; i < casts_.size(); ++i) {
        const std::uint32_t count = wants.casts[i].count;
        if (std::exchange(casts_[i].count, count) == count) continue;
        casts_[i] = {.count = count, .number = number, .waits = true};
        hunter_.slots[i].left_s = hunter_.slots[i].cooldown_s;
    }
}

void PredictedHunter::reconcile_cast(CastSlot slot, std::uint32_t obeyed) {
    constexpr float cools_at_least_s = 0.5f;  // shorter ones may be over before the answer arrives
    Cast& cast = casts_[static_cast<std::size_t>(slot)];
    SlotSheet& sheet = hunter_.slots[static_cast<std::size_t>(slot)];
    if (!cast.waits) return;
    cast.waits = obeyed < cast.number;
    if (cast.waits)
        sheet.left_s = std::max(sheet.left_s, sheet.cooldown_s - cast.since_s);
    else if (sheet.left_s <= 0 && sheet.cooldown_s > cools_at_least_s)
        stage_.tell(CastRefused{hunter_.who, slot});
}

// --- movement ---

PredictedHunter::Stride PredictedHunter::stride(const Intent& wants, std::uint32_t number) {
    const std::uint32_t asked = wants.presses[static_cast<std::size_t>(Act::dodge)];
    const bool asks = std::exchange(dodges_asked_, asked) != asked;
    if (dodge_.running()) {
        const float before = dodge_.seconds();
        const Stride rush{number, dodge_.step(Body::step_s), false};
        if (dodge_.leaves_image(before)) ++images_, stage_.tell(Afterimage{hunter_.who});
        return rush;
    }
    if (asks && hunter_.pace > 0 && hunter_.dodges > 0)
        begin_dodge(glm::length(wants.move) > 0.1f ? wants.move : wants.aim - place_, number);
    if (wants.move.x != 0 && hunter_.pace > 0) faces_left_ = wants.move.x < 0;
    return {number, wants.move * (hunter_.pace * Body::step_s)};
}

// Doesn't dodge where it would vault a rift: only the host can do that.
void PredictedHunter::begin_dodge(Vec2 way, std::uint32_t number) {
    constexpr float clip_s = 0.18f;
    const Vec2 direction = way == Vec2(0) ? Vec2(1, 0) : direction_of(way);
    if (stage_.world.rift_vault_landing(place_, direction, Dodge::distance)) return;
    dodge_.refill();
    dodge_.start(direction, 1);
    dodged_in_ = number;
    --hunter_.dodges;
    gait_.play_phase("dodge", clip_s);
    tell_dodge(stage_, hunter_.who, place_, place_ + direction * Dodge::distance);
}

Vec2 PredictedHunter::after(Vec2 at, const Stride& stride) const {
    if (stride.way == Vec2(0)) return at;
    if (!stride.on_foot) return project_move(stage_.world, at, stride.way);
    return project_walk(stage_.world, at, stride_on_foot(stage_.world, at, stride.way), true);
}

void PredictedHunter::tread(Vec2 moved) {
    constexpr float still = 0.05f;
    walks_ = glm::length(moved) > still;
    const std::optional<Vec2> foot = feet_.step(place_, moved);
    if (!foot || stage_.world.is_crater_swimming(place_)) return;
    stage_.tell(GrassFootfall{hunter_.who, *foot});
    stage_.tell(Footstep{*foot, direction_of(moved), stage_.world.has_rocky_footing(place_)});
}

bool PredictedHunter::has_shown(const Afterimage& told) {
    if (told.who != hunter_.who || images_ == 0) return false;
    --images_;
    return true;
}

// --- the host's state ---

void PredictedHunter::reconcile(std::uint32_t obeyed) {
    constexpr float farthest = 10 * tile_size;  // larger errors are corrected at once
    for (CastSlot slot = 0; slot < cast_slot_count; ++slot) reconcile_cast(slot, obeyed);
    if (obeyed < dodged_in_) hunter_.dodges = std::max(hunter_.dodges - 1, 0);

    while (!unconfirmed_.empty() && unconfirmed_.front().number <= obeyed) unconfirmed_.pop_front();
    if (hunter_.dead || hunter_.buried) unconfirmed_.clear();
    Vec2 at = at_host_ = hunter_.place;
    for (const Stride& stride : unconfirmed_) at = after(at, stride);
    error_ = at - place_;
    if (!std::exchange(stands_, !hunter_.dead) || glm::length(error_) > farthest)
        place_ = at, error_ = {0, 0};
    hunter_.place = place_;
}

// Attacks and casts are shown as the host sends them. Standing, walking and dodging are predicted.
void PredictedHunter::apply_to(Puppet& body) {
    body.place = hunter_.place = place_;
    auto* look = std::get_if<HunterLook>(&body.shown());
    if (!look || look->dead || look->mount) return;
    AnimState& shown = look->body.anim;
    if (gait_.set() != shown.set()) gait_.wear(shown.set());
    if (gait_.clip() != "dodge" || !gait_.playing()) gait_.play(walks_ ? "walk" : "idle");
    gait_.step(Body::step_s);
    const bool acts = shown.clip() != "idle" && shown.clip() != "walk" && shown.clip() != "dodge";
    bool& flip = look->body.place.flip;
    if (acts) return void(faces_left_ = flip);
    shown = gait_;
    flip = faces_left_;
}

}
