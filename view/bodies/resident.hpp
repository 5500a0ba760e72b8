#pragma once

#include "engine/canvas/canvas.hpp"
#include "view/kit/theme.hpp"

#include <string_view>

namespace qf {

// A person who stays in one place: the people of the Haven, and storytellers at home.
struct ResidentFigure {
    std::string_view role;  // the picture: forge, enchanter, pets, vendor, chest, contracts or keeper
    Vec2 at;                // their feet
    Color accent = theme::gold;
    bool highlighted = false;  // a ring of that colour lies around them
    double beat = 0;           // 0 to 1, from one breath to the next
};
void draw_resident(Canvas& canvas, const ResidentFigure& figure);

}
