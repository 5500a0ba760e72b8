#include "game/frames/anim_state.hpp"

#include "game/frames/enemy_art.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

namespace {

constexpr double clip_end = 0.99999;  // shares of a clip stay short of its end, so that it never wraps
constexpr double shortest_phase_s = 0.01;

struct FrameKey {
    int frame;
    double progress;
};

FrameKey key_at(std::span<const ClipFrame> frames, double share) {
    double left = 0;
    for (const ClipFrame& frame : frames) left += frame.duration;
    left *= std::clamp(share, 0.0, clip_end);
    for (std::size_t i = 0; i < frames.size(); ++i) {
        if (left < frames[i].duration) return {static_cast<int>(i), left / frames[i].duration};
        left -= frames[i].duration;
    }
    return {static_cast<int>(frames.size()) - 1, clip_end};
}

}

const FrameSet* AnimState::known_set(std::string_view name, bool phased) {
    const FrameSet* set = frame_set(name);
    const FrameSet* stretched = phased ? enemy_art::common_frames(set) : nullptr;
    return stretched ? stretched : set;
}

void AnimState::wear(const FrameSet* set) {
    set_ = set;
    if (asked_.empty()) return restart("idle");
    clip_ = set ? set->clip_or_donor(asked_) : nullptr;
    int frames = clip_ ? static_cast<int>(clip_->frames.size()) : 0;
    frame_ = std::clamp(frame_, 0, std::max(frames - 1, 0));
}

void AnimState::play(std::string_view clip, float speed) {
    if (clip != asked_ || !playing_) restart(clip, speed);
    speed_ = speed;
}

void AnimState::restart(std::string_view clip, float speed) {
    clip_ = set_ ? set_->clip_or_donor(clip) : nullptr;
    asked_ = clip;
    frame_ = 0;
    progress_ = 0;
    speed_ = speed;
    playing_ = true;
}

void AnimState::play_phase(std::string_view clip, double duration, double elapsed) {
    restart(clip);
    if (!clip_ || clip_->frames.empty()) return;
    double whole = std::max(duration, shortest_phase_s);
    speed_ = static_cast<float>(clip_->seconds() / whole);
    FrameKey key = key_at(clip_->frames, elapsed / whole);
    frame_ = key.frame;
    progress_ = static_cast<float>(key.progress);
}

void AnimState::join(std::string_view clip, int frame, float progress, float speed) {
    restart(clip, speed);
    go_to(frame, progress);
}

void AnimState::go_to(int frame, float progress) {
    int frames = clip_ ? static_cast<int>(clip_->frames.size()) : 0;
    frame_ = std::clamp(frame, 0, std::max(frames - 1, 0));
    progress_ = std::clamp(progress, 0.0f, 1.0f);
}

void AnimState::hold(int frame) {
    frame_ = frame;
    progress_ = 0;
    playing_ = false;
}

// A donor plays once, unless it replaces a clip that loops.
bool AnimState::loops() const {
    if (clip_->name == asked_) return clip_->loop;
    return asked_ == "idle" || asked_ == "walk" || asked_ == "fly";
}

void AnimState::step(double seconds) {
    if (!playing_ || !clip_ || clip_->weight() <= 0 || speed_ <= 0) return;
    double left = seconds * clip_->fps * speed_;  // in units of frame weight
    if (loops()) left = std::fmod(left, clip_->weight());
    int frames = static_cast<int>(clip_->frames.size());
    for (;;) {
        double duration = clip_->frames[static_cast<std::size_t>(frame_)].duration,
               rest = duration * (1 - progress_);
        if (left < rest) {
            progress_ += static_cast<float>(left / duration);
            return;
        }
        left -= rest;
        if (frame_ + 1 == frames && !loops()) {
            progress_ = 1;
            playing_ = false;
            return;
        }
        frame_ = (frame_ + 1) % frames;
        progress_ = 0;
    }
}

int AnimState::picture() const {
    if (!clip_ || frame_ < 0 || frame_ >= static_cast<int>(clip_->frames.size())) return -1;
    return static_cast<int>(clip_->frames[static_cast<std::size_t>(frame_)].picture);
}

const BodyPicture* AnimState::body() const {
    auto index = static_cast<std::size_t>(picture());
    return set_ && index < set_->pictures.size() ? &set_->pictures[index] : nullptr;
}

}
