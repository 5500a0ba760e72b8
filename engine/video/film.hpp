#pragma once

#include "engine/audio/sound.hpp"
#include "engine/base/geometry.hpp"
#include "engine/files/files.hpp"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace qf {

// A film from an Ogg file: Theora pictures and Vorbis sound. The sound is decoded at once, and each picture
// when it is needed.
class Film {
public:
    // Returns null if the file can't be played.
    static std::unique_ptr<Film> read(const files::Path& path);
    static std::unique_ptr<Film> from(std::string_view file);  // from a file's content
    ~Film();

    Vec2i size() const;
    double seconds() const;
    const Sound& sound() const;

    bool seek(double seconds);                         // returns true if `picture` has changed
    const std::vector<std::uint8_t>& picture() const;  // row by row: red, green, blue, alpha

private:
    struct Reel;
    explicit Film(std::unique_ptr<Reel> reel);
    std::unique_ptr<Reel> reel_;
};

}
