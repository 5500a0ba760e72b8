#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace qf {

struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};

// Things by name. It is asked with any kind of text, without making a string of it.
template <class T>
using TextMap = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

}
