/*
 * Sorts the command line into words and named options, which the other methods look up and parse
 * on demand. Only the order of the arguments tells a value from a word, as options aren't declared
 * anywhere.
 */
#include "engine/base/arguments.hpp"

#include "engine/base/number.hpp"

#include <algorithm>
#include <charconv>

namespace qf {

Arguments::Arguments(int count, char** given)
    : Arguments(std::vector<std::string>(given + 1, given + count)) {}

Arguments::Arguments(std::span<const std::string> given) {
    std::vector<std::string>* values = nullptr;  // of the last option
    for (const std::string& word : given) {
        if (word.starts_with("--")) {
            // Without "=", this is the end of the word, so the name is all that follows the
            // dashes. "--note=--so" has it at 6, giving the 4 letters of "note".
            const std::size_t equals = std::min(word.find('='), word.size());
            std::string name = word.substr(2, equals - 2);
            std::ranges::replace(name, '_', '-');  // names may be written with either
            values = &options_[name];
            // An option given again replaces its earlier values.
            values->clear();
            if (equals < word.size()) values->push_back(word.substr(equals + 1));
            continue;
        }
        // The first word after an option is only its value; later ones count as both. "--seed 7
        // map" gives seed the values 7 and map, and the words are just map. After "--seed=7", map
        // is also both.
        if (!values || !values->empty()) words_.push_back(word);
        if (values) values->push_back(word);
    }
}

std::string Arguments::word(std::size_t index, std::string_view otherwise) const {
    return index < words_.size() ? words_[index] : std::string(otherwise);
}

std::string Arguments::option(std::string_view name, std::string_view otherwise) const {
    const auto found = options_.find(name);
    if (found == options_.end()) return std::string(otherwise);
    return found->second.empty() ? "" : found->second.front();
}

std::vector<std::string> Arguments::values(std::string_view name) const {
    const auto found = options_.find(name);
    return found == options_.end() ? std::vector<std::string>() : found->second;
}

double Arguments::number(std::string_view name, double otherwise) const {
    return parse_number(option(name)).value_or(otherwise);
}

std::optional<Vec2i> Arguments::size(std::string_view name, Vec2i otherwise) const {
    constexpr int most = 8192;
    if (!has(name)) return otherwise;
    std::string text = option(name);
    const char* end = text.data() + text.size();
    Vec2i size{0, 0};
    const char* cross = std::from_chars(text.data(), end, size.x).ptr;
    // Text must end right after the second number. Missing or overflowing numbers leave a 0 in
    // `size`, which the next check refuses: "x720" and "1280x" both give nothing.
    if (cross == end || *cross != 'x' || std::from_chars(cross + 1, end, size.y).ptr != end)
        return std::nullopt;
    return std::min(size.x, size.y) > 0 && std::max(size.x, size.y) <= most ? std::optional(size)
                                                                            : std::nullopt;
}

}
