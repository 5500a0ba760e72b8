#include "view/sound/positional_pool.hpp"

#include <algorithm>

namespace qf::sfx {

Voice make_voice(Audio& audio, float range) { return Voice(audio, Bus::sfx, range); }

bool is_heard(const Audio& audio, Vec2 at, float range) {
    return glm::distance(at, audio.listener()) < range;
}

PositionalPool::PositionalPool(Audio& audio, int count) : audio_(audio) {
    for (int i = 0; i < count; ++i) channels_.push_back({make_voice(audio, routine_distance)});
}

void PositionalPool::play(Sfx name, Vec2 at, float db) {
    if (name != Sfx::hit) return play(sound_of(name), at, db, routine_distance);
    play(weapon_contacts()[next_contact_], at, db, routine_distance);
    next_contact_ = 1 - next_contact_;
}

void PositionalPool::play_meteor(Vec2 at, int beat) {
    auto take = static_cast<std::size_t>(std::clamp(beat, 1, 3) - 1);
    play(meteor_impacts()[take], at, take == 0 ? -7 : -10, meteor_distance);
}

void PositionalPool::play_storm(Vec2 at, bool red, bool advanced) {
    play((advanced ? storm_triple_impacts() : storm_impacts())[red ? 1 : 0], at, -6, storm_distance);
}

void PositionalPool::play(const Sound& sound, Vec2 at, float db, float range) {
    Channel* channel = is_heard(audio_, at, range) ? choose(range == routine_distance) : nullptr;
    if (!channel) return;
    next_ = (static_cast<std::size_t>(channel - channels_.data()) + 1) % channels_.size();
    channel->place = at;
    channel->db = db;
    channel->range = range;
    channel->voice.set_place(at);
    channel->voice.set_decibels(db);
    channel->voice.set_range(range);
    channel->voice.play(sound);
}

PositionalPool::Channel* PositionalPool::choose(bool routine) {
    Channel* to_cut = nullptr;
    for (std::size_t i = 0; i < channels_.size(); ++i) {
        Channel& channel = channels_[(next_ + i) % channels_.size()];
        if (!channel.voice.playing()) return &channel;
        if (!to_cut && channel.range == routine_distance) to_cut = &channel;
    }
    if (to_cut || routine) return to_cut;
    return &channels_[next_];
}

}
