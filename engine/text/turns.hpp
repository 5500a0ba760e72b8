#pragma once

#include <string>
#include <string_view>
#include <vector>

// Texts for the same occasion take turns, so that players read each of them before one is repeated.
namespace qf::lang {

// Returns the place of the text that was told longest ago, and counts it as told now.
std::size_t told_longest_ago(const std::vector<std::string_view>& texts);

// Takes turns among the texts with the keys "key", "key_2", "key_3" and so on. Returns a key.
std::string in_turn(std::string_view key);

}
