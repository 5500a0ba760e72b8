#include "engine/bench/bench.hpp"
#include "game/content/check_reading.hpp"
#include "game/settlements/house_stories.hpp"

namespace qf {

// Checks that every kind of house has a resident with a story, and something in the chest.
static const bench::Check stories{
    "house stories", [](const bench::Report& report) {
        const std::string file = "house_stories";
        check_reading<HouseStoryTable>(report, file);
        for (std::string_view kind : words<HouseKind>) {
            const auto known = house_story_table().find(std::string(kind));
            if (known == house_story_table().end() || known->second.stories.empty()) {
                report(file, kind, "has no stories");
                continue;
            }
            for (const HouseStory& story : known->second.stories)
                for (const Bilingual* text : {&story.title, &story.line, &story.chest})
                    check_bilingual(report, file, kind, *text);
        }
    }};

}
