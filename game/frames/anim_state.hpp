#pragma once

#include "game/frames/frame_set.hpp"

// Where a body is in its clip. Rules step it, shots ask
// it which silhouette shows, and views draw its picture.
namespace qf {

class AnimState {
public:
    AnimState() = default;
    explicit AnimState(const FrameSet* set) { wear(set); }

    // Another body in the same pose: clip, frame and progress stay where the new set has them.
    void wear(const FrameSet* set);
    // Goes on when the clip is playing already. A clip that the set lacks is played by its donor.
    void play(std::string_view clip, float speed = 1);
    void restart(std::string_view clip, float speed = 1);
    // Stretches the whole clip over a phase of the rules, joined `elapsed` seconds after its start.
    void play_phase(std::string_view clip, double duration, double elapsed = 0);
    void hold(int frame);  // stands still on a frame of the running clip
    // Enters a clip in its middle: a walk goes on with the foot that is next.
    void join(std::string_view clip, int frame, float progress, float speed = 1);
    void go_to(int frame, float progress);  // of the running clip
    void set_speed(float speed) { speed_ = speed; }
    void step(double seconds);

    const FrameSet* set() const { return set_; }
    const std::string& clip() const { return asked_; }  // as it was asked for, also while a donor plays it
    int frame() const { return frame_; }
    float progress() const { return progress_; }  // within the frame, 0 to 1
    bool playing() const { return playing_; }     // false once a clip that does not loop has ended
    int picture() const;                          // -1 without a frame
    const BodyPicture* body() const;              // null without a frame
    float speed() const { return speed_; }

    // Sets are known by name to whoever receives this. Frame and progress change all the time, so whoever
    // sends many sends them side by side.
    static void fields(auto& field, auto& anim) {
        std::string set = anim.set_ ? anim.set_->name : "", clip = anim.asked_;
        // Art whose strikes are stretched over their phases has the name of what it was made from.
        bool phased = anim.set_ && anim.set_ != frame_set(set);
        float speed = anim.speed_;
        bool playing = anim.playing_;
        field("speed", speed, in_steps(0.01));
        field("playing", playing);
        field("clip", clip);
        field("set", set);
        field("phased", phased);
        if constexpr (!std::is_const_v<std::remove_reference_t<decltype(anim)>>) {
            anim.set_ = known_set(set, phased);
            anim.restart(clip, speed);
            anim.playing_ = playing;
        }
    }

private:
    static const FrameSet* known_set(std::string_view name, bool phased);
    bool loops() const;

    const FrameSet* set_ = nullptr;
    const Clip* clip_ = nullptr;
    std::string asked_;
    int frame_ = 0;
    float progress_ = 0, speed_ = 1;
    bool playing_ = false;
};

}
