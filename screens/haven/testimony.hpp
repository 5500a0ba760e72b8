#pragma once

#include "engine/ui/interface.hpp"

#include <string_view>

namespace qf {

// What somebody of the courtyard just said, for some seconds above everything that is open.
class Testimony {
public:
    explicit Testimony(ui::Interface& controls) : controls_(controls) {}
    void say(std::string_view text);
    void hush();
    void step(double real_seconds);

private:
    ui::Interface& controls_;
    ui::Handle<> plate_;
    double left_s_ = 0;
};

}
