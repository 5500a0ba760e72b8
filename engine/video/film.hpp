#pragma once

#include "engine/audio/sound.hpp"
#include "engine/base/geometry.hpp"
#include "engine/files/files.hpp"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace qf {

// A film out of an Ogg file: pictures in Theora, sound in Vorbis. All of its sound is there at once, and each
// picture is made when its time comes.
class Film {
public:
    // Nothing: there is none that can be played.
    static std::unique_ptr<Film> read(const files::Path& path);
    static std::unique_ptr<Film> from(std::string_view file);  // what stands in one
    ~Film();

    Vec2i size() const;
    double seconds() const;
    const Sound& sound() const;

    bool seek(double seconds);                         // true: `picture` is another one now
    const std::vector<std::uint8_t>& picture() const;  // row by row: red, green, blue, alpha

private:
    struct Reel;
    explicit Film(std::unique_ptr<Reel> reel);
    std::unique_ptr<Reel> reel_;
};

}
