#pragma once

#include <string_view>

namespace qf {

// A hunter has found something that others have waited for: what a quest's `discovery_id` names.
struct PlaceDiscovered {
    std::string_view id;
};

}
