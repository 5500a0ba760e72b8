#pragma once

#include "engine/text/lang.hpp"
#include "game/land/house_plan.hpp"

#include <map>
#include <vector>

// What the residents of a house say, and what is in their chest.
namespace qf {

struct HouseStory {
    Bilingual title, line, chest;  // their trade, what they say, and what is found

    FIELDS(title, line, chest)
};

struct HouseStories {
    std::string role;  // of the resident: selects the picture
    std::vector<HouseStory> stories;

    FIELDS(role, stories)
    const HouseStory& of(Vec2i house) const;  // always the same for that house
};

using HouseStoryTable = std::map<std::string, HouseStories>;  // house_stories.json, by kind
const HouseStoryTable& house_story_table();
const HouseStories& house_stories(HouseKind kind);

}
