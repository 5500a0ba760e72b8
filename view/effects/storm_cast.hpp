#pragma once

#include "game/stage/telegraphs.hpp"
#include "view/effects/storm_arcs.hpp"

namespace qf {

// One breath of a storm dragon, from the first crackle until the air is dark again.
struct StormCast {
    static constexpr float release_life = 0.68f, return_life = 0.2f;
    static constexpr std::array return_beats{0.3f, 0.6f};  // when an advanced one strikes again

    struct Shard {  // a spark that leaps out of the ground
        Vec2 direction{1, 0};
        float speed = 0, lift = 0, size = 0, heat = 0;
    };

    std::uint32_t key = 0;  // 0: unused
    StormBreath breath;
    Vec2 source{0, 0}, center{0, 0};  // the dragon's mouth; what is struck
    float radius = 0;
    float progress = 0;  // of the windup
    float age = -1;      // seconds since it struck; below 0 it charges
    bool warned = false, detailed = true;
    float phase = 0;  // radians, random
    std::vector<storm::Arc> charge, bolt, trails;
    std::vector<Shard> shards;

    // A strike is identified by its dragon and its place.
    static std::uint32_t key_of(const StormBreath& breath, Vec2 center);

    bool charges() const { return age < 0; }
    Color tint() const { return breath.red ? storm::red : storm::cold; }
    Vec2 sky() const;  // where a red one comes from
    Vec2 origin() const { return breath.red ? sky() : source; }
    float bearing() const;  // of the marks that it leaves

    float life() const { return breath.advanced ? return_beats[1] + return_life : release_life; }
    float return_beat() const;  // the last that has begun; 0: none
    float since_beat() const { return age - return_beat(); }
    float channel_life() const { return return_beat() > 0 ? return_life : breath.red ? 0.4f : 0.3f; }
    float flash() const;  // how bright it is now, 0 to 1
};

}
