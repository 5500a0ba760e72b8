#include "view/bodies/dressed_hunter.hpp"
#include "game/items/item_tables.hpp"

#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/frames/actor_frames.hpp"
#include "game/hunter/dressing.hpp"
#include "game/skills/hunter_class.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

TEST(WornLayers, exist_for_every_frame_of_every_body) {
    std::vector<std::string> layers{"cape_short", "cape_travel"};
    for (const ArmorSetDef& set : items::armor_sets())
        for (const auto& [slot, base] : set.pieces)
            if (slot == GearSlot::helm || slot == GearSlot::chest || slot == GearSlot::boots)
                layers.emplace_back(items::content_key(base));
    for (const HunterClass& kind : hunter_classes)
        for (bool seated : {false, true}) {
            std::vector<std::string> worn = layers;
            if (kind.has_mantle) worn.insert(worn.end(), {"mantle_1", "mantle_2", "mantle_3"});
            const FrameSet* body = hunter_body_frames(sprites::hero_frames(kind.id), seated, true);
            for (const std::string& name : worn) {
                const FrameSet* layer = armor_frames(body, name);
                ASSERT_TRUE(layer) << kind.id << " " << name;
                for (const Clip& clip : body->clips) {
                    const Clip* same = layer->find(clip.name);
                    ASSERT_TRUE(same) << name << " " << clip.name;
                    EXPECT_EQ(same->frames.size(), clip.frames.size()) << name << " " << clip.name;
                }
            }
        }
}

class DressedHunterTest : public testing::Test {
protected:
    static constexpr int side = 100;

    Pixels picture(const HunterLook& look, const WornMotion& motion = {}) {
        Canvas& canvas = renderer.begin({.window = {side, side}, .canvas = {side, side}}, Color(0x405060));
        figure.draw(canvas, look, Vec2(50, 75), 1, motion);
        renderer.end();
        return renderer.read();
    }
    static int differing(const Pixels& a, const Pixels& b) {
        int count = 0;
        for (std::size_t i = 0; i < a.rgba.size(); i += 4)
            count += !std::equal(&a.rgba[i], &a.rgba[i] + 3, &b.rgba[i]);
        return count;
    }

    Offscreen offscreen;
    Renderer renderer;
    HunterFigure figure;
};

TEST_F(DressedHunterTest, every_worn_piece_is_visible) {
    struct Case {
        std::string_view what;
        std::function<void(WornLook&)> put_on;
    };
    const std::vector<Case> cases{
        {"armour", [](WornLook& worn) { worn.armor.pieces[GearSlot::boots] = "stormwake_greaves"; }},
        {"set", [](WornLook& worn) { worn.armor.effects["shoalguard"] = 2; }},
        {"relic", [](WornLook& worn) { worn.armor.prestige = {"rook_circuit"}; }},
        {"dye", [](WornLook& worn) { worn.trail.dye = HunterDye::burgundy; }},
        {"cape", [](WornLook& worn) { worn.trail.cape = HunterCape::travel; }},
        {"mantle", [](WornLook& worn) { worn.class_mantle = true; }},
        {"fire", [](WornLook& worn) { worn.attack_fire = true; }},
        {"wings", [](WornLook& worn) { worn.ornaments["wings"] = {"moth", "a piece without own art", {}}; }},
        {"aura", [](WornLook& worn) { worn.ornaments["aura"] = {"venom"}; }},
        {"necklace", [](WornLook& worn) { worn.ornaments["necklace"] = {"blood"}; }},
    };
    WornLook worn;
    worn.class_id = "core.class.mage";
    worn.level = 50;
    const Pixels plain = picture(standing_hunter(worn));
    for (const auto& [what, put_on] : cases) {
        WornLook dressed = worn;
        put_on(dressed);
        EXPECT_GT(differing(picture(standing_hunter(dressed)), plain), 8) << what;
    }
    worn.armor.pieces[GearSlot::chest] = "gloamhide_vest";
    const Pixels covered = picture(standing_hunter(worn));
    worn.class_mantle = true;
    EXPECT_EQ(differing(picture(standing_hunter(worn)), covered), 0) << "a chest piece covers the mantle";
}

TEST_F(DressedHunterTest, a_coat_covers_boots) {
    WornLook worn;
    worn.class_id = "core.class.frostbinder";
    auto leaping = [&](std::string_view chest, std::string_view boots) {
        worn.armor.pieces = {{GearSlot::chest, std::string(chest)}, {GearSlot::boots, std::string(boots)}};
        HunterLook look = standing_hunter(worn);
        look.body.anim.play("dodge");
        look.body.anim.hold(3);
        return picture(look);
    };
    const Pixels bare = leaping("", ""), coat = leaping("brooding_coat", ""),
                 both = leaping("brooding_coat", "nest_slippers");
    constexpr int clearly = 64;  // the edges of the coat let a little through
    int hidden = 0;
    for (std::size_t i = 0; i < coat.rgba.size(); ++i)
        hidden += coat.rgba[i] != bare.rgba[i] && std::abs(both.rgba[i] - coat.rgba[i]) > clearly;
    EXPECT_GT(differing(both, coat), 8);
    EXPECT_EQ(hidden, 0);
}

TEST_F(DressedHunterTest, ornaments_show_attacks_and_casts) {
    for (const HunterClass& kind : hunter_classes)
        for (const char* clip : {"attack", "cast", "call"}) {
            WornLook worn;
            worn.class_id = kind.id;
            HunterLook look = standing_hunter(worn);
            look.body.anim.play(clip);
            look.body.anim.hold(1);
            const Pixels plain = picture(look);
            look.worn.edit().ornaments["attack_effect"] = {"venom"};
            EXPECT_GT(differing(picture(look), plain), 40) << kind.id << " " << clip;
        }
}

TEST_F(DressedHunterTest, every_class_has_clothes_that_can_be_dyed) {
    constexpr int hood_and_cape = 120;  // pixels, at the least
    for (const HunterClass& kind : hunter_classes) {
        WornLook worn;
        worn.class_id = kind.id;
        worn.trail = {HunterDye::amber, HunterCape::travel};
        const Pixels amber = picture(standing_hunter(worn));
        worn.trail.dye = HunterDye::burgundy;
        EXPECT_GT(differing(picture(standing_hunter(worn)), amber), hood_and_cape) << kind.id;
    }
}

TEST_F(DressedHunterTest, dead_hunters_have_no_aura) {
    WornLook worn;
    HunterLook look = standing_hunter(worn);
    look.body.anim.play("death");
    look.dead = true;
    const Pixels plain = picture(look);
    look.worn.edit().ornaments = {{"aura", {"fire"}}, {"necklace", {"fire"}}};
    look.worn.edit().attack_fire = true;
    EXPECT_EQ(differing(picture(look), plain), 0);
}

}
}
