#pragma once

#include "paint/toolbox/relief.hpp"

#include <string>
#include <vector>

// All icons, by the names that the game asks for: "ironmaw_sword", "gold", "rv_gash".
namespace qf::paint::icons {

struct Icon {
    std::string name;
    Relief relief;
    bool dyed = false;  // also painted in the colours of the rarities
};

std::vector<Icon> kinds();     // of items and pickups, and what the workshops use
std::vector<Icon> gear();      // each base of the content
std::vector<Icon> wardrobe();  // by kind and style: "wings/moth"
std::vector<Icon> reaver(), emberkin(), frostbinder(), mage(), rogue(), archer();  // their skills
std::vector<Icon> wild_skills();  // of beasts, bosses and rivals, which hunters may learn

}
