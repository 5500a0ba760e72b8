#pragma once

#include "engine/files/config_file.hpp"
#include "game/career/travels.hpp"

namespace qf {

// The houses in which a hunter has opened the chest, in each world. They are stored in a file of their own.
class HouseMemories {
public:
    explicit HouseMemories(std::string_view hunter);

    bool holds(HuntSeed seed, Vec2i house) const;
    std::size_t count(HuntSeed seed) const;
    bool keep(HuntSeed seed, Vec2i house);  // false if it can't be written; then nothing changes

private:
    const files::Path path_;
    ConfigFile file_;
};

}
