/*
 * Supplies the icons for a fixed set of skills as pairs of an id and a picture. A picture starts
 * from signs drawn by functions such as claws, fire or axe, which take a ramp and return a relief.
 * Signs are joined with +, or repeated by rain, fan and circle, and the result goes through lit
 * with one more ramp before it becomes an Icon. Nothing is stored between calls, so calling
 * wild_skills() again draws the whole set afresh. Because the ramp is an argument, one sign serves
 * several skills: whip(leather) belongs to the pebble sling and whip(bolt) to the static lash.
 */
#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

// What is learnt from beasts, bosses and rivals, and what each class can do unlearnt.
std::vector<Icon> wild_skills() {
    // The 40 ids with the core.skill. prefix come first, in alphabetical order, followed by five
    // innate_ ids without it; a new entry should keep to its own group. The ramp given to lit is
    // chosen separately from those in the picture: wing_buffet is painted in pelt but lit with
    // glint. Ramps and signs are easy to confuse here: bolt and frost are ramps, while lightning
    // and bolt_of are functions that need one. The entries pass through an initializer list, whose
    // elements are const, so the icons are copied into the vector and not moved.
    return {
        {"core.skill.abyssal", lit(wave(night) + at(eye(rune), {10, 20}, 0.4f), rune)},
        {"core.skill.ambush_claw", lit(claws(steel), blood)},
        {"core.skill.borrowed_star",
         lit(at(hand(skin), {13, 18}, 0.74f) + at(star(flame), {14.6f, 8}, 0.56f), flame)},
        {"core.skill.brood_fire",
         lit(at(fire(flame), {14, 9}, 0.7f) + at(egg(crimson), {14, 18}, 0.66f), flame)},
        {"core.skill.burrow", lit(at(boulder(bark), {14, 19}, 0.84f) + at(paw(fur), {14, 10}, 0.62f), bark)},
        {"core.skill.cinder_spit", lit(bolt_of(flame), flame)},
        {"core.skill.closing_statement", lit(with(letter(blood), axe(steel)), blood)},
        {"core.skill.crownbolt",
         lit(at(crown(gold), {14, 8}, 0.66f) + at(lightning(bolt), {14, 18}, 0.66f), bolt)},
        {"core.skill.eclipse_break", lit(eclipse(flame) + at(crackle(flame), {14, 14}, 0.56f), flame)},
        {"core.skill.far_lantern",
         lit(at(signpost(wood), {10, 15}, 0.7f) + at(lantern(flame), {19, 15}, 0.6f), flame)},
        {"core.skill.fen_mist", lit(at(cloud(moss), {14, 11}, 1) + at(drop(venom), {8, 22}, 0.3f) +
                                        at(drop(venom), {15, 23}, 0.34f) + at(drop(venom), {21, 21.6f}, 0.3f),
                                    venom)},
        {"core.skill.ground_pound",
         lit(at(pool_of(flame), {14, 19}, 0.96f) + at(fist(fur), {14, 11}, 0.7f), flame)},
        {"core.skill.hearth_ring", lit(circle(fire(flame), 6, 0.4f), flame)},
        {"core.skill.herons_beak",
         lit(at(speed(glint), {8, 8}, 0.5f) + at(bird(chalk), {14, 15}, 0.94f), frost)},
        {"core.skill.hex_bolt", lit(bolt_of(spirit) + at(skull(ivory), {18.4f, 9.6f}, 0.4f), gloam)},
        {"core.skill.keep_volley", lit(rain(arrow(blood), 5), blood)},
        {"core.skill.kindled_heart",
         lit(at(fire(flame), {14, 8}, 0.66f) + at(heart(blood), {14, 17}, 0.74f), flame)},
        {"core.skill.lantern_motes",
         lit(at(lantern(flame), {14, 16}, 0.74f) + at(star(flame), {5, 8}, 0.3f) +
                 at(star(flame), {23, 7}, 0.32f) + at(star(flame), {14, 3.4f}, 0.26f),
             flame)},
        {"core.skill.last_coal",
         lit(at(burst(flame), {14, 14}, 1) + at(coal(flame), {14, 14}, 0.56f), flame)},
        {"core.skill.mire_spit", lit(bolt_of(venom), venom)},
        {"core.skill.oarbreaker",
         lit(at(wave(teal), {14, 19}, 0.8f) + at(hammer(iron), {15, 10}, 0.74f), frost)},
        {"core.skill.pack_howl", lit(at(moon(linen), {14, 12}, 1) + at(paw(slate), {17, 18}, 0.6f), spirit)},
        {"core.skill.pebble_sling",
         lit(at(whip(leather), {11, 17}, 0.8f) + at(boulder(stone), {20, 7.6f}, 0.4f), steel)},
        {"core.skill.red_thread", lit(thread(blood) + at(heart(blood), {22, 9}, 0.4f), blood)},
        {"core.skill.rending_bite", lit(maw(ivory) + at(claws(blood), {14, 14}, 0.8f), blood)},
        {"core.skill.rime_breath", lit(breath(frost), frost)},
        {"core.skill.second_coin",
         lit(at(coin(iron), {10.4f, 17.4f}, 0.7f) + at(coin(gold), {18, 10.4f}, 0.7f), flame)},
        {"core.skill.second_wind",
         lit(at(wind(rune), {14, 10}, 0.86f) + at(heart(blood), {14, 20}, 0.5f), rune)},
        {"core.skill.static_lash", lit(whip(bolt), bolt)},
        {"core.skill.stone_patience", lit(figure(stone), steel)},
        {"core.skill.stonefall", lit(rain(boulder(stone), 5), steel)},
        {"core.skill.thin_ice",
         lit(at(crack(frost), {14, 18}, 0.86f) + at(boot(leather), {14, 9}, 0.6f), frost)},
        {"core.skill.tusk_rush",
         lit(at(speed(glint), {7, 14}, 0.6f) + at(tusks(ivory), {16, 14}, 0.9f), flame)},
        {"core.skill.two_shadows",
         lit(at(paw(night), {9.6f, 10}, 0.64f) + at(paw(violet), {18, 18}, 0.68f), gloam)},
        {"core.skill.undertow_mark", lit(coil(rune), rune)},
        {"core.skill.void_step",
         lit(at(coil(spirit), {14, 14}, 1) + at(boot(night), {14, 14}, 0.56f), gloam)},
        {"core.skill.wardens_banner", lit(banner(blood), blood)},
        {"core.skill.wet_ink",
         lit(at(quill(violet), {15, 12}, 0.86f) + at(drop(night), {7.4f, 21.4f}, 0.46f), gloam)},
        {"core.skill.widows_thunder",
         lit(at(hood(night), {14, 11}, 0.76f) + at(lightning(bolt), {14, 19}, 0.62f), bolt)},
        {"core.skill.wing_buffet", lit(wing(pelt), glint)},
        {"innate_whirlwind", lit(coil(glint) + at(axe(steel), {15, 14}, 0.7f), steel)},
        {"innate_frost_nova",
         lit(circle(crystals(frost), 5, 0.42f) + at(star(frost), {14, 14}, 0.5f), frost)},
        {"innate_fan_of_knives", lit(fan(knife(steel), 5, 100), steel)},
        {"innate_threefold_shot", lit(fan(arrow(gold), 3, 50), flame)},
        {"innate_shadow_rend", lit(claws(spirit), gloam)},
    };
}

}
