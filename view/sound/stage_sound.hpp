#pragma once

#include "game/stage/happenings.hpp"
#include "game/stage/stage.hpp"
#include "view/sound/ensemble.hpp"
#include "view/sound/fire_sound.hpp"
#include "view/sound/positional_pool.hpp"
#include "view/sound/storm_sound.hpp"

namespace qf {

// The sounds of everything that happens on a stage.
class StageSound {
public:
    StageSound(Audio& audio, Stage& stage, BodyId watched = 0, int voices = 8);
    StageSound(const StageSound&) = delete;
    StageSound& operator=(const StageSound&) = delete;

    void step();  // after each step of the rules

    void play_ui(Sfx name, float db = -8);  // the same everywhere; a new one cuts off the last
    // For warnings, which time their sounds themselves.
    sfx::PositionalPool& voices() { return voices_; }

private:
    void play(const ElementReactions& met);

    sfx::PositionalPool voices_;
    Voice ui_;
    Ensemble ensemble_;
    StormSound storms_;
    FireSound fire_;
    std::vector<PlaySfx> struck_;  // blows of one step, which wait for their turn
    bool struck_now_ = false;
    std::vector<Connection> connections_;
};

}
