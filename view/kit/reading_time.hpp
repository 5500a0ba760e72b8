#pragma once

#include "engine/base/utf8.hpp"

namespace qf {

// How many seconds players need for a text that appears while they play.
inline float reading_time(std::string_view text) {
    constexpr float per_second = 15;  // characters, as in subtitles
    return static_cast<float>(utf8::length(text)) / per_second;
}

}
