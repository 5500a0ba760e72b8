#pragma once

#include <string_view>

namespace qf {

// A hunter has made a discovery that a quest may wait for: `id` matches the quest's `discovery_id`.
struct PlaceDiscovered {
    std::string_view id;
};

}
