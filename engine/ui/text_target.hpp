#pragma once

#include "engine/base/geometry.hpp"

namespace qf::ui {

enum class Keyboard { text, digits, address };

// What an on-screen keyboard must know about the field it writes to.
struct TextTarget {
    Rect place;  // on the canvas
    Keyboard keyboard = Keyboard::text;
    bool operator==(const TextTarget&) const = default;
};

}
