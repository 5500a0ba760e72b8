#include "view/sound/stage_sound.hpp"

namespace qf {

constexpr float footstep_db = -25;

StageSound::StageSound(Audio& audio, Stage& stage, int voices)
    : voices_(audio, voices), ui_(audio, Bus::sfx) {
    ProtoSfx::warm();
    connections_.push_back(
        stage.hear<PlaySfx>([this](const PlaySfx& told) { voices_.play(told.sound, told.at, told.db); }));
    connections_.push_back(stage.hear<PlayUi>([this](const PlayUi& told) { play_ui(told.sound, told.db); }));
    connections_.push_back(stage.hear<PlayMeteorImpact>(
        [this](const PlayMeteorImpact& told) { voices_.play_meteor(told.at, told.beat); }));
    connections_.push_back(stage.hear<Footstep>([this](const Footstep& told) {
        voices_.play(told.stone ? Sfx::step_stone : Sfx::step_leaf, told.at, footstep_db);
    }));
}

void StageSound::play_ui(Sfx name, float db) {
    ui_.set_decibels(db);
    ui_.play(ProtoSfx::stream(name));
}

}
