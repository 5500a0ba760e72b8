#pragma once

#include "engine/ui/control.hpp"
#include "game/hunter/player_input.hpp"

namespace qf {

// One skill of the bar: what it is, how long until it can be cast again, and the key that casts it.
class SkillChip : public ui::Kind<SkillChip> {
public:
    using Press = std::function<void(CastSlot slot)>;
    SkillChip(const ProtoPlayer& hunter, PlayerInput& input, CastSlot slot, Press press);
    SkillChip& key(std::string label) { return key_ = std::move(label), *this; }

    bool press(Vec2) override { return press_(slot_), true; }

private:
    void draw(Canvas& canvas, Rect at) const override;
    float cooldown_share(const SkillDef& skill) const;

    const ProtoPlayer& hunter_;
    PlayerInput& input_;
    CastSlot slot_;
    Press press_;
    std::string key_;
};

}
