#pragma once

#include "engine/base/color.hpp"
#include "game/skills/skill_params.hpp"

#include <string>
#include <vector>

namespace qf {

// Temporary buffs of a hunter. They end in real time, so a blow that slows the game doesn't prolong them. A
// class form is a buff, too: there is at most one, and it is counted down in steps.
class Buffs {
public:
    void add(const BuffMults& mults, double until) { timed_.push_back({until, mults}); }
    void take_form(std::string_view form, float seconds, const BuffMults& mults);
    void clear_form() { form_ = {}; }
    void clear();
    void step(float seconds, double real_time);
    void shift(double seconds);  // moves the end times to another clock

    BuffMults now() const;  // all combined: leech adds up, the rest multiplies

    const std::string& form() const { return form_.name; }  // "" for none
    float form_left() const { return form_.left; }
    float form_duration() const { return form_.duration; }

private:
    struct Timed {
        double until = 0;
        BuffMults mults;
    };
    struct Form {
        std::string name;
        float left = 0, duration = 0;
        BuffMults mults;
    };
    std::vector<Timed> timed_;
    Form form_;
};

// The tint that a form gives the body. It fades as the form ends.
Color form_tint(std::string_view form, float seconds_left);
Color form_accent(std::string_view form);

}
