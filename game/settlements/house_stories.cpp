#include "game/settlements/house_stories.hpp"

#include "game/content/load.hpp"

namespace qf {

const HouseStory& HouseStories::of(Vec2i house) const {
    return stories[static_cast<std::size_t>(floor_mod(house.x + house.y, std::ssize(stories)))];
}

const HouseStoryTable& house_story_table() {
    static const HouseStoryTable table = load_content<HouseStoryTable>("house_stories");
    return table;
}

const HouseStories& house_stories(HouseKind kind) {
    return house_story_table().at(std::string(word_of(kind)));
}

}
