#include "game/apart/trial_tail.hpp"

#include <algorithm>
#include <cmath>

// The ground is sent as numbers: the format of its cells, the cells, the number of whirlwinds, four numbers
// for each of them, and the fires in craters. The cells are either a list of all that aren't plain, or a
// whole grid. If there is ice, each cell takes one more bit.
namespace qf {

namespace {

constexpr int columns = 80, rows = 45, max_cells = columns * rows;
constexpr std::size_t wind_numbers = 4;

struct CellFormat {
    int bits = 2;             // of a cell's kind
    bool whole_grid = false;  // otherwise a list with indices
    int words = 0;

    // A number below `frost_list` is the length of a list without ice.
    static constexpr int grid = -1, frost_grid = -2, frost_list = 301;

    static CellFormat of(int number) {
        if (number == frost_grid) return {3, true, max_cells / 8};
        if (number == grid) return {2, true, max_cells / 12};
        return number < frost_list ? CellFormat{2, false, number} : CellFormat{3, false, number - frost_list};
    }
    int number() const {
        if (whole_grid) return bits == 3 ? frost_grid : grid;
        return bits == 3 ? frost_list + words : words;
    }
    int cells_a_word() const { return 24 / bits; }  // a float holds 24 bits exactly
};

bool is_whole(float number, int least, int most) {
    return number == std::floor(number) && number >= static_cast<float>(least) &&
           number <= static_cast<float>(most);
}

bool is_ground(std::span<const float> numbers) {
    constexpr int highest = CellFormat::frost_list + max_cells / 8;
    if (numbers.size() < 2 || !is_whole(numbers[0], CellFormat::frost_grid, highest)) return false;
    const auto winds_at = static_cast<std::size_t>(1 + CellFormat::of(static_cast<int>(numbers[0])).words);
    if (winds_at >= numbers.size() || !is_whole(numbers[winds_at], 0, ElementalSurfaces::max_vortices))
        return false;
    const std::size_t fires_at = winds_at + 1 + wind_numbers * static_cast<std::size_t>(numbers[winds_at]);
    return fires_at <= numbers.size() && meteor_packet::valid(numbers.subspan(fires_at));
}

int index_of(Vec2 at) {
    const GridKey cell = surface_cell_at(at);
    const bool is_in_hall = cell.x >= 0 && cell.x < columns && cell.y >= 0 && cell.y < rows;
    return is_in_hall ? cell.y * columns + cell.x : -1;
}

void add_cell(ElementalSurfaces& ground, int index, int kind) {
    if (kind <= 0 || kind > static_cast<int>(SurfaceKind::frost) || index < 0 || index >= max_cells) return;
    ground.cells.push_back(
        {surface_center({index % columns, index / columns}), static_cast<SurfaceKind>(kind), 1});
}

}

std::optional<TrialTail> read_tail(std::span<const float> tail) {
    if (tail.empty()) return TrialTail();
    for (std::size_t words : {8, 4, 0}) {
        if (tail.size() < words || !is_ground(tail.first(tail.size() - words))) continue;
        TrialTail read{.ground = tail.first(tail.size() - words)};
        const std::span<const float> said = tail.last(words);
        std::ranges::copy(said.first(std::min(said.size(), read.cooldowns.whole.size())),
                          read.cooldowns.whole.begin());
        if (words == 8) std::ranges::copy(said.last(2), read.cooldowns.left.begin());
        return read;
    }
    return std::nullopt;
}

std::vector<float> ground_in_numbers(const ElementalSurfaces& ground) {
    std::vector<std::pair<int, int>> cells;  // indices and kinds
    for (const Surface& cell : ground.cells)
        if (const int index = index_of(cell.at); index >= 0 && cell.kind != SurfaceKind::ash)
            cells.emplace_back(index, static_cast<int>(cell.kind));
    const bool has_ice =
        std::ranges::find(ground.cells, SurfaceKind::frost, &Surface::kind) != ground.cells.end();
    CellFormat format = CellFormat::of(has_ice ? CellFormat::frost_grid : CellFormat::grid);
    if (static_cast<int>(cells.size()) < format.words)
        format.whole_grid = false, format.words = static_cast<int>(cells.size());

    std::vector<int> words(static_cast<std::size_t>(format.words));
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const auto [index, kind] = cells[i];
        if (format.whole_grid)
            words[static_cast<std::size_t>(index / format.cells_a_word())] |=
                kind << format.bits * (index % format.cells_a_word());
        else
            words[i] = index << format.bits | kind;
    }
    std::vector<float> numbers{static_cast<float>(format.number())};
    for (int word : words) numbers.push_back(static_cast<float>(word));
    const std::size_t winds = std::min(ground.vortices.size(), ElementalSurfaces::max_vortices);
    numbers.push_back(static_cast<float>(winds));
    for (const Vortex& wind : std::span(ground.vortices).first(winds))
        for (float number : {wind.at.x, wind.at.y, wind.radius, wind.fire ? -wind.strength : wind.strength})
            numbers.push_back(number);
    if (!ground.fires.empty()) {
        const std::vector<float> fires = meteor_packet::encode(ground.fires);
        numbers.insert(numbers.end(), fires.begin(), fires.end());
    }
    return numbers;
}

ElementalSurfaces ground_of(std::span<const float> numbers) {
    ElementalSurfaces ground;
    if (numbers.empty()) return ground;
    const CellFormat format = CellFormat::of(static_cast<int>(numbers[0]));
    const int kinds = (1 << format.bits) - 1;
    for (int i = 0; i < format.words; ++i) {
        const float number = numbers[static_cast<std::size_t>(1 + i)];
        if (!is_whole(number, 0, (1 << 24) - 1)) continue;
        int word = static_cast<int>(number);
        if (!format.whole_grid) {
            add_cell(ground, word >> format.bits, word & kinds);
            continue;
        }
        for (int index = i * format.cells_a_word(); word != 0; ++index, word >>= format.bits)
            add_cell(ground, index, word & kinds);
    }
    const auto winds_at = static_cast<std::size_t>(1 + format.words);
    const auto winds = static_cast<std::size_t>(numbers[winds_at]);
    for (std::size_t i = 0; i < winds; ++i) {
        const std::span<const float> wind = numbers.subspan(winds_at + 1 + wind_numbers * i, wind_numbers);
        ground.vortices.push_back({.at = {wind[0], wind[1]},
                                   .radius = wind[2],
                                   .strength = std::min(std::abs(wind[3]), 1.0f),
                                   .fire = wind[3] < 0});
    }
    ground.fires = meteor_packet::decode(numbers.subspan(winds_at + 1 + wind_numbers * winds));
    return ground;
}

}
