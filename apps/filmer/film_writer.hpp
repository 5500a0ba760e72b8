#pragma once

#include "engine/canvas/renderer.hpp"

#include <memory>
#include <span>

namespace qf {

// Writes a film that engine/video can play. Add the pictures one by one, and the whole sound at the end.
class FilmWriter {
public:
    // `size` needn't be a multiple of the blocks of 16 x 16 pixels in which films are encoded.
    FilmWriter(Vec2i size, int pictures_a_second);
    ~FilmWriter();

    void add(const Pixels& picture);
    // Takes mono sound, and returns the whole file.
    std::string finish(std::span<const float> sound, int rate);

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

}
