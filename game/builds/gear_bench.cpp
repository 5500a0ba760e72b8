#include "engine/bench/bench.hpp"
#include "game/builds/typical_hunter.hpp"
#include "game/content/progression.hpp"
#include "game/items/item_texts.hpp"
#include "game/items/named_gear.hpp"
#include "game/items/roll_item.hpp"
#include "game/items/worth.hpp"

#include <fmt/format.h>

// "workbench growth": whether gear scales like creatures do. "workbench sets": the worth of sets.
namespace qf {

namespace {

// --- growth ---

constexpr std::array grown_levels{10, 20, 30, 45, 60, 80, 100};

double offence(const DerivedStats& stats) {
    return stats.basic_attack_damage * (1 + stats.crit_chance * (stats.crit_mult - 1));
}
double defence(const DerivedStats& stats) { return stats.max_hp / (1 - stats.phys_reduction); }

struct Strength {
    std::string_view name;
    double (*of)(const DerivedStats& stats);
};
constexpr std::array strengths{Strength{"offence", offence}, Strength{"defence", defence}};

int show_growth(const Arguments& given) {
    const std::string rarity = given.option("gear", "rare");
    fmt::print(
        "hunters in {} gear, against creatures of their level: 1 is the ratio at level 1, target 0.8 to "
        "1.2\n{:<22}",
        rarity, "");
    for (int level : grown_levels) fmt::print("{:>7}", level);
    for (std::string_view class_id : class_ids)
        for (const auto& [name, strength] : strengths) {
            const double start = strength(stats::compute(TypicalHunter(class_id, 1, rarity)));
            fmt::print("\n{:<12}{:<10}", class_id.substr(class_id.rfind('.') + 1), name);
            for (int level : grown_levels)
                fmt::print("{:>7.2f}", strength(stats::compute(TypicalHunter(class_id, level, rarity))) /
                                           start / progression::curve(level));
        }
    fmt::print("\n");
    return 0;
}

const bench::Command growth{"growth", "[--gear RARITY]  whether gear scales like creatures do", show_growth};

// --- sets ---

std::vector<std::string> bases_of(const ArmorSetDef& set) {
    std::vector<std::string> bases;
    for (const auto& [slot, base_id] : set.pieces) bases.push_back(base_id);
    return bases;
}

// Trophies are always identical; other pieces are ordinary rare finds.
std::vector<ItemRecord> find(const ArmorSetDef& set, const std::vector<std::string>& bases, int level,
                             Rng& rng) {
    std::vector<ItemRecord> pieces;
    for (const std::string& id : bases)
        pieces.push_back(
            set.trophy ? items::make_fixed_gear(id, "", level)
                       : items::roll_item(
                             rng, {.base_key = items::content_key(id), .rarity = "rare", .level = level}));
    return pieces;
}

// What the pieces add, on average, to the usual gear of these hunters, in percent.
double gain_of(const std::vector<TypicalHunter>& hunters, const ArmorSetDef& set,
               const std::vector<std::string>& bases) {
    constexpr int tries = 30;
    Rng rng(1);
    double sum = 0;
    for (const TypicalHunter& hunter : hunters)
        for (int i = 0; i < tries; ++i) {
            Equipment worn = hunter.worn;
            for (const ItemRecord& piece : find(set, bases, hunter.level(), rng)) worn = worn.with(piece);
            sum += stats::worth(stats::compute(hunter, worn, hunter.points)) /
                       stats::worth(stats::compute(hunter)) -
                   1;
        }
    return 100 * sum / tries / static_cast<double>(hunters.size());
}

void print_descriptions(const std::vector<ItemRecord>& pieces) {
    Equipment worn;
    for (const ItemRecord& piece : pieces) worn = worn.with(piece);
    for (const ItemRecord& piece : pieces) {
        fmt::print("\n  {}\n", items::item_name(piece));
        for (const std::string& line : items::describe(piece, worn)) fmt::print("    {}\n", line);
    }
    fmt::print("\n");
}

int show_sets(const Arguments& given) {
    lang::set_lang(given.option("lang", "en"));
    const int level = static_cast<int>(given.number("level", 60));
    Rng rng(1);
    std::vector<TypicalHunter> hunters;
    for (std::string_view class_id : class_ids) hunters.emplace_back(class_id, level);
    fmt::print("what each piece, and all of them together, add to usual gear of level {}, in percent\n",
               level);
    for (const ArmorSetDef& set : items::armor_sets()) {
        fmt::print("{:<22}", lang::pick(set.name));
        for (const auto& [slot, id] : set.pieces)
            fmt::print("{:>8} {:>+4.0f}", word_of(slot), gain_of(hunters, set, {id}));
        fmt::print("{:>8} {:>+4.0f}\n", "all", gain_of(hunters, set, bases_of(set)));
        if (given.has("read")) print_descriptions(find(set, bases_of(set), level, rng));
    }
    return 0;
}

const bench::Command sets{
    "sets", "[--level N] [--read] [--lang pt]  what each armour set is worth, and its texts", show_sets};

}

}
