#pragma once

#include "paint/toolbox/painting.hpp"

#include <functional>
#include <span>

namespace qf::paint {

// A picture to be painted. `paint` is only called if the picture isn't in the cache.
struct Order {
    // The name in its atlas, such as "boar/walk/3". "paint look" shows pictures in one row if only their last
    // part differs.
    std::string name;
    std::function<Picture()> paint;
    // `asked` contains everything that decides how it looks, and `painted_by` is the source that paints it.
    // If `asked` is empty, any change to a source in the subject's folder paints the whole subject again.
    std::string asked, painted_by;
};

// A group of pictures: the atlas art/NAME, painted by the sources in paint/NAME/. It registers itself in one
// line:
//
//     static const Subject scenery{"scenery", plan_scenery};
struct Subject {
    using Plan = std::function<std::vector<Order>()>;
    // Writes additional files about the pictures, which are in the order of the plan.
    using WriteExtra = std::function<bool(const files::Path& art, std::span<const Picture> pictures)>;

    std::string name;
    Plan plan;
    WriteExtra write_extra;
    Subject(std::string name, Plan plan, WriteExtra write_extra = {});
};

std::span<const Subject* const> subjects();

}
