/*
 * Finds the icon of a thing by trying names from the most specific to the most general, and
 * returns an empty picture when none fits. All lookups end in one table, built from the atlas on
 * the first call and unchanged afterwards. icon_of chooses the name there and in_size chooses the
 * painted size, while the public functions differ in the names they try and in their last resort.
 */
#include "view/kit/icons.hpp"

#include "engine/atlas/atlas.hpp"
#include "engine/base/text_map.hpp"
#include "game/content/cosmetic_record.hpp"
#include "game/items/item_record.hpp"
#include "game/items/item_tables.hpp"
#include "game/skills/skill_def.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

namespace qf::sprites {

namespace {

// The sizes of each icon, smallest first, by its name and rarity: "sword", "sword/rare".
using Sizes = std::vector<std::pair<int, Picture>>;

// The pointer stays valid, since the table is static and const. Without an atlas the table is
// empty and every name gives null.
const Sizes* find_icon(std::string_view name) {
    static const TextMap<Sizes> icons = [] {
        TextMap<Sizes> all;
        for (const AtlasPicture& entry : read_atlas(art_folder(), "icons").value_or(Atlas{}).pictures) {
            // "sword/rare/16" becomes the key "sword/rare" and the size 16. Without a slash, npos
            // + 1 wraps to 0 and the whole name is the key.
            std::size_t slash = entry.name.rfind('/');
            int size = 0;
            std::from_chars(entry.name.data() + slash + 1, entry.name.data() + entry.name.size(), size);
            all[entry.name.substr(0, slash)].emplace_back(size, picture("icons/" + entry.name));
        }
        // in_size takes the first size that is large enough, which is the best one only in
        // ascending order.
        for (auto& [icon, sizes] : all) std::ranges::sort(sizes, {}, &Sizes::value_type::first);
        return all;
    }();
    auto found = icons.find(name);
    return found == icons.end() ? nullptr : &found->second;
}

// Needs at least one size, which find_icon ensures. With 14 and 22 painted, a wish for 16 takes
// the 22; a wish for 30 takes it too and enlarges it.
Picture in_size(const Sizes& sizes, float size) {
    auto fitting =
        std::ranges::find_if(sizes, [&](const auto& each) { return static_cast<float>(each.first) >= size; });
    Picture icon = fitting == sizes.end() ? sizes.back().second : fitting->second;
    icon.size = {size, size};
    return icon;
}

// An icon without a picture for the rarity falls back to the plain one.
Picture icon_of(std::string_view name, std::string_view rarity, float size) {
    const Sizes* dyed = rarity.empty() ? nullptr : find_icon(fmt::format("{}/{}", name, rarity));
    if (dyed) return in_size(*dyed, size);
    const Sizes* plain = find_icon(name);
    return plain ? in_size(*plain, size) : Picture{};
}

}

// An unknown kind looks like a pouch, so a gap in the art still shows something as long as the
// pouch itself is there.
Picture item_icon(std::string_view kind, std::string_view rarity, float size) {
    Picture found = icon_of(kind, rarity, size);
    return found ? found : icon_of("pouch", "", size);
}

// Looks for a picture of the rare variant, then of the thing itself, then of its kind.
Picture item_icon(const ItemRecord& item, float size) {
    // The rarity plays no part for a variant; if it has no picture, the search goes on below.
    if (item.prestige_variant)
        if (Picture make = icon_of(*item.prestige_variant, "", size)) return make;
    if (Picture own = icon_of(items::content_key(item.base_id), item.rarity, size)) return own;
    return item_icon(item.sprite_key.empty() ? "sword" : item.sprite_key, item.rarity, size);
}

Picture pickup_picture(std::string_view kind) {
    if (kind == "gold" || kind == "stone" || kind == "snare") return item_icon(kind, "", 10);
    // Trims one column on each side of the egg; the bone below loses three rows at the top and
    // three at the bottom.
    if (kind == "egg") return item_icon(kind, "", 14).part({{1, 0}, {12, 14}});
    if (kind == "bone") return item_icon(kind, "", 16).part({{0, 3}, {16, 10}});
    return item_icon(kind == "blade" ? "sword" : kind, "");
}

// Most look like their style; a style without a picture looks like the first of its kind.
Picture cosmetic_icon(const CosmeticRecord& cosmetic, float size) {
    const std::string_view key = items::content_key(cosmetic.id);
    if (Picture own = icon_of(fmt::format("{}/{}", cosmetic.kind, key), "", size)) return own;
    if (Picture style = icon_of(cosmetic.kind + "/" + cosmetic.style, "", size)) return style;
    // Wings end at "wings/drake"; every other kind tries its own "/fire", which may be absent and
    // then gives an empty picture.
    return icon_of(cosmetic.kind + (cosmetic.kind == "wings" ? "/drake" : "/fire"), "", size);
}

// A variant of a skill looks like the skill.
Picture icon(std::string_view id, float size) { return icon_of(base_skill_id(id), "", size); }

}
