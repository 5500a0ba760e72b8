#pragma once

#include "game/career/flags.hpp"
#include "game/content/cosmetic_record.hpp"
#include "game/frames/trail_look.hpp"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

// How a hunter looks: clothing, cape, and the ornaments earned and worn.
namespace qf {

struct HunterState;

struct HuntCosmetics {
    std::map<std::string, int> earned;            // cosmetic to number of times won
    std::map<std::string, std::string> equipped;  // kind to cosmetic, except for the back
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
    Flags hidden_discovery_cosmetics;
    std::map<std::string, std::string> indicator_choices;  // skill to the mark shown where it is aimed

    static void fields(auto& field, auto& wardrobe) {
        TrailLook::fields(field, wardrobe.look);
        field("hunt_cosmetics", wardrobe.hunt_cosmetics);
        field("hidden_discovery_cosmetics", wardrobe.hidden_discovery_cosmetics);
        field("indicator_choices", wardrobe.indicator_choices);
    }
    bool operator==(const Wardrobe&) const = default;
};

// The trophies of each region: hunt_biome_cosmetics.json.
struct BiomeCosmetics {
    double elite_chance = 0;  // that an elite drops one
    std::vector<std::pair<std::string, std::vector<CosmeticRecord>>> biomes;

    FIELDS(elite_chance, biomes)
};

// Pieces are counted each time they are won: as trophies of a region, from rivals, for endgame contracts.
// Quests also grant pieces, which the hunter has as long as the quest counts as claimed. The back has one
// slot, for wings or the class mantle. Look-ups return null if nothing matches.
namespace wardrobe {

inline constexpr std::string_view class_mantle_id = "core.cosmetic.class_mantle";
inline constexpr int class_mantle_level = 20;

const BiomeCosmetics& biome_cosmetics();
const CosmeticRecord* definition(std::string_view id);  // of any piece except for those of quests

int hunt_cosmetic_count(const HunterState& hunter, std::string_view id);
void earn(HunterState& hunter, const CosmeticRecord& piece);  // puts on the first of a kind, but not wings
const CosmeticRecord* grant_hunt_cosmetic(HunterState& hunter, std::string_view biome, bool legendary);

std::vector<const CosmeticRecord*> cosmetic_collection(const HunterState& hunter);
const CosmeticRecord* worn_cosmetic(const HunterState& hunter, std::string_view kind);
const CosmeticRecord* discovery_cosmetic(const HunterState& hunter, std::string_view kind);  // unless hidden
bool toggle_cosmetic(HunterState& hunter, std::string_view id);  // puts it on, or takes it off

int class_mantle_unlock_level(const HunterState& hunter);  // 0 if the class has none
bool can_equip_class_mantle(const HunterState& hunter);
bool class_mantle_visible(const HunterState& hunter);
HunterCape trail_cape_visible(const HunterState& hunter);

void sanitize(HunterState& hunter);  // removes invalid entries

}

}
