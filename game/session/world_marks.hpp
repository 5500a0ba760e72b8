#pragma once

#include "game/session/travels.hpp"

// What a hunter has changed in each world for good: worlds are made anew from their seed, then marked.
namespace qf {

struct WorldMarks {
    PerSeed<std::map<std::string, double>> shelter_ruins;  // cell "x,y" to the seconds of rebuilding done

    // Oldest first.
    PerSeed<std::vector<std::array<double, 3>>> meteor_craters;  // x, y, radius in pixels
    PerSeed<std::vector<std::array<int, 2>>> trampled;           // tiles
    PerSeed<std::vector<std::array<double, 4>>> spell_rifts;     // x, y, length, and 0 along x or 1 along y

    static void fields(auto& field, auto& marks) {
        field("shelter_ruins", marks.shelter_ruins);
        field("meteor_craters", marks.meteor_craters);
        field("trampled", marks.trampled);
        field("spell_rifts", marks.spell_rifts);
    }
    bool operator==(const WorldMarks&) const = default;
};

}
