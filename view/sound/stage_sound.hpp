#pragma once

#include "game/stage/stage.hpp"
#include "view/sound/positional_pool.hpp"

namespace qf {

// What happens on a stage, as it sounds.
class StageSound {
public:
    StageSound(Audio& audio, Stage& stage, int voices = 8);
    StageSound(const StageSound&) = delete;
    StageSound& operator=(const StageSound&) = delete;

    void play_ui(Sfx name, float db = -8);  // everywhere alike; a new one cuts the last
    ProtoSfx::PositionalPool& voices() {
        return voices_;
    }  // for warnings, which time their sounds themselves

private:
    ProtoSfx::PositionalPool voices_;
    Voice ui_;
    std::vector<Connection> connections_;
};

}
