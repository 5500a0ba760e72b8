#pragma once

#include "game/stage/looks.hpp"

#include <array>
#include <string>
#include <string_view>

namespace qf {

class Canvas;

// Hunters of all classes practise in the ring. One of them steps forward and shows how they strike.
class RingPractice {
public:
    RingPractice();
    void show_class(std::string_view class_id) { shown_ = class_id; }
    void step(double seconds);
    void draw(Canvas& canvas) const;

private:
    struct Hunter {
        std::string_view class_id;
        float home = 0, angle = 0;  // around the middle of the ring, in radians; 0 is to the right
        HunterLook look;
        double since_blow_s = 0;
        void dress();
        Vec2 feet() const;
        void step(double seconds, bool is_shown);
    };

    std::array<Hunter, 6> hunters_;
    std::string shown_;
    double age_s_ = 0;
};

}
