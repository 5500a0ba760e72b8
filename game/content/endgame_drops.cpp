#include "game/content/endgame_drops.hpp"

#include "game/content/load.hpp"

#include <algorithm>

namespace qf::endgame_drops {

namespace {

template <class Matches>
const EndgameDrop* first(Matches matches) {
    auto found = std::ranges::find_if(all(), matches);
    return found == all().end() ? nullptr : &*found;
}

}

std::span<const EndgameDrop> all() {
    static const EndgameDropTable table = load_content<EndgameDropTable>("hunt_endgame_drops");
    return table.drops;
}

const EndgameDrop* by_id(std::string_view id) {
    return first([&](const EndgameDrop& drop) { return drop.id == id; });
}

const EndgameDrop* in_biome(std::string_view biome) {
    return first([&](const EndgameDrop& drop) { return drop.biome == biome; });
}

const CosmeticRecord* cosmetic(std::string_view id) {
    const EndgameDrop* drop = first([&](const EndgameDrop& each) { return each.cosmetic.id == id; });
    return drop ? &drop->cosmetic : nullptr;
}

const EndgameDrop* prestige_source(std::string_view prestige_variant, std::string_view base_id) {
    if (prestige_variant.empty()) return nullptr;
    return first([&](const EndgameDrop& drop) {
        return drop.prestige && drop.prestige->key == prestige_variant && drop.gear.id == base_id;
    });
}

std::string prestige_source_text(const EndgameDrop& drop) {
    const double percent = drop.prestige ? drop.prestige->odds_bp / 100.0 : 0;
    return lang::t("endgame_prestige_source", lang::pick(drop.boss.name), lang::decimal(percent));
}

std::string_view art_source(std::string_view bundle) {
    std::string_view source = bundle;
    for (const EndgameDrop& drop : all())
        for (const CreatureEntry* entry : {static_cast<const CreatureEntry*>(&drop.escort), &drop.boss})
            if (entry->bundle == bundle && entry->art_source) source = *entry->art_source;
    return source;
}

}
