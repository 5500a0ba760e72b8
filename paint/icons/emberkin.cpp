/*
 * Builds a list of named drawings by calling sign functions with a ramp of colours and combining
 * what they return. One sign may stand alone; otherwise at places and scales the parts, + joins
 * them, and lit wraps the sum together with a ramp of its own. The function keeps no state and
 * paints nothing. plan() in icons.cpp calls it through a function pointer and turns each entry
 * into one order for each of skill_sizes. The names become part of the order names, so two entries
 * with the same name would give orders that cannot be told apart.
 */
#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

// The icons of the emberkin's skills, by branch of the skill tree.
std::vector<Icon> emberkin() {
    // Places are given on a field of 28 units with its centre at {14, 14}, and the scale follows
    // the place. A sign that fills the field spans 28 * 0.4 = 11.2 units at 0.4, which is little
    // at the smallest size, so the small parts are plain signs. A fourth number turns the part in
    // degrees, as with the hammer over the anvil at 180. Where lit is used it encloses the whole
    // sum, and its ramp need not be that of the signs: em_quench has a sword of flame but is lit
    // with frost. No entry sets the third field, so none is dyed by rarity.
    return {
        {"em_root", coal(flame)},
        // The Forge
        {"em_emberlash", lit(whip(flame), flame)},
        {"em_hot_iron", sword(flame)},
        {"em_emberwake", lit(at(speed(flame), {10, 14}, 0.8f) + at(boot(crimson), {17, 14}, 0.74f), flame)},
        {"em_hammer_arm", at(hammer(iron), {15, 13}, 0.88f) + at(fist(skin), {8.6f, 20}, 0.46f)},
        {"em_slagbrand", lit(slash(flame) + at(coal(flame), {19, 19}, 0.5f), flame)},
        {"em_tempered", anvil(iron) + at(sword(frost), {14, 6}, 0.6f, 45)},
        {"em_three_on_the_anvil",
         lit(at(anvil(iron), {14, 19}, 0.72f) + at(hammer(flame), {16, 7.4f}, 0.6f, 180), flame)},
        {"em_white_heat", sword(spirit_core) + at(star(glint), {20, 8}, 0.4f)},
        // Wildfire
        {"em_twin_suns", lit(at(sun(flame), {9, 18}, 0.66f) + at(sun(flame), {19.4f, 9}, 0.62f), flame)},
        {"em_dry_tinder", at(pair(thigh_bone(wood)), {14, 20}, 0.84f) + at(fire(flame), {14, 11}, 0.7f)},
        {"em_fire_relay", lit(links(flame), flame)},
        {"em_restless", wind(flame)},
        {"em_marchfire", lit(at(pair(thigh_bone(wood)), {14, 21}, 0.8f) + at(fire(flame), {14, 13}, 0.84f) +
                                 at(pool_of(flame), {14, 21}, 0.94f),
                             flame)},
        {"em_smoke_sense", at(cloud(ash), {14, 9}, 0.8f) + at(eye(flame), {14, 19}, 0.66f)},
        {"em_flashover", lit(breath(flame) + at(star(flame), {20, 8}, 0.5f), flame)},
        {"em_nobodys_hearth", gate(night) + at(fire(flame), {14, 18}, 0.58f)},
        // The Pyre
        {"em_bellows", lit(bellows(leather) + at(fire(flame), {21.6f, 6.4f}, 0.5f), flame)},
        {"em_banked_fire", at(fire(flame), {14, 12}, 0.7f) + at(boulder(ash), {7.4f, 21}, 0.44f) +
                               at(boulder(ash), {20.4f, 21}, 0.44f) + at(boulder(ash), {14, 22.4f}, 0.44f)},
        {"em_cinder_nova", lit(burst(flame), flame)},
        {"em_grey_veil", coat(ash)},
        {"em_emberfall", lit(comet(flame), flame)},
        {"em_inner_flame", figure(dark_crimson) + at(fire(flame), {14, 13.6f}, 0.46f)},
        {"em_heart_of_the_pyre", lit(fire(flame) + at(heart(blood), {14, 19}, 0.5f), flame)},
        {"em_burnt_offering", at(fire(flame), {14, 9}, 0.64f) + at(goblet(flame), {14, 19}, 0.66f)},
        // The Hearth
        {"em_warm_blood", drop(flame)},
        {"em_stoke", lit(at(coal(flame), {12, 18}, 0.76f) + at(spear(iron), {18, 10}, 0.7f, 180), flame)},
        {"em_thick_ash", layers(ash)},
        {"em_bright_eyes", eye(flame)},
        {"em_pyre_form", lit(fire(flame) + at(figure(flame), {14, 17}, 0.66f), flame)},
        {"em_last_ember", hand(skin) + at(coal(flame), {14, 17}, 0.44f)},
        // Forgemaster
        {"em_forgemaster", anvil(gold)},
        {"em_keen_heat", pair(sword(flame))},
        {"em_steady_stroke", hammer(gold)},
        {"em_folded_plate", layers(steel)},
        {"em_makers_mark", shield(ember) + at(hammer(gold), {14, 12.4f}, 0.5f)},
        // Pyromancer
        {"em_pyrelord", crown(gold) + at(fire(flame), {14, 9}, 0.5f)},
        {"em_deep_fuel", at(tree(ember), {14, 12}, 0.84f) + at(fire(flame), {14, 22}, 0.4f)},
        {"em_quick_fuse", thread(braid) + at(star(flame), {24, 15}, 0.5f)},
        {"em_more_suns", circle(sun(flame), 3, 0.5f)},
        {"em_ash_crown", crown(ash)},
        // Sunsmith
        {"em_sunhammer", lit(at(sun(flame), {18, 9.4f}, 0.7f) + at(hammer(gold), {14, 14}, 0.84f), flame)},
        {"em_nine_folds", lit(at(layers(flame), {14, 14}, 0.94f), flame)},
        {"em_unbroken_blade",
         lit(at(sun(flame), {14, 14}, 1) + at(sword(spirit_core), {14, 14}, 0.9f), flame)},
        {"em_open_the_mould",
         lit(at(pool_of(flame), {14, 19}, 0.94f) + at(goblet(flame), {16, 8}, 0.56f, 130), flame)},
        {"em_quench", lit(at(wave(frost), {14, 18}, 0.8f) + at(sword(flame), {16, 11}, 0.8f, 180), frost)},
        // Heir of the First Fire
        {"em_dragons_breath", lit(breath(flame) + at(maw(ivory), {7, 21}, 0.5f, -45), flame)},
        {"em_second_noon", lit(rain(sun(flame), 3), flame)},
        {"em_noonfall", lit(sun(flame) + at(eye(flame), {14, 14}, 0.4f), flame)},
        {"em_trail_of_oil", lit(links(shade) + at(fire(flame), {22.4f, 6.6f}, 0.44f), flame)},
        {"em_one_spark", lit(at(hand(skin), {12, 17}, 0.74f) + at(star(flame), {20.4f, 7}, 0.52f), flame)},
    };
}

}
