#pragma once

#include "game/content/hazard_pattern.hpp"
#include "game/hunter/hunter.hpp"

namespace qf {

// Attacks of the land itself during a fight against a great foe. Its pattern is shown on the ground, and then
// hits every hunter and companion who is still there.
class HazardCycle {
public:
    enum class Source : std::uint8_t { legend, contract };
    HazardCycle(const HazardPattern& pattern, Source whom) : pattern_(pattern), source_(whom) {}

    void step(Creature& boss, const Hunter& hunter, bool in_arena);

private:
    struct Burst {
        float left;   // seconds until its warning appears
        Vec2 offset;  // tiles, sideways and forwards
        float size;
        Vec2 ahead;  // from the boss to the hunter when the cycle began
    };
    struct Strike {
        float left;
        Footprint ground;
        Warning warning;
    };
    bool turns() const { return source_ == Source::legend && pattern_.style == HazardStyle::tide; }
    void follow(const Hunter& hunter);
    void begin(Vec2 ahead);
    Footprint ground_of(const Burst& burst, const Creature& boss, const Hunter& hunter) const;
    void warn(const Burst& burst, const Creature& boss, const Hunter& hunter);
    void land(const Footprint& ground, const Creature& boss) const;
    void show(const Footprint& ground, const Creature& boss) const;

    const HazardPattern& pattern_;
    const Source source_;
    std::vector<Burst> bursts_;
    std::vector<Strike> strikes_;
    float next_s_ = 1.8f;
    BodyId followed_ = 0;
    Vec2 seen_at_{0, 0}, runs_{0, 0};  // tiles a second, smoothed
};

}
