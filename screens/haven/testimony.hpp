#pragma once

#include "engine/ui/interface.hpp"

#include <string_view>

namespace qf {

// What somebody of the courtyard just said, for some seconds: at the top, or below a page that is open.
class Testimony {
public:
    explicit Testimony(ui::Interface& controls) : controls_(controls) {}

    std::function<void()> changed;  // somebody began to speak, or has finished

    void say(std::string_view who, std::string_view words, Color accent, double seconds = 7);
    void hush();
    void step(double real_seconds);
    bool has_room(Rect page) const;  // below it
    bool speaks() const { return static_cast<bool>(plate_); }
    const std::string& speaker() const { return speaker_; }  // or who spoke last

private:
    ui::Interface& controls_;
    ui::Handle<> plate_;
    std::string speaker_;
    double left_s_ = 0;
};

}
