#include "game/items/worth.hpp"

namespace qf::stats {

// The damage of blows and skills, times what it takes to fall. Most of what strikes a hunter is no element;
// and whoever is faster is struck less.
double worth(const DerivedStats& stats) {
    constexpr double elements = 0.2, speed = 0.5;
    const double crit = 1 + stats.crit_chance * (stats.crit_mult - 1);
    const double often = stats.attack_speed_mult + stats.skill_damage_mult / stats.cdr_mult;
    const double let_through =
        (1 - elements) * (1 - stats.phys_reduction) + elements * (1 - stats.resist_pct);
    return stats.attack_damage * often * crit * stats.max_hp / let_through *
           (1 + speed * (stats.move_speed_mult - 1));
}

double gain(const BuildSource& hunter, const ItemRecord& piece) {
    const Equipment tried = hunter.equipment().with(piece);
    return worth(compute(hunter, tried, hunter.attributes())) / worth(compute(hunter)) * 100 - 100;
}

}
