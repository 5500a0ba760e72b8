#pragma once

#include "game/frames/frame_set.hpp"
#include "game/session/pet_record.hpp"
#include "game/stage/intent.hpp"
#include "game/stage/looks.hpp"

#include <optional>

namespace qf {

class ProtoPlayer;

// A mount's own attack: a blow around the rider after a short windup.
struct MountSignature {
    float windup = 0, cooldown = 0;  // seconds
    float radius = 0, damage = 0;    // pixels; not the hunter's
    Color tint;
    std::optional<Status> status;   // none: it shoves
    float power = 0, duration = 0;  // pixels of a shove, or the status's

    static void fields(auto& field, auto& signature) {
        field("windup", signature.windup);
        field("cooldown", signature.cooldown);
        field("radius", signature.radius);
        field("damage", signature.damage);
        field("status", signature.status);
        field("power", signature.power);
        field("duration", signature.duration);
    }
};

struct Mount {
    MountRecord record;
    const FrameSet* art = nullptr;  // none: it is drawn as a drake or a stalker
    std::optional<MountSignature> signature;
    Color tint;

    bool flies() const { return record.kind == "fly"; }
};

// The hunter in the saddle: getting there takes 0.8 s of standing still, and a hard blow throws the rider.
class Mounting {
public:
    static constexpr float preparation_s = 0.8f;
    static constexpr float flyer_height = -27, strider_height = -18;  // of the mount's picture
    static constexpr Vec2 seat{0, -2};                                // of the rider above it

    explicit Mounting(ProtoPlayer& rider) : rider_(rider) {}

    // The mount that the player has chosen; nothing where there is none. The one that is ridden stays.
    void choose(std::optional<Mount> mount) { chosen_ = std::move(mount); }

    void request();                     // the mount key: begins, gives up, or gets off
    void toggle();                      // at once
    bool dismount(bool force = false);  // true when the hunter stands on their feet afterwards
    void cancel_preparation();
    void begin_attack();
    void cancel_attack();

    void cool_down(float seconds);  // the attack; also while on foot, or dead
    void prepare(float seconds, Vec2 moved);
    void wind_up(float seconds);
    void follow(float seconds, Vec2 moved);  // the mount's picture
    void remember_ground(Vec2 at) { last_ground_ = at; }
    void take_cooldown_of(const Mounting& other) {
        attack_cd_ = other.attack_cd_, attack_total_ = other.attack_total_;
    }

    bool mounted() const { return mount_.has_value(); }
    bool flying() const { return mount_ && mount_->flies(); }
    bool winding_up() const { return windup_left_ > 0; }
    bool preparing() const { return preparation_left_ > 0; }
    const std::optional<Mount>& mount() const { return mount_; }
    float speed_mult() const { return mount_ ? mount_->record.speed_mult : 1; }
    const std::optional<SpriteLook>& look() const { return look_; }
    float attack_ready() const;  // 0 to 1; below 0: the mount has no attack

private:
    std::optional<Vec2> find_landing() const;
    void strike();

    ProtoPlayer& rider_;
    std::optional<Mount> chosen_, mount_;
    std::int64_t preparing_uid_ = -1;
    float preparation_left_ = 0;
    std::optional<Vec2> last_ground_;
    float attack_cd_ = 0, attack_total_ = 0, windup_left_ = 0;
    Vec2 attack_at_{0, 0};

    std::optional<SpriteLook> look_;
    float cruise_ = 0, flight_s_ = 0;
};

}
