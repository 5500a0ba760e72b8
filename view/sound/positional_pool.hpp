#pragma once

#include "engine/audio/audio.hpp"
#include "view/sound/sfx.hpp"

namespace qf::sfx {

// How far a sound carries, in pixels.
constexpr float routine_distance = 480, meteor_distance = 720, storm_distance = 900;

Voice make_voice(Audio& audio, float range);
bool is_heard(const Audio& audio, Vec2 at, float range = routine_distance);

// The few voices for the sounds of a world. A new sound takes a free one, or else cuts off the oldest routine
// sound. Routine sounds never cut off a falling meteor or a storm: while those take all voices, routine
// sounds are dropped. Sounds too far away to be heard take no voice.
class PositionalPool {
public:
    PositionalPool(Audio& audio, int count);

    void play(Sfx name, Vec2 at, float db = -8);
    void play_meteor(Vec2 at, int beat);  // from 1 on
    void play_storm(Vec2 at, bool red, bool advanced = false);

    struct Channel {
        Voice voice;
        float range = routine_distance, db = 0;
        Vec2 place{0, 0};
    };
    std::span<const Channel> channels() const { return channels_; }

private:
    void play(const Sound& sound, Vec2 at, float db, float range);
    Channel* choose(bool routine);

    const Audio& audio_;
    std::vector<Channel> channels_;
    std::size_t next_ = 0, next_contact_ = 0;
};

}
