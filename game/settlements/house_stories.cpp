#include "game/settlements/house_stories.hpp"

#include "game/content/load.hpp"
#include "game/land/worldgen/arithmetic.hpp"

namespace qf {

const HouseStory& HouseStories::of(Vec2i house) const {
    return stories[worldgen::hash(0, house) % stories.size()];
}

const HouseStoryTable& house_story_table() {
    static const HouseStoryTable table = load_content<HouseStoryTable>("house_stories");
    return table;
}

const HouseStories& house_stories(HouseKind kind) {
    return house_story_table().at(std::string(word_of(kind)));
}

}
