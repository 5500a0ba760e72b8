/*
 * Decides which ornaments a hunter owns and which of them show. Won pieces are counted in `earned`
 * and described by the content tables, while quest pieces come from `discoveries` and have no
 * count there. `cosmetic_collection` joins both kinds. Wings and the class mantle share
 * `equipped_back`; other kinds use `equipped`, with a quest piece as the fallback unless it is
 * hidden. `toggle_cosmetic` writes this state and `worn_cosmetic` reads it, so the two must agree
 * on these rules.
 */
#include "game/career/wardrobe.hpp"

#include "game/career/discoveries.hpp"
#include "game/career/hunter_state.hpp"
#include "game/career/rivals.hpp"
#include "game/content/endgame_drops.hpp"
#include "game/content/load.hpp"

#include <algorithm>
#include <limits>

namespace qf::wardrobe {

const BiomeCosmetics& biome_cosmetics() {
    // Loaded on the first call and then kept, so pointers to its pieces stay valid.
    static const BiomeCosmetics cosmetics = load_content<BiomeCosmetics>("hunt_biome_cosmetics");
    return cosmetics;
}

namespace {

// All pieces that are counted, in the order in which the wardrobe shows them.
std::vector<CosmeticRecord> all_trophies() {
    std::vector<CosmeticRecord> pieces;
    for (const auto& [biome, trophies] : biome_cosmetics().biomes)
        pieces.insert(pieces.end(), trophies.begin(), trophies.end());
    for (const auto& [rival, reward] : rivals::reward_table())
        if (reward.is_cosmetic()) pieces.push_back(rewards::cosmetic_of(reward));
    for (const EndgameDrop& drop : endgame_drops::all()) pieces.push_back(drop.cosmetic);
    return pieces;
}

const std::vector<CosmeticRecord>& trophies() {
    // Built once and never changed: `definition` hands out pointers into this vector.
    static const std::vector<CosmeticRecord> pieces = all_trophies();
    return pieces;
}

// Covers only what was chosen from the won pieces. An id that no table knows gives null, as if
// nothing were chosen.
const CosmeticRecord* equipped(const HunterState& hunter, std::string_view kind) {
    const auto& equipped = hunter.wardrobe.hunt_cosmetics.equipped;
    auto piece = equipped.find(std::string(kind));
    return piece == equipped.end() ? nullptr : definition(piece->second);
}

const CosmeticRecord* owned_wings(const HunterState& hunter, std::string_view id) {
    // Quest wings are tested first, because they need no count and `definition` doesn't know them.
    const CosmeticRecord* quest_wings = discoveries::quest_cosmetic(hunter, "wings");
    if (quest_wings && quest_wings->id == id) return quest_wings;
    const CosmeticRecord* piece = hunt_cosmetic_count(hunter, id) > 0 ? definition(id) : nullptr;
    // The kind is checked so that an aura, for example, can't be put on the back.
    return piece && piece->kind == "wings" ? piece : nullptr;
}

bool can_equip_back(const HunterState& hunter, std::string_view id) {
    // The mantle is not won: class and level alone decide.
    return id == class_mantle_id ? can_equip_class_mantle(hunter) : owned_wings(hunter, id) != nullptr;
}

void toggle_back(HuntCosmetics& cosmetics, std::string_view id) {
    if (cosmetics.equipped_back == id) {
        cosmetics.equipped_back.clear();
        return;
    }
    cosmetics.equipped_back = id;
    // Without this, a piece just put on would stay invisible if the back had been hidden.
    cosmetics.wings_visible = true;
}

}

const CosmeticRecord* definition(std::string_view id) {
    auto found = std::ranges::find(trophies(), id, &CosmeticRecord::id);
    return found == trophies().end() ? nullptr : &*found;
}

int hunt_cosmetic_count(const HunterState& hunter, std::string_view id) {
    return value_or_default(hunter.wardrobe.hunt_cosmetics.earned, id);
}

void earn(HunterState& hunter, const CosmeticRecord& piece) {
    HuntCosmetics& cosmetics = hunter.wardrobe.hunt_cosmetics;
    // Read before the count goes up, or the new piece would itself count as owned. The first aura
    // is put on at once, but a second one is not, and neither is one won by a hunter who has a
    // quest aura.
    const auto owned = cosmetic_collection(hunter);
    const bool first_of_kind = std::ranges::find(owned, piece.kind, &CosmeticRecord::kind) == owned.end();
    if (piece.kind != "wings" && first_of_kind && !equipped(hunter, piece.kind))
        cosmetics.equipped[piece.kind] = piece.id;
    int& times = cosmetics.earned[piece.id];
    // Stops at the largest int instead of overflowing.
    if (times < std::numeric_limits<int>::max()) ++times;
}

// Grants the piece won least often, so that a region's set is complete before anything repeats.
const CosmeticRecord* grant_hunt_cosmetic(HunterState& hunter, std::string_view biome, bool legendary) {
    const CosmeticRecord* rarest = nullptr;
    for (const auto& [id, pieces] : biome_cosmetics().biomes)
        for (const CosmeticRecord& piece : pieces) {
            // Unless the drop is legendary, only pieces with the source "elite" can be granted. If
            // no piece qualifies, nothing is earned and the result is null.
            if (id != biome || (!legendary && piece.source != "elite")) continue;
            // On a tie the earlier piece stays: with counts of 2, 1 and 1, the second is granted.
            if (!rarest || hunt_cosmetic_count(hunter, piece.id) < hunt_cosmetic_count(hunter, rarest->id))
                rarest = &piece;
        }
    if (rarest) earn(hunter, *rarest);
    return rarest;
}

// Quest pieces come first, then won ones in the order of `trophies`, each once however often it
// was won.
std::vector<const CosmeticRecord*> cosmetic_collection(const HunterState& hunter) {
    std::vector<const CosmeticRecord*> pieces;
    for (std::string_view kind : {"wings", "aura", "attack_effect"})
        if (const CosmeticRecord* piece = discoveries::quest_cosmetic(hunter, kind)) pieces.push_back(piece);
    for (const CosmeticRecord& piece : trophies())
        if (hunt_cosmetic_count(hunter, piece.id) > 0) pieces.push_back(&piece);
    return pieces;
}

const CosmeticRecord* worn_cosmetic(const HunterState& hunter, std::string_view kind) {
    const HuntCosmetics& cosmetics = hunter.wardrobe.hunt_cosmetics;
    if (kind == "wings")
        return cosmetics.wings_visible ? owned_wings(hunter, cosmetics.equipped_back) : nullptr;
    const CosmeticRecord* piece = equipped(hunter, kind);
    // A chosen piece hides the quest piece of its kind, which shows only if nothing is chosen.
    return piece ? piece : discovery_cosmetic(hunter, kind);
}

const CosmeticRecord* discovery_cosmetic(const HunterState& hunter, std::string_view kind) {
    const CosmeticRecord* piece = discoveries::quest_cosmetic(hunter, kind);
    if (!piece) return nullptr;
    const HuntCosmetics& cosmetics = hunter.wardrobe.hunt_cosmetics;
    // Quest wings must be put on like other wings. Other quest pieces show by themselves until
    // their hidden flag is set.
    const bool shown = kind == "wings" ? cosmetics.wings_visible && cosmetics.equipped_back == piece->id
                                       : !is_set(hunter.wardrobe.hidden_discovery_cosmetics, piece->id);
    return shown ? piece : nullptr;
}

bool toggle_cosmetic(HunterState& hunter, std::string_view id) {
    // The back goes first: it has its own slot, and the mantle is not in the collection searched
    // below.
    if (can_equip_back(hunter, id)) {
        toggle_back(hunter.wardrobe.hunt_cosmetics, id);
        return true;
    }
    const auto owned = cosmetic_collection(hunter);
    auto piece = std::ranges::find(owned, id, &CosmeticRecord::id);
    if (piece == owned.end()) return false;

    const std::string kind = (*piece)->kind;
    // Must be read before the erase below, which can change what is worn.
    const CosmeticRecord* before = worn_cosmetic(hunter, kind);
    const bool puts_on = !before || before->id != id;
    hunter.wardrobe.hunt_cosmetics.equipped.erase(kind);
    // A quest piece has no count, so it never gets into `equipped`. Clearing its hidden flag below
    // is what puts it on.
    if (puts_on && hunt_cosmetic_count(hunter, id) > 0) hunter.wardrobe.hunt_cosmetics.equipped[kind] = id;
    // Any choice but the quest piece itself hides it. Putting on a won aura hides the quest aura,
    // so taking the won one off again leaves no aura instead of bringing the quest one back.
    if (const CosmeticRecord* quest_piece = discoveries::quest_cosmetic(hunter, kind)) {
        if (puts_on && quest_piece->id == id)
            hunter.wardrobe.hidden_discovery_cosmetics.erase(quest_piece->id);
        else
            hunter.wardrobe.hidden_discovery_cosmetics[quest_piece->id] = true;
    }
    return true;
}

int class_mantle_unlock_level(const HunterState& hunter) {
    return hunter_class(hunter.class_id).has_mantle ? class_mantle_level : 0;
}

bool can_equip_class_mantle(const HunterState& hunter) {
    const int unlocks = class_mantle_unlock_level(hunter);
    // The test for 0 is needed because any level from 0 up would reach it, and a class without a
    // mantle would have one.
    return unlocks > 0 && hunter.level >= unlocks;
}

bool class_mantle_visible(const HunterState& hunter) {
    const HuntCosmetics& cosmetics = hunter.wardrobe.hunt_cosmetics;
    // Wearing the mantle is not enough: class and level are checked again each time.
    return cosmetics.wings_visible && cosmetics.equipped_back == class_mantle_id &&
           can_equip_class_mantle(hunter);
}

HunterCape trail_cape_visible(const HunterState& hunter) {
    // Wings replace the cape only while they show, since `worn_cosmetic` returns null for hidden
    // ones.
    return worn_cosmetic(hunter, "wings") ? HunterCape::none : hunter.wardrobe.look.cape;
}

void sanitize(HunterState& hunter) {
    HuntCosmetics& cosmetics = hunter.wardrobe.hunt_cosmetics;
    // Keep unknown pieces: they were earned in a newer version.
    std::erase_if(cosmetics.earned, [](const auto& entry) { return entry.second < 1; });

    // Older saves store wings like all other pieces.
    auto old_wings = cosmetics.equipped.find("wings");
    // Must come before the next step, which removes the "wings" entry. A back that is already set
    // wins over the old entry.
    if (cosmetics.equipped_back.empty() && old_wings != cosmetics.equipped.end())
        cosmetics.equipped_back = old_wings->second;
    // A piece stays only if it was won, is in the tables and is filed under its own kind.
    std::erase_if(cosmetics.equipped, [&](const auto& entry) {
        const auto& [kind, id] = entry;
        const CosmeticRecord* piece = definition(id);
        return kind == "wings" || hunt_cosmetic_count(hunter, id) == 0 || !piece || piece->kind != kind;
    });
    // Comes last, so that wings just taken over from `equipped` are checked for ownership too.
    if (!can_equip_back(hunter, cosmetics.equipped_back)) cosmetics.equipped_back.clear();
}

}
