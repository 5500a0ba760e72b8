#include "game/items/worth.hpp"

#include <algorithm>
#include <cmath>

namespace qf::stats {

// The damage of attacks and skills, times a hunter's endurance. Endurance has an exponent below 1, since foes
// that die sooner deal less damage. Most damage isn't elemental, and faster hunters are hit less often.
double worth(const DerivedStats& stats) {
    constexpr double elements = 0.2, speed = 0.5, endurance = 0.7;
    const double crit = 1 + stats.crit_chance * (stats.crit_mult - 1);
    const double often = stats.attack_speed_mult + stats.skill_damage_mult / stats.cdr_mult;
    const double let_through =
        (1 - elements) * (1 - stats.phys_reduction) + elements * (1 - stats.resist_pct);
    return stats.attack_damage * often * crit * std::pow(stats.max_hp / let_through, endurance) *
           (1 + speed * (stats.move_speed_mult - 1));
}

double gain(const BuildSource& hunter, const ItemRecord& piece) {
    const Equipment tried = hunter.equipment().with(piece);
    return worth(compute(hunter, tried, hunter.attributes())) / worth(compute(hunter)) * 100 - 100;
}

bool is_stronger(const BuildSource& hunter, const ItemRecord& piece) {
    return std::lround(gain(hunter, piece)) > 0;
}

double gain_once_forged(const BuildSource& hunter, ItemRecord piece) {
    const ItemRecord& worn = hunter.equipment()[*from_word<GearSlot>(piece.slot)];
    piece.upgrade_tier = std::max(piece.upgrade_tier, worn.upgrade_tier);
    return gain(hunter, piece);
}

Beats beats_worn(const BuildSource& hunter, const ItemRecord& piece) {
    constexpr double worth_its_gold = 3;
    if (is_stronger(hunter, piece)) return Beats::now;
    return gain_once_forged(hunter, piece) >= worth_its_gold ? Beats::once_forged : Beats::no;
}

}
