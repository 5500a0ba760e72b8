#pragma once

#include <cstdint>
#include <utility>

namespace qf {

// Measures real playing time: only frames with the window in front count, and stalls don't.
class PlayTime {
public:
    static constexpr std::int64_t max_frame_ms = 1000;

    void step(std::int64_t now_ms, bool counts) {
        counts = counts && is_focused_;
        const std::int64_t frame_ms = now_ms - previous_ms_;
        if (counts && previous_ms_ > 0 && frame_ms <= max_frame_ms) pending_ms_ += frame_ms;
        previous_ms_ = counts ? now_ms : 0;
    }
    void set_focused(bool is_focused) {
        is_focused_ = is_focused;
        if (!is_focused) previous_ms_ = 0;
    }
    std::int64_t pending_ms() const { return pending_ms_; }
    std::int64_t take() { return std::exchange(pending_ms_, 0); }
    void reset() { previous_ms_ = pending_ms_ = 0; }

private:
    bool is_focused_ = true;
    std::int64_t previous_ms_ = 0, pending_ms_ = 0;
};

}
