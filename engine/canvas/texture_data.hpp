/*
 * Holds what belongs to one GL texture; it can't be copied, because each copy's destructor would
 * delete the same name.
 */
#pragma once

#include "engine/canvas/gpu_memory.hpp"
#include "engine/canvas/texture.hpp"

namespace qf {

struct Texture::Data {
    unsigned name = 0;
    Vec2i size{0, 0};
    Format format = Format::rgba8;
    bool smooth = false;
    GpuMemory memory;

    Data() = default;
    Data(const Data&) = delete;
    Data& operator=(const Data&) = delete;
    ~Data();
};

}
