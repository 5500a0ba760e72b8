/*
 * Gives the names of the rogue's skills their pictures, each composed on the spot from the shared
 * signs and their ramps. Data flows through a row in one direction: single signs are coloured,
 * then placed by at, with, fan, pair or circle, then joined with +, and last, for part of the
 * rows, lit. Helpers return a new Relief and take signs by constant reference or by value, so no
 * row can disturb another. The fallback of dyed, false, holds for the whole list, which is made
 * afresh at each call.
 */
#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

// The icons of the rogue's skills, by branch of the skill tree.
std::vector<Icon> rogue() {
    // Where a sign appears twice, the first term is the one behind: vb_second_shadow draws the
    // shade figure at (18, 12), then the violet one at (11, 16) over it. Angles start from a
    // sign's own pose, to the upper right, so -45 stands a knife upright and 180 drives it to the
    // lower left, into the heart of vb_heartseeker. In vb_theatre_of_knives the turn is inside
    // circle and thus reaches each of the eight knives before they are spread out. with needs no
    // position, since it picks the corner for the small sign itself.
    return {
        {"vb_root", with(knife(steel), mask(violet))},
        // The Open Vein
        {"vb_lacerate", lit(slash(blood) + at(knife(steel), {17, 12}, 0.62f), blood)},
        {"vb_anatomy", with(book(crimson), heart(blood))},
        {"vb_mark_the_vein", lit(at(target(blood), {14, 14}, 1) + at(drop(blood), {14, 14}, 0.4f), blood)},
        {"vb_patient_wound", with(hourglass(blood), drop(blood))},
        {"vb_crosscut", lit(pair(knife(steel)) + at(star(blood), {14, 13}, 0.36f), blood)},
        {"vb_cold_count", at(heart(violet), {14, 14}, 1) + at(pulse(glint), {14, 13}, 0.9f)},
        {"vb_exsanguinate", lit(circle(drop(blood), 6, 0.4f) + at(heart(blood), {14, 14}, 0.46f), blood)},
        {"vb_thinned_blood", with(bottle(blood), drop(frost))},
        // The Long Shade
        {"vb_quickstab", lit(at(speed(glint), {9, 17}, 0.7f, -45) + at(knife(steel), {16, 12}, 0.8f), steel)},
        {"vb_soft_soles", boots(night)},
        {"vb_smoke_veil", lit(at(cloud(violet), {14, 11}, 1) + at(bottle(gloam), {14, 19}, 0.56f), gloam)},
        {"vb_heartseeker",
         lit(at(heart(blood), {13, 15}, 0.9f) + at(knife(steel), {17, 11}, 0.74f, 180), blood)},
        {"vb_poised", at(boot(night), {14, 12}, 0.76f) + at(spear(steel), {14, 22}, 0.4f, -45)},
        {"vb_shadow_thread", lit(fan(knife(spirit), 3, 64), gloam)},
        {"vb_second_shadow", at(figure(shade), {18, 12}, 0.8f) + at(figure(violet), {11, 16}, 0.8f)},
        {"vb_glass_edge", knife(frost)},
        // Reaper of the Veil
        {"vb_veil_reap", lit(slash(spirit) + at(scythe(spirit), {13, 15}, 0.9f), gloam)},
        {"vb_grave_manners", with(grave(stone), feather(ivory))},
        {"vb_crimson_bolt", lit(lightning(flame) + at(drop(blood), {8, 22}, 0.36f), blood)},
        {"vb_hollow_step",
         lit(at(pool_of(spirit), {14, 19}, 0.94f) + at(boot(night), {14, 10}, 0.66f), gloam)},
        {"vb_quiet_ledger", book(night)},
        {"vb_azure_chain", lit(chain(bolt), bolt)},
        {"vb_ferrymans_coin", at(skull(ivory), {12, 12}, 0.86f) + at(coin(gold), {19, 19.6f}, 0.54f)},
        {"vb_deaths_apprentice", hood(violet) + at(scythe(steel), {20, 15}, 0.6f)},
        // Alley Lessons
        {"vb_flying_dagger",
         lit(at(speed(glint), {8, 19}, 0.7f, -45) + at(knife(spirit), {17, 11}, 0.8f), gloam)},
        {"vb_light_fingers", at(hand(skin), {12, 12}, 0.8f) + at(purse(leather), {19.6f, 19.6f}, 0.56f)},
        {"vb_rooftop_legs", at(roof(ember), {14, 20}, 0.9f) + at(boot(night), {14, 9}, 0.62f)},
        {"vb_padded_vest", coat(linen)},
        {"vb_loaded_dice", dice(ivory)},
        {"vb_double", lit(at(mask(violet), {18, 12}, 0.72f) + at(mask(ivory), {10.4f, 16}, 0.72f), gloam)},
        // Veinreader
        {"vb_veinreader", hand(skin) + at(crackle(blood), {13.6f, 18}, 0.66f)},
        {"vb_finer_point", needle(steel)},
        {"vb_sure_hand", at(hand(skin), {11, 17}, 0.74f) + at(target(flame), {19, 9}, 0.56f)},
        {"vb_borrowed_years", at(hourglass(gold), {11, 14}, 0.86f) + at(heart(blood), {20, 19}, 0.5f)},
        {"vb_red_page", letter(blood) + at(drop(blood), {20.6f, 20}, 0.5f)},
        // Gravewalker
        {"vb_gravewalker", at(grave(stone), {12, 12}, 0.82f) + at(boot(night), {19.4f, 20}, 0.52f)},
        {"vb_deeper_graves", grave(slate)},
        {"vb_short_notice", with(hourglass(chalk), skull(ivory))},
        {"vb_pale_skin", hand(chalk)},
        {"vb_small_gate", with(gate(wood), key(gold))},
        // Surgeon of the Dark
        {"vb_swallow_cut", lit(slash(glint) + at(bird(scales), {17, 15}, 0.6f), steel)},
        {"vb_operating_theatre",
         lit(at(scissors(steel), {10, 14}, 0.74f) + at(knife(steel), {19, 14}, 0.62f, -45), blood)},
        {"vb_theatre_of_knives", lit(circle(turned(knife(steel), -45), 8, 0.42f), blood)},
        {"vb_first_incision",
         lit(at(pulse(blood), {14, 14}, 1) + at(knife(steel), {17, 10}, 0.6f, 135), blood)},
        {"vb_last_stitch", lit(at(heart(blood), {14, 14}, 0.9f) + at(needle(chalk), {14, 14}, 0.8f), blood)},
        // The Pale Harvest
        {"vb_long_handle", lit(at(scythe(steel), {14, 14}, 1, 15) + at(speed(spirit), {8, 21}, 0.4f), gloam)},
        {"vb_harvest_moon", lit(at(moon(flame), {14, 14}, 1) + at(wheat(braid), {18, 19}, 0.54f), flame)},
        {"vb_red_harvest_moon",
         lit(at(moon(blood), {14, 14}, 1) + at(scythe(steel), {18, 15}, 0.66f), blood)},
        {"vb_open_the_gate", lit(gate(spirit), gloam)},
        {"vb_all_souls",
         lit(links(spirit) + at(skull(glint), {10.6f, 8}, 0.4f) + at(skull(glint), {23, 6.6f}, 0.36f),
             gloam)},
    };
}

}
