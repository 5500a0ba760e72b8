#pragma once

#include "screens/hunt/hunt_hud.hpp"

namespace qf {

// One skill of the bar: what it is, how long until it can be cast again, and the key that casts it.
class SkillChip : public ui::Kind<SkillChip> {
public:
    using Press = std::function<void(CastSlot slot)>;
    SkillChip(const HuntHud::Shown& shown, CastSlot slot, Press press);

    bool press(Vec2) override { return press_(slot_), true; }

private:
    void draw(Canvas& canvas, Rect at) const override;
    void draw_cooldown(Canvas& canvas, Rect tile, const SkillDef& skill) const;
    float cooldown_share(const SkillDef& skill) const;

    const HuntHud::Shown& shown_;
    CastSlot slot_;
    Press press_;
};

}
