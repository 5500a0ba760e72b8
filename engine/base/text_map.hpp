#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace qf {

struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};

// A map with text keys. Lookups accept any kind of text without creating a std::string.
template <class T>
using TextMap = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

}
