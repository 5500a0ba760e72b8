#pragma once

#include "engine/ui/interface.hpp"

#include <string_view>

namespace qf {

// Shows for a few seconds what a resident says: at the top, or below an open page.
class Testimony {
public:
    explicit Testimony(ui::Interface& controls) : controls_(controls) {}

    std::function<void()> changed;  // called when somebody starts or stops speaking

    void say(std::string_view who, std::string_view words, Color accent, double seconds = 7);
    void hush();
    void step(double real_seconds);
    bool has_room(Rect page) const;  // below the page
    bool speaks() const { return static_cast<bool>(plate_); }
    const std::string& speaker() const { return speaker_; }  // the current or the last one

private:
    ui::Interface& controls_;
    ui::Handle<> plate_;
    std::string speaker_;
    double left_s_ = 0;
};

}
