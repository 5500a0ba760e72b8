#pragma once

#include "engine/base/geometry.hpp"

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace qf {

// The command line's arguments. "--seed 7" and "--fast" are options, everything else is a word. A value that
// starts with "--" itself is written as "--note=--so".
class Arguments {
public:
    Arguments() = default;
    Arguments(int count, char** given);  // as passed to main(): the first is the program
    explicit Arguments(std::span<const std::string> given);
    std::string word(std::size_t index, std::string_view otherwise = "") const;
    std::string option(std::string_view name, std::string_view otherwise = "") const;
    // All values between this option and the next.
    std::vector<std::string> values(std::string_view name) const;
    double number(std::string_view name, double otherwise) const;
    std::uint32_t seed() const { return static_cast<std::uint32_t>(number("seed", 1)); }
    // Parses sizes such as "1280x720"; returns nothing if the text isn't one.
    std::optional<Vec2i> size(std::string_view name, Vec2i otherwise) const;
    bool has(std::string_view name) const { return options_.contains(name); }
    std::size_t word_count() const { return words_.size(); }

private:
    std::vector<std::string> words_;
    std::map<std::string, std::vector<std::string>, std::less<>> options_;  // with their values
};

}
