/*
 * Holds what a hunter wears and has won as plain values that compare member by member. Each type's
 * fields() hands the visitor a stored name together with the member itself, so one list can serve
 * whoever reads a record and whoever writes it. Wardrobe gathers the other two types.
 */
#pragma once

#include "engine/records/fields.hpp"

// How a hunter looks: cloth, cape, and the pieces earned and worn.
namespace qf {

enum class HunterDye : std::uint8_t { original, burgundy, amber };
// Stands in the order of the enumerators. display::next_of() takes the number of words as the
// number of values, so a new dye needs its word here too.
template <>
inline constexpr std::array<std::string_view, 3> words<HunterDye>{"original", "burgundy", "amber"};

enum class HunterCape : std::uint8_t { none, short_, travel };
// The enumerator short_ ends in an underscore because short is a C++ keyword; its word doesn't.
template <>
inline constexpr std::array<std::string_view, 3> words<HunterCape>{"none", "short", "travel"};

struct TrailLook {
    HunterDye dye = HunterDye::original;
    HunterCape cape = HunterCape::none;

    static void fields(auto& field, auto& look) {
        field("hunter_dye", look.dye);
        field("hunter_cape", look.cape);
    }
    bool operator==(const TrailLook&) const = default;
};

struct HuntCosmetics {
    std::map<std::string, int> earned;              // cosmetic to the times it was won
    std::map<std::string, std::string> equipped;    // kind to cosmetic; the back has its own
    std::string equipped_back;
    bool wings_visible = true;

    static void fields(auto& field, auto& cosmetics) {
        field("earned", cosmetics.earned, each(at_least(0)));
        field("equipped", cosmetics.equipped);
        field("equipped_back", cosmetics.equipped_back);
        field("wings_visible", cosmetics.wings_visible);
    }
    bool operator==(const HuntCosmetics&) const = default;
};

struct Wardrobe {
    TrailLook look;
    HuntCosmetics hunt_cosmetics;
    std::map<std::string, bool> hidden_discovery_cosmetics;
    std::map<std::string, std::string> indicator_choices;  // skill to the mark of its aim

    static void fields(auto& field, auto& wardrobe) {
        // Called directly, not through field(), so the dye and the cape stand beside
        // "hunt_cosmetics" instead of under a name of their own.
        TrailLook::fields(field, wardrobe.look);
        field("hunt_cosmetics", wardrobe.hunt_cosmetics);
        field("hidden_discovery_cosmetics", wardrobe.hidden_discovery_cosmetics);
        field("indicator_choices", wardrobe.indicator_choices);
    }
    bool operator==(const Wardrobe&) const = default;
};

}
