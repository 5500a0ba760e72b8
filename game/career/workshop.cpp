/*
 * Keeps a hunter's stock of gathered materials and spends it on making rare items or on improving
 * gear that the hunter already has. Gathering puts a site on a timer; crafting takes the recipe's
 * cost and adds a use to its trade's practice, and practice sets the rank that goes into later
 * results. Recipes and rank thresholds come from one content table, loaded on first use. Gathering
 * and crafting check everything before they write, so a refused call changes nothing.
 */
#include "game/career/workshop.hpp"

#include "game/career/hunter_state.hpp"
#include "game/career/smithing.hpp"
#include "game/content/load.hpp"
#include "game/items/forge.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf {

std::string_view materials::label(std::string_view material) {
    return lang::t("material_" + std::string(material));
}

namespace workshop {

const WorkshopTable& workshop_table() {
    static const WorkshopTable table = load_content<WorkshopTable>("workshop");
    return table;
}

// The pointer leads into the static table, so it stays valid after the call. If a key occurs
// twice, the first entry wins; an unknown key gives null.
const WorkshopRecipe* recipe(std::string_view key) {
    for (const auto& [id, recipe] : workshop_table().recipes)
        if (id == key) return &recipe;
    return nullptr;
}

// --- materials ---

bool has_begun(const Workshop& workshop) { return !workshop.materials.empty() || !workshop.practice.empty(); }

int material_count(const Workshop& workshop, std::string_view material) {
    return value_or_default(workshop.materials, material);
}

bool add_material(Workshop& workshop, std::string_view material, int amount) {
    const bool known = std::ranges::find(materials::ids, material) != materials::ids.end();
    // Comparing with the room that is left, instead of adding first, keeps the sum from
    // overflowing. With 999990 in stock, 9 more fit, and 10 are refused as a whole.
    if (!known || amount <= 0 || amount > materials::limit - material_count(workshop, material)) return false;
    workshop.materials[std::string(material)] += amount;
    return true;
}

bool hunt_material_ready(const Workshop& workshop, std::string_view site, std::int64_t now) {
    // A site without an entry has to count as ready, because sanitize drops entries whose time has
    // come.
    return value_or_default(workshop.gathered_sites, site) <= now;
}

bool collect_hunt_material(Workshop& workshop, std::string_view site, const Find& find, std::int64_t now) {
    if (site.empty() || !hunt_material_ready(workshop, site, now)) return false;
    // The stock comes before the timer: if the material is unknown or doesn't fit, the site stays
    // ready and can be gathered later.
    if (!add_material(workshop, find.material, find.amount)) return false;
    workshop.gathered_sites[std::string(site)] = now + materials::regrow_seconds;
    return true;
}

// --- crafting ---

int workshop_rank(const Workshop& workshop, std::string_view trade) {
    const int uses = value_or_default(workshop.practice, trade);
    // Counts the thresholds reached, so the rank runs from 0 to their number. With thresholds of
    // 5, 20 and 50, for example, 20 uses give rank 2.
    return static_cast<int>(
        std::ranges::count_if(workshop_table().ranks, [&](int needed) { return needed <= uses; }));
}

static bool is_paid(const Workshop& workshop, const WorkshopRecipe& recipe) {
    return std::ranges::all_of(
        recipe.cost, [&](const auto& cost) { return material_count(workshop, cost.first) >= cost.second; });
}

bool can_craft(const HunterState& hunter, std::string_view key, std::int64_t gear_uid) {
    const WorkshopRecipe* recipe = workshop::recipe(key);
    if (!recipe || !is_paid(hunter.workshop, *recipe)) return false;
    // Creating needs only room for the item and ignores gear_uid. The other two actions need gear
    // that hasn't had the same improvement yet, so neither overwrites an earlier one.
    if (recipe->action == CraftAction::create) return belongings::has_room(hunter);
    const ItemRecord* gear = smithing::find_gear(hunter, gear_uid);
    if (!gear) return false;
    return recipe->action == CraftAction::temper ? gear->upgrade_tier == 0
                                                 : !gear->enchant && items::can_enchant(*gear);
}

static ItemRecord create(std::string_view key, const WorkshopRecipe& recipe, int level, int rank, Rng& rng) {
    ItemRecord item = items::roll_item(
        rng, {.base_key = recipe.base, .rarity = "rare", .level = level, .quality = 0.1 * rank});
    item.name = recipe.name.en;
    item.name_pt = recipe.name.pt;
    item.recipe = key;
    item.craft_rank = rank;
    return item;
}

bool craft(HunterState& hunter, std::string_view key, std::int64_t gear_uid, Rng& rng) {
    if (!can_craft(hunter, key, gear_uid)) return false;
    const WorkshopRecipe& recipe = *workshop::recipe(key);
    // The rank is read before this use is counted, so the craft that reaches a threshold still
    // works at the old rank.
    const int rank = workshop::workshop_rank(hunter.workshop, recipe.trade);
    if (recipe.action == CraftAction::create) {
        hunter.items.inventory.push_back(create(key, recipe, hunter.level, rank, rng));
    } else {
        ItemRecord& gear = *smithing::find_gear(hunter, gear_uid);
        if (recipe.action == CraftAction::temper)
            gear.upgrade_tier = 1;
        else
            gear.enchant = smithing::veil(rank);
        // The stored power has to follow the change, or it would still be that of the gear before
        // it.
        gear.power = items::power(gear);
    }
    // can_craft found enough of each material, so no count falls below zero. One that reaches 0
    // stays in the map until sanitize removes it.
    for (const auto& [material, amount] : recipe.cost) hunter.workshop.materials[material] -= amount;
    int& uses = hunter.workshop.practice[recipe.trade];
    // Uses stop at the last threshold, so the table needs at least one, and the last must be the
    // highest for all ranks to be reachable.
    uses = std::min(uses + 1, workshop_table().ranks.back());
    return true;
}

void sanitize(Workshop& workshop, std::int64_t now) {
    std::erase_if(workshop.materials, [](const auto& stock) {
        return stock.second < 1 || std::ranges::find(materials::ids, stock.first) == materials::ids.end();
    });
    std::erase_if(workshop.gathered_sites, [&](const auto& site) { return site.second <= now; });
    // Gathering never sets a time more than one regrowth ahead, so a later one is cut down to
    // that. With now at 1000, a stored 5000 becomes 1600.
    for (auto& [site, ready_at] : workshop.gathered_sites)
        ready_at = std::min(ready_at, now + materials::regrow_seconds);

    // Practice in a trade that no recipe uses any more is dropped.
    std::erase_if(workshop.practice, [](const auto& practice) {
        return std::ranges::none_of(workshop_table().recipes, [&](const auto& recipe) {
            return recipe.second.trade == practice.first;
        });
    });
    for (auto& [trade, uses] : workshop.practice) uses = std::min(uses, workshop_table().ranks.back());
}

}

}
