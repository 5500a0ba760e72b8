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

// What stood on the command line: "--seed 7" and "--fast" are options, all else are words. A value that
// begins with "--" itself is given as "--note=--so".
class Arguments {
public:
    Arguments() = default;
    Arguments(int count, char** given);  // those of main(): the first is the program
    explicit Arguments(std::span<const std::string> given);
    std::string word(std::size_t index, std::string_view otherwise = "") const;
    std::string option(std::string_view name, std::string_view otherwise = "") const;
    std::vector<std::string> values(
        std::string_view name) const;  // all that follow it, up to the next option
    double number(std::string_view name, double otherwise) const;
    std::uint32_t seed() const { return static_cast<std::uint32_t>(number("seed", 1)); }
    // "1280x720"; nothing if it is no size.
    std::optional<Vec2i> size(std::string_view name, Vec2i otherwise) const;
    bool has(std::string_view name) const { return options_.contains(name); }
    std::size_t word_count() const { return words_.size(); }

private:
    std::vector<std::string> words_;
    std::map<std::string, std::vector<std::string>, std::less<>> options_;  // with their values
};

}
