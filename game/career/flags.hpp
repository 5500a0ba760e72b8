#pragma once

#include <map>
#include <string>
#include <string_view>

namespace qf {

// Things that were done once, by id, as saves store them.
using Flags = std::map<std::string, bool>;

// Returns the value of an id, or zero or an empty value if there is none.
template <class T>
T value_or_default(const std::map<std::string, T>& values, std::string_view id) {
    auto found = values.find(std::string(id));
    return found == values.end() ? T() : found->second;
}

inline bool is_set(const Flags& flags, std::string_view id) { return value_or_default(flags, id); }

}
