#pragma once

#include "engine/files/config_file.hpp"
#include "game/career/travels.hpp"

namespace qf {

// The houses in whose chests a hunter has read, in each world: a small file of their own beside the save.
class HouseMemories {
public:
    explicit HouseMemories(std::string_view hunter);

    bool holds(HuntSeed seed, Vec2i house) const;
    std::size_t count(HuntSeed seed) const;
    bool keep(HuntSeed seed, Vec2i house);  // false: it can't be written, and isn't kept

private:
    const files::Path path_;
    ConfigFile file_;
};

}
