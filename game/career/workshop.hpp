#pragma once

#include "engine/text/lang.hpp"
#include "game/items/item_record.hpp"

#include <map>

// Materials gathered in hunts, the trades that use them, and what practice improves.
namespace qf {

struct HunterState;
class Rng;

struct Workshop {
    std::map<std::string, int> practice;  // trade to uses
    std::map<std::string, int> materials;
    std::map<std::string, std::int64_t> gathered_sites;  // site to the unix time at which it has regrown

    static void fields(auto& field, auto& workshop) {
        field("practice", workshop.practice, each(at_least(0)));
        field("materials", workshop.materials, each(between(0, 999999)));
        field("gathered_sites", workshop.gathered_sites);
    }
    bool operator==(const Workshop&) const = default;
};

WORDS(CraftAction, create, temper, enchant);

struct WorkshopRecipe {
    CraftAction action = CraftAction::create;
    std::string trade;
    std::map<std::string, int> cost;  // by material
    std::string base;                 // of the item that it creates
    Bilingual name, desc;             // the item has the recipe's name

    FIELDS(action, trade, cost, base, name, desc)
};

struct WorkshopTable {       // workshop.json
    std::vector<int> ranks;  // the practice that each rank needs
    std::vector<std::pair<std::string, WorkshopRecipe>> recipes;
    FIELDS(ranks, recipes)
};

namespace materials {

inline constexpr std::array<std::string_view, 3> ids{"moonherb", "salt_ore", "bell_shard"};
inline constexpr int limit = 999999, regrow_seconds = 600;
std::string_view label(std::string_view material);

}

namespace workshop {

const WorkshopTable& workshop_table();
const WorkshopRecipe* recipe(std::string_view key);

bool has_begun(const Workshop& workshop);  // the hunter has ever gathered or crafted something
int material_count(const Workshop& workshop, std::string_view material);
bool add_material(Workshop& workshop, std::string_view material, int amount);  // all of it, or nothing

bool hunt_material_ready(const Workshop& workshop, std::string_view site, std::int64_t now);
struct Find {
    std::string_view material;
    int amount = 1;
};
bool collect_hunt_material(Workshop& workshop, std::string_view site, const Find& find, std::int64_t now);

int workshop_rank(const Workshop& workshop, std::string_view trade);
bool can_craft(const HunterState& hunter, std::string_view key, std::int64_t gear_uid = 0);
bool craft(HunterState& hunter, std::string_view key, std::int64_t gear_uid, Rng& rng);

void sanitize(Workshop& workshop, std::int64_t now);  // removes invalid entries, and sites that have regrown

}

}
