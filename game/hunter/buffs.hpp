#pragma once

#include "engine/base/color.hpp"
#include "game/skills/skill_params.hpp"

#include <string>
#include <vector>

namespace qf {

// What strengthens a hunter for a while. Buffs end by real time, so a blow that slows the game doesn't
// lengthen them. A class form is one more, of which there is one at most; it ends after so many steps.
class Buffs {
public:
    void add(const BuffMults& mults, double until) { timed_.push_back({until, mults}); }
    void take_form(std::string_view form, float seconds, const BuffMults& mults);
    void clear_form() { form_ = {}; }
    void clear();
    void step(float seconds, double real_time);
    void shift(double seconds);  // onto another clock

    BuffMults now() const;  // all together: leech adds up, the rest multiplies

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

// How a form colours the body, fading as it ends.
Color form_tint(std::string_view form, float seconds_left);
Color form_accent(std::string_view form);

}
