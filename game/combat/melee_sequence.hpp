#pragma once

#include "engine/base/geometry.hpp"
#include "game/skills/skill_def.hpp"

namespace qf {

class Hunter;

// Three consecutive blows of one cast: two and a finisher. The first strikes at the moment of the cast.
class MeleeSequence {
public:
    void start(Hunter& hunter, SkillRef def, Vec2 aim, float damage);
    void step(Hunter& hunter, float seconds);
    void stop() { def_ = nullptr; }
    bool running() const { return def_ != nullptr; }

private:
    struct Blow {
        Vec2 start, end, direction;
        float radius, half_arc;  // a sweep has an arc, the other blows a line or a point
    };
    Blow slash_through(Hunter& hunter);
    Blow sweep(Hunter& hunter);
    Blow finish(Hunter& hunter);
    bool strike(Hunter& hunter, const Blow& blow, float damage);
    bool is_omnislash() const { return def_->params.pattern == SkillPattern::omnislash; }

    SkillRef def_;  // null: not running
    Vec2 aim_{1, 0}, origin_{0, 0}, finisher_at_{0, 0};
    float damage_ = 0, left_ = 0;
    int beat_ = 0;
};

}
