#include "game/lairs/trial_tail.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

namespace {

bool is_whole(float number, float least, float most) {
    return number == std::floor(number) && number >= least && number <= most;
}

// A word says how the surfaces are written: as a whole grid, or cell by cell. Behind them the whirlwinds are
// counted, with four numbers for each.
bool is_ground(std::span<const float> numbers) {
    constexpr int frost_grid = -2, grid = -1, frost_list = 301, frost_words = 450, grid_words = 300;
    constexpr std::size_t most_winds = 8, wind_numbers = 4;
    if (numbers.size() < 2 || !is_whole(numbers[0], frost_grid, frost_list + frost_words)) return false;
    const int way = static_cast<int>(numbers[0]);
    const int cells = way == frost_grid   ? frost_words
                      : way == grid       ? grid_words
                      : way >= frost_list ? way - frost_list
                                          : way;
    const auto winds_at = static_cast<std::size_t>(1 + cells);
    if (winds_at >= numbers.size() || !is_whole(numbers[winds_at], 0, most_winds)) return false;
    return numbers.size() == winds_at + 1 + wind_numbers * static_cast<std::size_t>(numbers[winds_at]);
}

}

std::optional<TrialWaits> read_tail(std::span<const float> tail) {
    TrialWaits waits;
    if (tail.empty()) return waits;
    for (std::size_t words : {8, 4, 0}) {
        if (tail.size() < words || !is_ground(tail.first(tail.size() - words))) continue;
        const std::span<const float> said = tail.last(words);
        std::ranges::copy(said.first(std::min(said.size(), waits.whole.size())), waits.whole.begin());
        if (words == 8) std::ranges::copy(said.last(2), waits.left.begin());
        return waits;
    }
    return std::nullopt;
}

}
