#include "screens/guild/battle_ground.hpp"

#include <algorithm>

namespace qf {

BattleGround::BattleGround() {
    const auto count = static_cast<std::size_t>(cells.x * cells.y);
    trodden_.resize(count), dust_.resize(count), drifted_.resize(count), pixels_.resize(2 * count);
}

void BattleGround::clear() {
    std::ranges::fill(trodden_, 0.0f);
    std::ranges::fill(dust_, 0.0f);
    upload();
}

void BattleGround::step(const GuildBattle& battle) {
    for (const Soldier& soldier : battle.soldiers()) {
        if (soldier.doing != Doing::walks && soldier.doing != Doing::runs && soldier.doing != Doing::strikes)
            continue;
        if (std::abs(soldier.at.x) > GuildBattle::field.x / 2) continue;  // has left the field
        const std::size_t here = index(cell_at(soldier.at));
        const float weight = soldier.rides ? 2.5f : 1;
        trodden_[here] = std::min(trodden_[here] + 0.006f * weight, 1.0f);
        dust_[here] += (soldier.doing == Doing::walks ? 0.006f : 0.013f) * weight;
    }
    drift();
    upload();
}

void BattleGround::raise_dust(Vec2 at, float amount, float radius) {
    const Vec2i low = cell_at(at - radius), high = cell_at(at + radius);
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            const Vec2 middle = (Vec2(x, y) + 0.5f) * cell - GuildBattle::field / 2.0f;
            if (glm::distance(middle, at) < radius) dust_[index({x, y})] += amount;
        }
}

// The wind carries dust to the right and a little up; the dust spreads and settles.
void BattleGround::drift() {
    constexpr float spreads = 0.06f, wind = 0.10f, rises = 0.03f, stays = 0.985f;
    for (int y = 0; y < cells.y; ++y)
        for (int x = 0; x < cells.x; ++x) {
            const std::size_t here = index({x, y});
            const float left = x > 0 ? dust_[here - 1] : 0, right = x + 1 < cells.x ? dust_[here + 1] : 0;
            const float above = y > 0 ? dust_[index({x, y - 1})] : 0;
            const float below = y + 1 < cells.y ? dust_[index({x, y + 1})] : 0;
            const float gone = 4 * spreads + wind + rises;
            drifted_[here] = stays * (dust_[here] * (1 - gone) + spreads * (left + right + above + below) +
                                      wind * left + rises * below);
        }
    std::swap(dust_, drifted_);
}

void BattleGround::upload() {
    auto byte = [](float share) { return static_cast<std::byte>(std::min(share, 1.0f) * 255); };
    for (std::size_t i = 0; i < trodden_.size(); ++i)
        pixels_[2 * i] = byte(trodden_[i]), pixels_[2 * i + 1] = byte(dust_[i]);
    texture_.update({0, 0}, cells, pixels_);
}

}
