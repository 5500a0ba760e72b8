#include "game/hunter/mounting.hpp"

#include "game/companions/pet.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/hunter/hunter.hpp"
#include "game/stage/happenings.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr Color notice(0.7f, 0.9f, 1, 0.9f);
constexpr int landing_search = 6;  // tiles each way

void say(const Hunter& rider, std::string_view key) {
    rider.stage().tell(FloatingText{rider.place - Vec2(0, 24), std::string(key), notice, {}, rider.id()});
}

}

void Mounting::request() {
    if (preparing()) return cancel_preparation();
    if (!rider_.can_act() || rider_.is_held() || rider_.dodge.running() || rider_.melee_sequence.running())
        return;
    if (mounted() || !chosen_) return toggle();
    rider_.clear_input_buffers();
    preparing_uid_ = chosen_->record.uid;
    preparation_left_ = preparation_s;
    rider_.play_action(HunterAction::cast, preparation_s);
}

void Mounting::cancel_preparation() {
    if (!preparing()) return;
    preparation_left_ = 0;
    rider_.pose.action_left = 0;
    rider_.motion.reset();
}

// The hunter must stand still while mounting: they crouch, then rise into the saddle.
void Mounting::prepare(float seconds, Vec2 moved) {
    if (!preparing()) return;
    const bool same_mount = chosen_ && chosen_->record.uid == preparing_uid_;
    if (rider_.is_held() || rider_.is_buried() || rider_.dodge.running() || !same_mount)
        return cancel_preparation();
    if (moved != Vec2(0)) {
        say(rider_, "mount_stand_still");
        return cancel_preparation();
    }
    if (preparation_left_ <= seconds) {
        cancel_preparation();
        return toggle();
    }
    preparation_left_ -= seconds;
    const float progress = 1 - preparation_left_ / preparation_s;
    const float crouch = std::sin(pi * std::min(progress / 0.72f, 1.0f));
    rider_.motion.hold({{0, 2 * crouch - 8 * glm::smoothstep(0.72f, 1.0f, progress)},
                        0,
                        {1 + 0.08f * crouch, 1 - 0.15f * crouch}});
}

void Mounting::toggle() {
    if (!rider_.can_act() || rider_.dodge.running() || rider_.melee_sequence.running()) return;
    if (mounted()) return void(dismount());
    if (!chosen_) return say(rider_, rider_.traits.has_career ? "msg_no_mount" : "mount_host_only");
    if (chosen_->record.bond_uid) {
        Pet* carrier = find_carrier();
        if (!carrier) return rider_.stage().tell(FieldHint{rider_.id(), "mount_needs_companion"});
        carrier->veiled = true;
        carrier_ = rider_.stage().ref(*carrier);
    }

    rider_.clear_input_buffers();
    mount_ = chosen_;
    cruise_ = flight_s_ = lift_ = ridge_lift_ = 0;
    last_ground_ =
        rider_.stage().world.is_walkable(rider_.place) ? std::optional(rider_.place) : std::nullopt;

    look_.emplace();
    look_->anim = AnimState(mount_->art);
    look_->tint = mount_->tint;
    look_->place.flip = rider_.faces_left();
    look_->place.scale = Vec2(mount_->scale);
    align_root(look_->place, look_->anim.set(), flying() ? mount_->saddle : -strider_height);
    rider_.set_seated(true);
    rider_.motion.squash({1.22f, 0.78f}, 0.22f);
    follow(0, {0, 0});
    rider_.stage().tell(PlayUi{Sfx::capture, -14, rider_.id()});
    rider_.stage().tell(Orbital{.at = rider_.place, .count = 5, .radius = 14, .life = 0.3f});
}

// A resting companion can't be ridden.
Pet* Mounting::find_carrier() const {
    for (Pet& pet : rider_.stage().companions)
        if (pet.uid() == chosen_->record.bond_uid && !pet.resting()) return &pet;
    return nullptr;
}

// Over ground that isn't walkable, a flyer lands only when forced, and then on the nearest ground it finds.
bool Mounting::dismount(bool force) {
    if (!mounted()) return true;
    if (flying() && !rider_.stage().world.is_walkable(rider_.place)) {
        if (!force) {
            say(rider_, "mount_landing_ground");
            return false;
        }
        const std::optional<Vec2> landing = find_landing();
        if (!landing) return false;
        rider_.pose.feet.distance = 0;
        rider_.teleport(*landing);
    }
    if (Pet* carrier = rider_.stage().find(std::exchange(carrier_, {}))) {
        carrier->veiled = false;
        carrier->relocate_at(rider_.place);
    }
    cancel_attack();
    mount_.reset();
    look_.reset();
    last_ground_.reset();
    rider_.set_seated(false);
    rider_.motion.squash({1.22f, 0.78f}, 0.22f);
    rider_.stage().tell(CastEffect{.shape = CastShape::shockwave,
                                   .who = rider_.id(),
                                   .at = rider_.place,
                                   .radius = 30,
                                   .tone = Tone::stone});
    rider_.stage().tell(Dust{rider_.place});
    return true;
}

std::optional<Vec2> Mounting::find_landing() const {
    const WorldQueries& world = rider_.stage().world;
    const Vec2i middle = tile_of(rider_.place);
    std::optional<Vec2> best;
    float best_distance = landing_search * tile_size;
    for (int y = -landing_search; y <= landing_search; ++y)
        for (int x = -landing_search; x <= landing_search; ++x) {
            const Vec2 at = tile_center(middle + Vec2i(x, y));
            const float distance = glm::distance(at, rider_.place);
            if (distance >= best_distance || !world.is_walkable(at) ||
                world.guarded_path_blocked(rider_.place, at))
                continue;
            best = at;
            best_distance = distance;
        }
    if (best) return best;
    for (std::optional<Vec2> known : {last_ground_, std::optional(world.spawn_point())})
        if (known && world.is_walkable(*known)) return known;
    return std::nullopt;
}

// --- the mount's own attack ---

void Mounting::begin_attack() {
    if (!mounted() || !mount_->signature || winding_up()) return;
    if (!rider_.traits.hastened || !rider_.can_act() || rider_.is_held()) return;
    if (attack_cd_ > 0) return rider_.stage().tell(PlaySfx{Sfx::swing, rider_.place, -25});
    const MountSignature& signature = *mount_->signature;
    attack_at_ = rider_.place;
    windup_left_ = signature.windup;
    attack_cd_ = attack_total_ = signature.cooldown;
    rider_.stage().tell(CastEffect{.shape = CastShape::mount_charge,
                                   .who = rider_.id(),
                                   .at = attack_at_,
                                   .radius = signature.radius,
                                   .life = signature.windup,
                                   .tint = signature.tint});
    rider_.stage().tell(PlaySfx{Sfx::swing, attack_at_, -16});
}

void Mounting::wind_up(float seconds) {
    windup_left_ = std::max(windup_left_ - seconds, 0.0f);
    if (windup_left_ == 0 && mounted()) strike();
}

void Mounting::strike() {
    const MountSignature& signature = *mount_->signature;
    rider_.stage().tell(CastEffect{.shape = CastShape::mount_impact,
                                   .who = rider_.id(),
                                   .at = attack_at_,
                                   .radius = signature.radius,
                                   .life = 0.34f,
                                   .tint = signature.tint});
    rider_.motion.squash({1.22f, 0.78f}, 0.22f);
    const Ref<Body> source = rider_.stage().ref<Body>(rider_);
    if (mount_->record.bond_uid)
        rider_.stage().terrain_touched(
            {.id = "stampede", .points = {&attack_at_, 1}, .radius = signature.radius, .source = source});
    const bool struck = rider_.for_foes_within(attack_at_, signature.radius, [&](Body& foe, Vec2 away) {
        foe.take_damage({.amount = signature.damage, .direction = away, .source = source, .by = "stampede"});
        if (signature.status)
            foe.apply_status(*signature.status, signature.power, signature.duration, source);
        else
            foe.shove(away, signature.power);
    });
    if (struck) rider_.stage().tell(Shake{2, attack_at_});
}

void Mounting::cancel_attack() {
    if (!winding_up()) return;
    windup_left_ = 0;
    rider_.stage().tell(CastEffect{.shape = CastShape::mount_cancel,
                                   .who = rider_.id(),
                                   .at = attack_at_,
                                   .radius = mount_->signature->radius,
                                   .life = 0.01f,
                                   .tint = mount_->signature->tint});
}

void Mounting::cool_down(float seconds) { attack_cd_ = std::max(attack_cd_ - seconds, 0.0f); }

float Mounting::attack_ready() const {
    if (!mount_ || !mount_->signature) return -1;
    return 1 - attack_cd_ / std::max(attack_total_, 1.0f);
}

// --- the mount's picture ---

void Mounting::follow(float seconds, Vec2 moved) {
    if (!look_) return;
    const float distance = glm::length(moved);
    const bool travels = distance > 0.1f;
    if (std::abs(moved.x) > 0.01f) look_->place.flip = moved.x < 0;
    if (!flying()) {
        const float stride = rider_.stats.move_speed * speed_mult() * seconds;
        look_->anim.play(travels ? "walk" : "idle",
                         travels ? glm::clamp(distance / std::max(stride, 0.1f), 0.45f, 1.35f) : 1);
        look_->place.position = {0, strider_height};
    } else {
        const bool born_to_it = look_->anim.set() && look_->anim.set()->has("hover");
        const std::string_view clip = born_to_it ? (travels ? "fly" : "hover") : (travels ? "walk" : "idle");
        if (look_->anim.clip() != clip) look_->anim.join(clip, look_->anim.frame(), look_->anim.progress());
        cruise_ = glm::clamp(cruise_ + (travels ? 3.5f : -3.5f) * seconds, 0.0f, 1.0f);
        lift_ = lift_of_wings() + std::sin(flight_s_ * 4) * (1 - cruise_);
        flight_s_ += seconds;
        const float relief = rider_.stage().world.flight_relief(rider_.place), rise = 1.8f * seconds;
        ridge_lift_ += std::clamp(relief - ridge_lift_, -rise, rise);
        look_->place.position = {0, std::round(flyer_height + lift_ - 4 * cruise_ - 15 * ridge_lift_)};
    }
    look_->anim.step(seconds);
}

// Each wingbeat lifts the body; its highest point follows the stroke.
float Mounting::lift_of_wings() const {
    const Clip* clip = look_->anim.set() ? look_->anim.set()->clip_or_donor(look_->anim.clip()) : nullptr;
    if (!clip || clip->frames.empty()) return 0;
    const float beat = (static_cast<float>(look_->anim.frame()) + look_->anim.progress()) /
                       static_cast<float>(clip->frames.size());
    return std::cos(tau * (beat - 0.72f)) * lerp(2.8f, 1.6f, cruise_);
}

ShadowLook Mounting::shadow() const {
    if (!mounted()) return {};
    ShadowLook shadow{.width = 24, .height = 7};
    if (!flying()) return shadow;
    shadow.alpha = 0.63f - 0.18f * cruise_ - 0.028f * lift_ - 0.21f * ridge_lift_;
    shadow.scale = 1.04f - 0.16f * cruise_ - 0.28f * ridge_lift_;
    return shadow;
}

}
