#pragma once

#include "engine/canvas/card_memory.hpp"
#include "engine/canvas/texture.hpp"

namespace qf {

struct Texture::Data {
    unsigned name = 0;
    Vec2i size{0, 0};
    Format format = Format::rgba8;
    bool smooth = false;
    CardMemory memory;

    Data() = default;
    Data(const Data&) = delete;
    Data& operator=(const Data&) = delete;
    ~Data();
};

}
