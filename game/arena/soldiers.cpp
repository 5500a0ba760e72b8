#include "game/arena/soldiers.hpp"

#include <algorithm>

namespace qf {

Crowd::Crowd(Vec2 field) : field_(field), cells_(glm::ceil(field / cell)) {
    const auto count = static_cast<std::size_t>(cells_.x * cells_.y);
    first_.resize(count + 1);
    sides_.resize(count);
    sides_around_.resize(count);
}

void Crowd::sort(std::span<const Soldier> soldiers) {
    std::ranges::fill(first_, std::uint16_t{0});
    std::ranges::fill(sides_, std::uint8_t{0});
    std::size_t standing = 0;
    for (const Soldier& soldier : soldiers) {
        if (!soldier.stands()) continue;
        const std::size_t here = index(soldier.at);
        ++first_[here + 1], ++standing;
        sides_[here] |= soldier.ours ? 1 : 2;
    }
    for (std::size_t i = 1; i < first_.size(); ++i)
        first_[i] = static_cast<std::uint16_t>(first_[i] + first_[i - 1]);
    next_ = first_;
    seen_.resize(standing);
    for (std::size_t i = 0; i < soldiers.size(); ++i) {
        const Soldier& soldier = soldiers[i];
        if (soldier.stands())
            seen_[next_[index(soldier.at)]++] = {soldier.at, static_cast<std::uint16_t>(i), soldier.ours};
    }
    mark_sides();
}

// Notes which armies are near each cell: most soldiers have no foe near, and needn't look for one.
void Crowd::mark_sides() {
    for (int y = 0; y < cells_.y; ++y)
        for (int x = 0; x < cells_.x; ++x) {
            std::uint8_t around = 0;
            for (int row = std::max(y - 1, 0); row <= std::min(y + 1, cells_.y - 1); ++row)
                for (int column = std::max(x - 1, 0); column <= std::min(x + 1, cells_.x - 1); ++column)
                    around |= sides_[static_cast<std::size_t>(row * cells_.x + column)];
            sides_around_[static_cast<std::size_t>(y * cells_.x + x)] = around;
        }
}

}
