#pragma once

#include "game/frames/frame_set.hpp"

// A body's position in its clip. Rules step it, shots ask it for the current silhouette, and views draw its
// picture.
namespace qf {

class AnimState {
public:
    AnimState() = default;
    explicit AnimState(const FrameSet* set) { wear(set); }

    // Switches to another set in the same pose: clip, frame and progress stay if the new set has them.
    void wear(const FrameSet* set);
    // Continues if the clip is already playing. If the set lacks the clip, a donor replaces it.
    void play(std::string_view clip, float speed = 1);
    void restart(std::string_view clip, float speed = 1);
    // Stretches the whole clip over a phase of the rules, starting `elapsed` seconds after its beginning.
    void play_phase(std::string_view clip, double duration, double elapsed = 0);
    void hold(int frame);  // stops at a frame of the current clip
    // Starts a clip in its middle, so that a walk continues with the correct foot.
    void join(std::string_view clip, int frame, float progress, float speed = 1);
    void go_to(int frame, float progress);  // in the current clip
    void set_speed(float speed) { speed_ = speed; }
    void step(double seconds);

    const FrameSet* set() const { return set_; }
    const std::string& clip() const { return asked_; }  // as requested, even if a donor replaces it
    int frame() const { return frame_; }
    float progress() const { return progress_; }  // within the frame, 0 to 1
    bool playing() const { return playing_; }     // false once a clip that doesn't loop has ended
    int picture() const;                          // -1 without a frame
    const BodyPicture* body() const;              // null without a frame
    float speed() const { return speed_; }

    // Receivers find sets by their name. Frame and progress change all the time, so code that sends many
    // bodies sends these in lists of their own.
    static void fields(auto& field, auto& anim) {
        std::string set = anim.set_ ? anim.set_->name : "", clip = anim.asked_;
        // Art whose strikes are stretched over their phases has the same name as the original.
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
