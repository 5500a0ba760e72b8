#pragma once

#include "engine/base/geometry.hpp"

namespace qf::ui {

// What an on-screen keyboard must know about the field it writes to.
struct TextTarget {
    Rect place;  // on the canvas
    bool digits = false;
    bool operator==(const TextTarget&) const = default;
};

}
