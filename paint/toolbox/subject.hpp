#pragma once

#include "paint/toolbox/painting.hpp"

#include <functional>
#include <span>

namespace qf::paint {

// One picture to be painted. Painting starts only when nobody has painted the same before.
struct Order {
    std::string name;  // in its atlas: "boar/walk/3"; what stands before the last slash is shown as a row
    std::function<Picture()> paint;
    // Everything that decides how it looks, and the source that paints it from that. Left empty, the sources
    // of the subject's own folder decide, so that touching one of them paints the whole subject again.
    std::string asked, painted_by;
};

// Something that the painter paints: the atlas art/NAME, from the sources in paint/NAME/. It registers itself
// in one line:
//
//     static const Subject scenery{"scenery", plan_scenery};
struct Subject {
    using Plan = std::function<std::vector<Order>()>;
    // Writes what else the game must know of the pictures, in the order of the plan.
    using WriteExtra = std::function<bool(const files::Path& art, std::span<const Picture> pictures)>;

    std::string name;
    Plan plan;
    WriteExtra write_extra;
    Subject(std::string name, Plan plan, WriteExtra write_extra = {});
};

std::span<const Subject* const> subjects();

}
