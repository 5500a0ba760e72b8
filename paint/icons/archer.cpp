#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

// The icons of the archer's skills, by branch of the skill tree.
std::vector<Icon> archer() {
    return {
        {"ar_root", with(bow(wood), leaf(moss))},
        // The Long Shot
        {"ar_marked_shot",
         lit(at(target(flame), {17, 10.6f}, 0.7f) + at(arrow(chalk), {11.4f, 16.6f}, 0.8f), flame)},
        {"ar_steady_breath", at(wind(sky), {14, 9}, 0.8f) + at(heart(rose), {14, 19}, 0.56f)},
        {"ar_longshot", lit(at(speed(glint), {6.6f, 21}, 0.6f, -45) + arrow(teal), glint)},
        {"ar_windage", at(wind(sky), {14, 14}, 0.94f) + at(feather(ember), {19, 17}, 0.5f)},
        {"ar_pinning_shot",
         lit(at(boot(leather), {13, 18}, 0.76f) + at(arrow(blood), {15, 11}, 0.8f, 180), blood)},
        {"ar_weak_seam", cuirass(bark) + at(target(flame), {14, 14}, 0.54f)},
        {"ar_heartwood_shaft", lit(at(tree(oak), {10, 12}, 0.7f) + at(arrow(moss), {15, 15}, 0.9f), moss)},
        {"ar_one_arrow", arrow(gold)},
        // The Full Quiver
        {"ar_split_shot", lit(fan(arrow(ember), 3, 60), flame)},
        {"ar_quick_nock", at(bow(fern), {12, 13}, 0.84f) + at(hand(skin), {20.4f, 20.4f}, 0.46f)},
        {"ar_arrow_rain", lit(rain(arrow(chalk), 3), steel)},
        {"ar_spare_strings", at(coil(linen), {14, 14}, 0.9f)},
        {"ar_ricochet", lit(at(shield(wood), {20, 19}, 0.5f) + at(arrow(ember), {9, 18}, 0.5f, 90) +
                                at(arrow(ember), {14, 8}, 0.6f),
                            flame)},
        {"ar_falcons_count", at(wing(pelt), {12.6f, 12}, 0.88f) + at(eye(flame), {18.4f, 20.4f}, 0.52f)},
        {"ar_darken_the_sun", lit(at(sun(flame), {14, 13}, 0.94f) + rain(arrow(night), 5), flame)},
        {"ar_bottomless_quiver", quiver(leather)},
        // The Snare
        {"ar_fire_arrow", lit(arrow(ember) + at(fire(flame), {21, 7}, 0.5f, 45), flame)},
        {"ar_field_kit", at(purse(moss), {12, 13}, 0.84f) + at(trap(steel), {19, 20}, 0.54f)},
        {"ar_caltrops", lit(at(caltrop(steel), {8.4f, 10}, 0.56f) + at(caltrop(steel), {20, 11.6f}, 0.56f) +
                                at(caltrop(steel), {13.6f, 20}, 0.62f),
                            steel)},
        {"ar_downwind", at(wind(moss), {14, 9}, 0.84f) + at(paw(fur), {14, 19.6f}, 0.56f)},
        {"ar_wolf_trap", lit(trap(iron), blood)},
        {"ar_patience_of_herons", bird(sky)},
        {"ar_storm_arrow", lit(arrow(bolt) + at(lightning(bolt), {20, 9}, 0.56f), bolt)},
        {"ar_no_way_out", with(gate(iron), trap(steel))},
        // The Trail
        {"ar_trail_bread", bread(wood)},
        {"ar_vault", lit(at(speed(glint), {8, 18}, 0.7f, -40) + at(boot(moss), {16, 11}, 0.74f, -30), glint)},
        {"ar_light_feet", at(boot(moss), {14, 16}, 0.8f) + at(wing(chalk), {7, 8}, 0.46f)},
        {"ar_weathered", at(cloud(slate), {14, 9}, 0.84f) + at(sun(flame), {21, 6}, 0.36f) +
                             at(drop(sky), {8, 21}, 0.34f) + at(drop(sky), {15, 23}, 0.34f) +
                             at(drop(sky), {21.4f, 20.4f}, 0.34f)},
        {"ar_golden_hour", lit(at(sun(flame), {14, 12}, 0.9f) + at(tree(night), {8, 19}, 0.56f) +
                                   at(tree(night), {20.4f, 20}, 0.46f),
                               flame)},
        {"ar_way_home", signpost(wood)},
        // Deadeye
        {"ar_deadeye", eye(moss) + at(target(blood), {14, 14}, 0.66f)},
        {"ar_heavier_draw", at(bow(iron), {12.6f, 13}, 0.9f) + at(fist(skin), {19.6f, 20}, 0.48f)},
        {"ar_still_point", target(glint)},
        {"ar_high_ground", at(mountain(moss), {14, 17}, 0.84f) + at(banner(ember), {13.6f, 6}, 0.42f)},
        {"ar_a_name_on_each", with(arrow(ivory), quill(ember))},
        // Stormfletcher
        {"ar_stormfletcher", feather(sky) + at(lightning(bolt), {19, 18}, 0.5f)},
        {"ar_more_feathers", fan(feather(ember), 3, 64)},
        {"ar_leaping_spark", links(bolt)},
        {"ar_before_the_rain", at(cloud(scales), {14, 9}, 0.94f) + at(arrow(chalk), {14, 19}, 0.56f, 90)},
        {"ar_stormproof", coat(scales) + at(lightning(bolt), {14, 14}, 0.56f)},
        // Warden of the Last Mile
        {"ar_whisper", lit(at(bird(pelt), {9, 18}, 0.56f) + at(arrow(pelt), {16, 12}, 0.86f), spirit)},
        {"ar_far_bell", lit(at(bell(gold), {11, 16}, 0.76f) + at(arrow(chalk), {17, 11}, 0.74f), flame)},
        {"ar_last_bell", lit(at(burst(flame), {14, 14}, 1) + at(bell(gold), {14, 14}, 0.66f), flame)},
        {"ar_call_the_shot",
         lit(at(target(blood), {18.6f, 9.4f}, 0.62f) + at(bow(wood), {11, 17}, 0.74f), blood)},
        {"ar_done_deal",
         lit(at(coin(gold), {12, 16}, 0.76f) + at(arrow(ember), {17, 11}, 0.76f, 180), flame)},
        // Herald of the Arrowstorm
        {"ar_squall", lit(fan(arrow(sky), 5, 100), frost)},
        {"ar_gathering_dark",
         lit(at(bird(night), {7.6f, 8.6f}, 0.44f) + at(bird(night), {19.6f, 6.6f}, 0.4f) +
                 at(bird(night), {13, 17}, 0.5f) + at(bird(night), {22.4f, 18}, 0.4f),
             bolt)},
        {"ar_thousand_feathers", lit(fan(feather(chalk), 5, 110), bolt)},
        {"ar_lightning_rod",
         lit(at(spear(iron), {14, 17}, 0.76f, 135) + at(lightning(bolt), {14, 8}, 0.6f), bolt)},
        {"ar_the_whole_sky",
         lit(at(cloud(scales), {14, 8}, 1) + at(lightning(bolt), {6.6f, 19}, 0.5f) +
                 at(lightning(bolt), {14, 20.4f}, 0.54f) + at(lightning(bolt), {21.4f, 19}, 0.5f),
             bolt)},
    };
}

}
