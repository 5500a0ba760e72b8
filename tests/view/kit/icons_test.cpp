#include "view/kit/icons.hpp"
#include "game/content/cosmetic_record.hpp"
#include "game/items/item_record.hpp"

#include <gtest/gtest.h>

using namespace qf;
using namespace qf::sprites;

static bool same(const Picture& a, const Picture& b) {
    return a.texture == b.texture && a.page == b.page && a.pixels == b.pixels && a.size == b.size;
}

TEST(Icons, every_kind_has_its_own) {
    constexpr std::string_view kinds[] = {"sword", "staff", "chest",   "helm",   "boots", "amulet",
                                          "ring",  "rune",  "essence", "potion", "gold",  "stone",
                                          "snare", "egg",   "bone",    "pouch"};
    for (std::string_view kind : kinds) {
        EXPECT_TRUE(same(item_icon(kind, "common"), item_icon(kind, ""))) << kind;
        EXPECT_EQ(item_icon(kind, "").size, Vec2(14)) << kind;
        for (std::string_view other : kinds)
            EXPECT_EQ(same(item_icon(kind, ""), item_icon(other, "")), kind == other)
                << kind << " and " << other;
    }
    EXPECT_TRUE(same(item_icon("no such thing", "rare"), item_icon("pouch", "")));
    EXPECT_FALSE(icon("no such skill"));
    EXPECT_TRUE(same(icon("gm_chainfire::crimson_tempest"), icon("gm_chainfire")));
}

TEST(Icons, only_ordinary_gear_shows_its_rarity) {
    EXPECT_FALSE(same(item_icon("sword", "rare"), item_icon("sword", "common")));
    EXPECT_FALSE(same(item_icon("sword", "rare"), item_icon("sword", "epic")));
    for (std::string_view named : {"eclipsetide_fang", "shoalguard_crown", "thundercrest_stormheart"})
        EXPECT_TRUE(same(item_icon(named, "divine"), item_icon(named, "common"))) << named;
}

TEST(Icons, an_item_has_that_of_its_model_its_base_or_its_kind) {
    ItemRecord item;
    item.base_id = "core.item.ebbglass_cuirass";
    item.sprite_key = "chest";
    EXPECT_TRUE(same(item_icon(item), icon("ebbglass_cuirass", 14)));
    item.prestige_variant = "saltglass_inlay";
    EXPECT_TRUE(same(item_icon(item), icon("saltglass_inlay", 14)));
    item = {};
    item.base_id = "core.item.forgotten";
    item.sprite_key = "chest";
    EXPECT_TRUE(same(item_icon(item), item_icon("chest", "common")));
}

TEST(Icons, each_size_has_its_own_picture) {
    EXPECT_EQ(icon("rv_gash", 16).pixels.size, Vec2(32));
    EXPECT_EQ(icon("rv_gash", 22).pixels.size, Vec2(44));
    EXPECT_EQ(icon("rv_gash", 20).pixels.size, Vec2(44));  // never enlarged
    EXPECT_EQ(icon("rv_gash", 20).size, Vec2(20));
    EXPECT_EQ(pickup_picture("bone").size, Vec2(16, 10));
    EXPECT_EQ(pickup_picture("gold").pixels.size, Vec2(20));
    EXPECT_TRUE(same(pickup_picture("blade"), item_icon("sword", "")));
}

TEST(Icons, ornaments_show_their_kind_and_style) {
    auto shown = [](std::string kind, std::string style) {
        CosmeticRecord cosmetic;
        cosmetic.kind = std::move(kind);
        cosmetic.style = std::move(style);
        return cosmetic_icon(cosmetic);
    };
    EXPECT_TRUE(shown("aura", "venom"));
    EXPECT_FALSE(same(shown("aura", "venom"), shown("attack_effect", "venom")));
    EXPECT_TRUE(same(shown("wings", "unheard of"), shown("wings", "drake")));
    EXPECT_FALSE(shown("pet", "fire"));
}
