#pragma once

#include "game/stage/stage.hpp"
#include "view/effects/slam_claims.hpp"
#include "view/effects/swings.hpp"
#include "view/sound/positional_pool.hpp"

namespace qf {

struct Struck;

// Gives everything more important than a blow sound layers of its own, on voices that no blow can cut off.
// Each is an existing sound at another pitch: steel and earth mean that something happens, low bells that
// something is over.
class Ensemble {
public:
    Ensemble(Audio& audio, Stage& stage);

    void step();  // after each step of the rules

    struct Layer {
        Sfx sound;
        double pitch;  // at most 8.7: Safari plays nothing above 384 kHz
        float db;
        int after;  // steps
    };

    static Sound sound_of(const Layer& layer);  // not cached

private:
    void play(std::span<const Layer> layers, Vec2 at);
    bool ends_pack(const Stage& stage, const Struck& told);

    struct Due {
        const Layer* layer;
        Vec2 at;
        float db;
        int after;
    };
    const Audio& audio_;
    std::vector<Voice> voices_;  // the one that was used last is the last
    std::vector<Due> due_;
    SlamClaims slams_;
    Swings swings_;
    int fallen_ = 0;  // in quick succession
    double fell_s_ = -100;
    Vec2 fell_at_{0, 0};
    std::vector<Connection> connections_;
};

}
