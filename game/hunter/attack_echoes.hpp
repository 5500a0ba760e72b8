#pragma once

#include "engine/base/geometry.hpp"

#include <vector>

namespace qf {

class Hunter;

// A blow or shot that a rune repeats a moment later in the same direction.
struct AttackEcho {
    enum class Kind { swing, rend, bolt, arrow } kind = Kind::swing;
    Vec2 direction{1, 0};
    float damage = 0, distance = 0;  // of the original shot, and to its target
    float left = 0.25f;              // seconds
    static constexpr float strength = 0.4f;
};

class AttackEchoes {
public:
    void add(const AttackEcho& echo) { waiting_.push_back(echo); }
    void step(Hunter& hunter, float seconds);
    void clear() { waiting_.clear(); }

private:
    std::vector<AttackEcho> waiting_;
};

}
