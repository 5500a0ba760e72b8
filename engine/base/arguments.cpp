#include "engine/base/arguments.hpp"

#include "engine/base/number.hpp"

#include <algorithm>
#include <charconv>

namespace qf {

Arguments::Arguments(std::span<const std::string> given) {
    for (std::size_t i = 0; i < given.size(); ++i) {
        if (!given[i].starts_with("--")) {
            words_.push_back(given[i]);
            continue;
        }
        std::string name = given[i].substr(2), value;
        if (auto equals = name.find('='); equals != std::string::npos) {
            value = name.substr(equals + 1);
            name.resize(equals);
        } else if (i + 1 < given.size() && !given[i + 1].starts_with("--")) {
            value = given[++i];
        }
        std::ranges::replace(name, '_', '-');  // either will do between its words
        options_[name] = value;
    }
}

std::string Arguments::word(std::size_t index, std::string_view otherwise) const {
    return index < words_.size() ? words_[index] : std::string(otherwise);
}

std::string Arguments::option(std::string_view name, std::string_view otherwise) const {
    auto found = options_.find(std::string(name));
    return found != options_.end() ? found->second : std::string(otherwise);
}

double Arguments::number(std::string_view name, double otherwise) const {
    return number_in(option(name)).value_or(otherwise);
}

std::optional<Vec2i> Arguments::size(std::string_view name, Vec2i otherwise) const {
    constexpr int most = 8192;
    if (!has(name)) return otherwise;
    std::string text = option(name);
    const char* end = text.data() + text.size();
    Vec2i size{0, 0};
    const char* cross = std::from_chars(text.data(), end, size.x).ptr;
    if (cross == end || *cross != 'x' || std::from_chars(cross + 1, end, size.y).ptr != end)
        return std::nullopt;
    return std::min(size.x, size.y) > 0 && std::max(size.x, size.y) <= most ? std::optional(size)
                                                                            : std::nullopt;
}

}
