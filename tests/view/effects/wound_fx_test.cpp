#include "view/effects/wound_fx.hpp"
#include "game/settings/settings.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

struct Left {
    std::size_t sparks, drops, stains;
    bool operator==(const Left&) const = default;
};
Left left(const WoundFx& wounds) {
    return {wounds.sparks().count(), wounds.air().count(), wounds.ground().count()};
}

TEST(WoundFx, each_material_bleeds_in_its_own_way) {
    struct {
        Material material;
        bool heavy, reduced, blood;
        Left expected;
    } cases[] = {
        {Material::flesh, false, false, true, {4, 6, 1}},  {Material::flesh, true, false, true, {5, 9, 1}},
        {Material::flesh, false, true, true, {1, 2, 1}},   {Material::flesh, false, false, false, {4, 0, 0}},
        {Material::stone, false, false, true, {4, 3, 0}},  {Material::spirit, true, false, true, {5, 5, 0}},
        {Material::stone, false, false, false, {4, 3, 0}},
    };
    for (const auto& [material, heavy, reduced, blood, expected] : cases) {
        settings().display.show_blood = blood;
        WoundFx wounds;
        wounds.emit_hit({.direction = {0, 1}, .material = material, .heavy = heavy}, reduced);
        EXPECT_EQ(left(wounds), expected) << word_of(material) << heavy << reduced << blood;
    }
    settings().display.show_blood = true;
}

TEST(WoundFx, small_stains_in_one_place_are_merged) {
    WoundFx wounds;
    for (float x : {0.0f, 5.0f, 30.0f}) wounds.emit_hit({.at = {x, 0}, .direction = {1, 0}}, true);
    EXPECT_EQ(wounds.ground().count(), 2u);
}

TEST(WoundFx, blood_disappears_at_once_when_it_is_disabled) {
    WoundFx wounds;
    wounds.emit_hit({.direction = {1, 0}}, false);
    wounds.emit_hit({.direction = {1, 0}, .material = Material::stone}, false);
    settings().display.show_blood = false;
    wounds.step(0.01f);
    EXPECT_EQ(left(wounds), (Left{8, 3, 0}));
    settings().display.show_blood = true;
}

}
}
