/*
 * Builds the list that ties the names of the mage's skills to pictures put together from the
 * shared signs. A row reads from the inside out: a sign takes its ramp, at or turned places it, +
 * stacks it with others, and an outer lit, where there is one, lays a glow around the whole group.
 * Rows don't depend on each other, so one can be changed alone, and the list is built anew at each
 * call. No row sets dyed, so it stays false throughout.
 */
#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

// The icons of the mage's skills, by branch of the skill tree.
std::vector<Icon> mage() {
    // In a sum the left sign lies below and the right one above, so the order of the terms decides
    // what is hidden: the small eye of gm_pattern_master has to follow the web. The ramp of lit is
    // separate from those of the signs, as with the steel scissors that glow in gloam. A last
    // number in at turns the sign: gm_spark_fork sets two bolts 5 left and right of 14 and tilts
    // them by 18 and -18. In gm_star_charts one orbit is turned by 48 degrees, as two alike would
    // cover each other.
    return {
        {"gm_root", letter(gloam)},
        // School of Dusk
        {"gm_gloambolt", lit(bolt_of(gloam), gloam)},
        {"gm_quick_quill", quill(violet)},
        {"gm_dusk_volley", lit(fan(bolt_of(spirit), 5, 88), gloam)},
        {"gm_margin_notes", with(book(violet), quill(ivory))},
        {"gm_moth_letters",
         lit(at(letter(gloam), {10, 18}, 0.66f) + at(moth(violet), {18, 9}, 0.66f), gloam)},
        {"gm_second_reading", at(book(teal), {14, 10}, 0.7f) + at(book(violet), {14, 19}, 0.76f)},
        {"gm_eclipse_lance", lit(at(eclipse(gloam), {9.6f, 18.4f}, 0.6f) + spear(spirit), gloam)},
        {"gm_burning_library", at(fire(flame), {14, 9}, 0.74f) + at(book(crimson), {14, 19}, 0.8f)},
        // School of Storms
        {"gm_spark_fork",
         lit(at(lightning(bolt), {9, 15}, 0.86f, 18) + at(lightning(bolt), {19, 15}, 0.86f, -18), bolt)},
        {"gm_static", at(hand(skin), {14, 16}, 0.84f) + at(star(bolt), {6, 5}, 0.32f) +
                          at(star(bolt), {14, 3.6f}, 0.3f) + at(star(bolt), {22, 6}, 0.32f)},
        {"gm_umbral_coil", lit(coil(spirit), gloam)},
        {"gm_conductor", figure(violet) + at(lightning(bolt), {14, 13}, 0.8f)},
        {"gm_chainfire", lit(circle(fire(flame), 3, 0.5f) + at(lightning(bolt), {14, 14.6f}, 0.5f), flame)},
        {"gm_eye_of_the_storm", at(cloud(slate), {14, 9}, 1) + at(eye(bolt), {14, 17}, 0.72f)},
        {"gm_thunder_verse", lit(breath(bolt) + at(book(violet), {7.4f, 21}, 0.5f), bolt)},
        {"gm_borrowed_thunder", at(hand(skin), {13, 18}, 0.72f) + at(lightning(bolt), {15, 9}, 0.66f)},
        // School of Stars
        {"gm_gloomburst", lit(burst(spirit), gloam)},
        {"gm_star_charts", turned(orbit(glint), 48) + orbit(gloam) + at(star(flame), {14, 14}, 0.5f)},
        {"gm_starfall_rupture",
         lit(at(crack(gloam), {13, 20}, 0.66f) + at(star(gloam), {16, 9}, 0.7f), gloam)},
        {"gm_long_lens", spyglass(gold)},
        {"gm_heavy_sky",
         lit(at(cloud(violet), {14, 9}, 1) + at(turned(arrow(gloam), 135), {14, 19}, 0.56f), gloam)},
        {"gm_night_watch", at(eye(gloam), {14, 18}, 0.8f) + at(moon(linen), {16, 6.4f}, 0.44f)},
        {"gm_meteor_shower", lit(at(comet(flame), {9, 18.4f}, 0.62f) + at(comet(gloam), {20, 19}, 0.5f) +
                                     at(comet(gloam), {15, 7}, 0.5f),
                                 gloam)},
        {"gm_fixed_star", star(flame)},
        // The Veil
        {"gm_unravel", lit(breath(gloam) + at(thread(glint), {15, 13}, 0.7f), gloam)},
        {"gm_veil_of_moths", lit(at(moth(violet), {7.6f, 9}, 0.5f) + at(moth(violet), {20.4f, 8.4f}, 0.48f) +
                                     at(moth(violet), {14, 19.6f}, 0.58f),
                                 gloam)},
        {"gm_mind_over_might", at(fist(skin), {9.4f, 19}, 0.56f) + at(eye(gloam), {15.6f, 9.6f}, 0.8f)},
        {"gm_woven_dusk", coat(violet)},
        {"gm_eclipse_form",
         lit(at(eclipse(flame), {14, 11}, 0.86f) + at(figure(night), {14, 18}, 0.66f), flame)},
        {"gm_last_lamp", lantern(flame)},
        // Loomkeeper
        {"gm_loomkeeper", shuttle(gloam)},
        {"gm_forked_thread", at(thread(gloam), {10, 15}, 0.84f) + at(star(gloam), {21.4f, 7.4f}, 0.46f) +
                                 at(star(gloam), {22.4f, 20}, 0.4f)},
        {"gm_running_stitch", needle(gloam)},
        {"gm_full_loom", fan(shuttle(gloam), 3, 60)},
        {"gm_pattern_master", at(web(gloam), {14, 14}, 1) + at(eye(gloam), {14, 14}, 0.5f)},
        // Skycaller
        {"gm_skycaller", at(hand(skin), {12, 19}, 0.64f) + at(comet(gloam), {18, 9}, 0.62f)},
        {"gm_heavier_stars", comet(gloam)},
        {"gm_short_orbit", at(eclipse(gloam), {14, 14}, 0.5f) + at(orbit(glint), {14, 14}, 1)},
        {"gm_thin_air", wind(spirit)},
        {"gm_zenith", at(mountain(violet), {14, 18}, 0.76f) + at(star(flame), {11.6f, 5.4f}, 0.42f)},
        // Weaver of the Last Evening
        {"gm_night_shuttle",
         lit(at(thread(spirit), {10, 18}, 0.8f) + at(shuttle(spirit), {17, 10}, 0.66f), gloam)},
        {"gm_falling_shroud", lit(rain(needle(gloam), 3), gloam)},
        {"gm_shroud_of_evening",
         lit(at(coat(dark_violet), {14, 14}, 1) + at(star(glint), {9, 19}, 0.26f) +
                 at(star(glint), {18.6f, 21}, 0.3f) + at(star(glint), {19.4f, 13}, 0.24f),
             gloam)},
        {"gm_loose_end", lit(links(gloam) + at(needle(gloam), {8, 20}, 0.5f), gloam)},
        {"gm_cut_the_cloth", lit(scissors(steel), gloam)},
        // Astronomer of Endings
        {"gm_comets_tail",
         lit(at(star(glint), {8.6f, 19.4f}, 0.56f) + at(bolt_of(bolt), {15, 13}, 0.9f, 180), bolt)},
        {"gm_open_sky", lit(gate(night) + at(star(glint), {14, 12}, 0.44f) +
                                at(star(flame), {9.6f, 19}, 0.3f) + at(star(gloam), {18.4f, 20}, 0.32f),
                            gloam)},
        {"gm_night_of_all_stars",
         lit(circle(star(glint), 7, 0.32f) + at(star(flame), {14, 14}, 0.56f), gloam)},
        {"gm_draw_the_tide", lit(at(moon(linen), {14, 8}, 0.6f) + at(wave(spirit), {14, 19}, 0.72f), gloam)},
        {"gm_moonfall",
         lit(at(turned(speed(gloam), 90), {14, 5}, 0.6f) + at(moon(linen), {14, 16}, 0.86f), gloam)},
    };
}

}
