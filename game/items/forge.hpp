#pragma once

#include "engine/base/rng.hpp"
#include "game/items/item_record.hpp"

// What an item gives and is worth, and how smiths and enchanters change it.
namespace qf {

struct AttackBurn;
struct StatRange;

// Sums by stat, in the order in which the stats were added. Items have more stats than the rules read.
class StatTotals {
public:
    void add(std::string_view stat, double value);
    double operator[](std::string_view stat) const;  // 0 if nothing gives it
    auto begin() const { return sums_.begin(); }
    auto end() const { return sums_.end(); }

private:
    std::vector<std::pair<std::string, double>> sums_;
};

namespace items {

void add_stats(const ItemRecord& item, StatTotals& totals);
StatTotals stat_totals(const ItemRecord& item);
bool is_gear(const ItemRecord& item);              // worn, unlike materials, runes and potions
int sell_price(const ItemRecord& item);            // of a single one, whatever the size of the stack
std::int64_t stack_price(const ItemRecord& item);  // of the whole stack

int upgrade_cost(const ItemRecord& item);
double upgrade_fail_chance(const ItemRecord& item);
bool try_upgrade(Rng& rng, ItemRecord& item);  // a failure only costs the gold

bool can_enchant(const ItemRecord& item);
StatRange enchant_range();                  // each whole value is as likely as any other
double better_enchant_chance(double held);  // that a new enchant gives more
Enchant roll_enchant(Rng& rng);             // replaces an older one; the caller must update the power

// The burn that a legendary weapon adds to basic attacks; empty below legendary.
std::optional<AttackBurn> attack_burn(const ItemRecord& item);

}

}
