#pragma once

#include "engine/canvas/renderer.hpp"

#include <memory>
#include <span>

namespace qf {

// Writes a film that engine/video plays: picture after picture, and the sound that goes with them at the end.
class FilmWriter {
public:
    FilmWriter(Vec2i size, int pictures_a_second);  // the size in whole blocks of 16, or a little less
    ~FilmWriter();

    void add(const Pixels& picture);
    std::string finish(std::span<const float> sound, int rate);  // mono; the whole file

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

}
