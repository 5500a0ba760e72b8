#pragma once

#include "game/stage/looks.hpp"

#include <optional>

namespace qf {

class Stage;

// A short dash during which nothing can hurt the hunter. Its three charges return one after another. A dodge
// toward a rift in the ground vaults it.
class Dodge {
public:
    static constexpr int max_charges = 3;
    static constexpr float duration_s = 0.12f, distance = 64, vault_height = 18;  // pixels

    struct Vault {
        Vec2 from, to;
    };

    bool start(Vec2 direction, float recharge_s);  // returns false without a charge
    Vec2 step(float seconds);                      // returns the movement in this time
    void stop() { left_s_ = 0, vault_.reset(); }
    void recharge(float seconds, float recharge_s);
    void refill() { charges_ = max_charges, next_charge_s_ = 0; }

    bool running() const { return left_s_ > 0; }
    float seconds() const { return duration_s - left_s_; }  // since it began
    // A dodge leaves three afterimages of the hunter behind. Returns whether one has become due since the
    // dodge was `before` seconds old.
    bool leaves_image(float before) const;
    int charges() const { return charges_; }
    float recharge_progress(float recharge_s) const;
    Vec2 direction() const { return direction_; }

    void vault(Vec2 from, Vec2 to) { vault_ = {from, to}; }
    const std::optional<Vault>& vaulting() const { return vault_; }
    float progress() const { return glm::clamp(1 - left_s_ / duration_s, 0.0f, 1.0f); }
    float height() const { return vault_ ? vault_height * std::sin(pi * progress()) : 0; }
    void land() { vault_.reset(); }

private:
    int charges_ = max_charges;
    float next_charge_s_ = 0, left_s_ = 0;
    Vec2 direction_{1, 0};
    std::optional<Vault> vault_;
};

// The sound and effects of a dodge, for the player of that hunter.
void tell_dodge(Stage& stage, BodyId who, Vec2 from, Vec2 to);

}
