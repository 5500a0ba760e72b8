#include "view/sound/stage_sound.hpp"

#include "view/kit/private_sound.hpp"

namespace qf {

constexpr float footstep_db = -25;

StageSound::StageSound(Audio& audio, Stage& stage, BodyId watched, int voices)
    : voices_(audio, voices),
      ui_(audio, Bus::sfx),
      ensemble_(audio, stage),
      storms_(audio, stage, voices_),
      fire_(audio, stage) {
    struck_.reserve(64);
    if (audio.has_output()) sfx::preload();
    connections_.push_back(stage.hear<PlaySfx>([this, &audio](const PlaySfx& told) {
        if (!sfx::is_heard(audio, told.at)) return;
        if (told.sound != Sfx::hit || !std::exchange(struck_now_, true))
            return voices_.play(told.sound, told.at, told.db);
        struck_.push_back(told);
    }));
    connections_.push_back(stage.hear<PrivateSound>(
        [this](const PrivateSound& told) { voices_.play(told.sound.sound, told.sound.at, told.sound.db); }));
    connections_.push_back(stage.hear<PlayUi>([this, watched](const PlayUi& told) {
        if (concerns(told.who, watched)) play_ui(told.sound, told.db);
    }));
    connections_.push_back(stage.hear<PlayMeteorImpact>(
        [this](const PlayMeteorImpact& told) { voices_.play_meteor(told.at, told.beat); }));
    connections_.push_back(stage.hear<Footstep>([this](const Footstep& told) {
        voices_.play(told.stone ? Sfx::step_stone : Sfx::step_leaf, told.at, footstep_db);
    }));
    connections_.push_back(
        stage.hear<ElementReactions>([this](const ElementReactions& told) { play(told); }));
}

// One sound for each kind of reaction, however many squares of the ground react.
void StageSound::play(const ElementReactions& met) {
    for (auto [kind, sound, db] : {std::tuple(ReactionKind::steam, Sfx::steam_hisses, -9.0f),
                                   {ReactionKind::conduction, Sfx::current_runs, -7.0f}}) {
        const auto first = std::ranges::find(met.reactions, kind, &ElementReaction::kind);
        if (first != met.reactions.end()) voices_.play(sound, first->at, db);
    }
}

// Blows of one step are spread over the next steps as a short roll, instead of one clap many times as loud.
void StageSound::step() {
    ensemble_.step();
    storms_.step();
    fire_.step();
    struck_now_ = !struck_.empty();
    if (struck_.empty()) return;
    const auto now = static_cast<std::ptrdiff_t>(1 + struck_.size() / 4);
    for (auto blow = struck_.begin(); blow != struck_.begin() + now; ++blow)
        voices_.play(blow->sound, blow->at, blow->db);
    struck_.erase(struck_.begin(), struck_.begin() + now);
}

void StageSound::play_ui(Sfx name, float db) {
    ui_.set_decibels(db);
    ui_.play(sfx::sound_of(name));
}

}
