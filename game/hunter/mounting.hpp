#pragma once

#include "engine/base/ref.hpp"
#include "game/hunter/mount.hpp"
#include "game/stage/looks.hpp"

#include <optional>

namespace qf {

class Pet;
class Hunter;

// A hunter's mount and riding. Mounting takes 0.8 s of standing still, and a heavy hit throws the rider off.
class Mounting {
public:
    static constexpr float preparation_s = 0.8f;
    static constexpr float flyer_height = -27, strider_height = -18;  // of the mount's picture
    static constexpr Vec2 seat{0, -2};                                // of the rider above it

    explicit Mounting(Hunter& rider) : rider_(rider) {}

    // Sets the mount that the player has chosen, if any. A mount that is being ridden stays.
    void choose(std::optional<Mount> mount) { chosen_ = std::move(mount); }

    void request();                     // the mount key: starts mounting, cancels it, or dismounts
    void toggle();                      // immediately
    bool dismount(bool force = false);  // returns true if the hunter is on foot afterwards
    void cancel_preparation();
    void begin_attack();
    void cancel_attack();

    void cool_down(float seconds);  // of the attack; also while on foot or dead
    void prepare(float seconds, Vec2 moved);
    void wind_up(float seconds);
    void follow(float seconds, Vec2 moved);  // animates the mount's picture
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
    ShadowLook shadow() const;   // of the hunter, mounted or on foot
    float attack_ready() const;  // 0 to 1; negative if the mount has no attack

private:
    Pet* find_carrier() const;
    std::optional<Vec2> find_landing() const;
    void strike();
    float lift_of_wings() const;

    Hunter& rider_;
    std::optional<Mount> chosen_, mount_;
    std::int64_t preparing_uid_ = -1;
    float preparation_left_ = 0;
    Ref<Pet> carrier_;  // the companion that is being ridden
    std::optional<Vec2> last_ground_;
    float attack_cd_ = 0, attack_total_ = 0, windup_left_ = 0;
    Vec2 attack_at_{0, 0};

    std::optional<SpriteLook> look_;
    float cruise_ = 0, flight_s_ = 0, lift_ = 0;  // 0 hovers, 1 travels; seconds; pixels
    float ridge_lift_ = 0;                        // 1 above the highest pass
};

}
