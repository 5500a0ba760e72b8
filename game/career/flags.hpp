#pragma once

#include <map>
#include <string>
#include <string_view>

namespace qf {

// Things that were done once, by id, as a save keeps them.
using Flags = std::map<std::string, bool>;

inline bool is_set(const Flags& flags, std::string_view id) {
    auto flag = flags.find(std::string(id));
    return flag != flags.end() && flag->second;
}

}
