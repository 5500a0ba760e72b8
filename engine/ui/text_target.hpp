#pragma once

#include "engine/base/geometry.hpp"

namespace qf::ui {

// What a keyboard on the screen must know of the field that it writes in.
struct TextTarget {
    Rect place;  // on the canvas
    bool digits = false;
    bool operator==(const TextTarget&) const = default;
};

}
