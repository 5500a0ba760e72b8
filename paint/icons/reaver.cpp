/*
 * Pairs the names of the reaver's skills with reliefs composed from the shared signs, and returns
 * them as one list. Each picture is a single expression: signs are made in a ramp, moved and
 * shrunk with at, stacked with +, and in many rows wrapped in lit for a glow. The same sign serves
 * several skills by changing its ramp or arrangement, so an edit to a sign's drawing reaches all
 * the rows that use it. The rows share no state, and dyed keeps its default of false in them all.
 */
#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

// The icons of the reaver's skills, by branch of the skill tree.
std::vector<Icon> reaver() {
    // The bracket of lit decides what glows: it closes around the full sum, so that one light
    // surrounds all the signs. A sign used without at keeps its full space, so what is stacked on
    // it is shrunk to leave it visible, like the skull at 0.46 on the drop of rv_bad_blood. The
    // 180 in rv_groundsplitter turns the hammer, which would point to the upper right, down to the
    // crack at the lower left. In rv_stonebreaker six boulders at 0.34 leave the middle free for
    // the fist. rv_thousand_cuts crosses the claws with their mirror image.
    return {
        {"root_cleave", slash(steel) + at(axe(steel), {15, 15}, 0.84f)},
        // Bloodletter
        {"rv_gash",
         lit(slash(blood) + at(drop(blood), {21, 21.4f}, 0.42f) + at(drop(blood), {13.4f, 23}, 0.32f),
             blood)},
        {"rv_red_thirst", maw(ivory) + at(drop(blood), {14, 15}, 0.5f)},
        {"rv_hurled_cleaver", lit(turned(speed(glint), -45) + at(cleaver(steel), {16, 12}, 0.84f), steel)},
        {"rv_blood_howl", lit(burst(blood) + at(maw(ivory), {14, 14}, 0.66f), blood)},
        {"rv_flense", lit(pair(slash(blood)), blood)},
        {"rv_bad_blood", drop(blood) + at(skull(ivory), {14, 18}, 0.46f)},
        {"rv_drink_deep", goblet(blood)},
        {"rv_red_tide", lit(wave(blood), blood)},
        // Earthbreaker
        {"rv_bull_rush", lit(bull(fur), flame)},
        {"rv_heavy_hands", fist(skin)},
        {"rv_faultline_leap",
         lit(at(crack(flame), {14, 18}, 0.9f) + at(boot(leather), {14, 9}, 0.66f), flame)},
        {"rv_braced", boots(iron)},
        {"rv_groundsplitter",
         lit(at(crack(flame), {13, 18}, 0.92f) + at(hammer(iron), {18, 9}, 0.72f, 180), flame)},
        {"rv_aftershock", pool_of(flame) + at(boulder(stone), {14, 15}, 0.5f)},
        {"rv_stonebreaker", lit(circle(boulder(stone), 6, 0.34f) + at(fist(skin), {14, 14}, 0.46f), flame)},
        {"rv_mountain_heart", mountain(stone) + at(heart(blood), {13, 18.6f}, 0.46f)},
        // Headsman
        {"rv_sunder_armor", cuirass(iron) + at(slash(flame), {14, 14}, 0.9f)},
        {"rv_measured_swing", turned(slash(chalk), 90) + at(hourglass(gold), {14, 14}, 0.56f)},
        {"rv_reckoning", lit(axe(blood), flame)},
        {"rv_whetstone", whetstone(stone)},
        {"rv_hook_and_haul", lit(hook(steel), steel)},
        {"rv_grim_patience", hourglass(blood)},
        {"rv_last_word", lit(at(axe(steel), {16, 11}, 0.86f) + at(skull(ivory), {9, 18.4f}, 0.6f), blood)},
        {"rv_black_hood", hood(night)},
        // Hide and Iron
        {"rv_scarred_hide", coat(leather) + at(claws(blood), {14, 17}, 0.46f)},
        {"rv_war_pace", at(speed(chalk), {9, 14}, 0.7f) + at(boot(leather), {16, 14}, 0.82f)},
        {"rv_iron_stomach", bottle(venom) + at(skull(ivory), {14, 19}, 0.4f)},
        {"rv_battle_rhythm", drum(linen)},
        {"rv_colossus", lit(figure(crimson), blood)},
        {"rv_old_campaigner", medal(crimson)},
        // Bloodsworn
        {"rv_bloodsworn", hand(skin) + at(drop(blood), {14, 19}, 0.46f)},
        {"rv_open_vein", with(knife(steel), drop(blood))},
        {"rv_quick_pulse", heart(crimson) + at(pulse(chalk), {14, 13}, 0.9f)},
        {"rv_thick_heart", shield(iron) + at(heart(blood), {14, 12.6f}, 0.56f)},
        {"rv_endless_thirst", at(goblet(blood), {14, 18}, 0.74f) + at(drop(blood), {14, 5.4f}, 0.42f)},
        // Worldbreaker
        {"rv_worldbreaker", at(hammer(iron), {15, 13}, 0.9f) + at(crack(flame), {9.6f, 20}, 0.5f)},
        {"rv_falling_weight", at(turned(speed(chalk), 90), {14, 7}, 0.6f) + at(anvil(iron), {14, 17}, 0.8f)},
        {"rv_rolling_ground", wave(bark)},
        {"rv_bedrock", layers(stone)},
        {"rv_deep_fault", crack(flame)},
        // Crimson Warlord
        {"rv_butchers_waltz", lit(circle(cleaver(steel), 4, 0.5f), blood)},
        {"rv_red_thread", lit(needle(blood), blood)},
        {"rv_thousand_cuts", lit(claws(blood) + mirrored(claws(steel)), blood)},
        {"rv_marrow_hook",
         lit(at(thigh_bone(ivory), {16, 10}, 0.8f) + at(hook(steel), {13, 16}, 0.8f), blood)},
        {"rv_harvest_home",
         lit(at(wheat(braid), {12, 15}, 0.84f) + at(scythe(steel), {17, 13}, 0.8f), blood)},
        // Mountain's Wrath
        {"rv_ram_the_gate", lit(gate(wood) + at(bull(fur), {14, 18}, 0.56f), flame)},
        {"rv_unmake_the_road", lit(rain(crack(flame), 3), flame)},
        {"rv_end_of_the_road",
         lit(at(signpost(wood), {14, 11}, 0.76f) + at(crack(flame), {14, 22}, 0.56f), flame)},
        {"rv_bait_the_giant",
         lit(at(figure(stone), {14, 12}, 0.86f) + at(boot(leather), {20, 21}, 0.46f), flame)},
        {"rv_toll_of_stone", lit(bell(stone), flame)},
    };
}

}
