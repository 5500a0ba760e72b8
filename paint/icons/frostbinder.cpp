/*
 * Composes the frostbinder's drawings from the same sign functions that serve the other lists,
 * told apart by ramp, place and added parts. The list is built afresh at each call and holds
 * descriptions only; icons.cpp moves the entries out of it and paints them later, once for each of
 * skill_sizes. Several entries rest on one sign, such as crack in fb_hairline, fb_fracture and
 * fb_deep_cracks, so a change to that sign shows in all of them. A new entry needs a name of its
 * own, because the orders are named after it.
 */
#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

// The icons of the frostbinder's skills, by branch of the skill tree.
std::vector<Icon> frostbinder() {
    // Helpers nest from the inside out. In fb_icefall the speed sign is first turned by 90, then
    // placed at {14, 5} at half size, and only then joined to the crystals, which are themselves
    // turned by 180. circle, fan and rain repeat one sign and take the number of copies after it,
    // as in the six shards of fb_shatter. A scale above 1 is allowed: at 1.08 a sign that fills
    // the 28 units spans 30.24 and reaches 1.12 past each edge. The ramp given to lit is frost
    // except in fb_last_sunset, which is lit with flame.
    return {
        {"fb_root", hand(frost)},
        // The Breaking
        {"fb_frostbite", lit(slash(frost) + at(snowflake(frost), {19.6f, 19.6f}, 0.46f), frost)},
        {"fb_cold_patience", hourglass(frost)},
        {"fb_shatter", lit(circle(shard(frost), 6, 0.42f) + at(hammer(steel), {14, 14}, 0.5f), frost)},
        {"fb_hairline", crack(frost)},
        {"fb_fracture",
         lit(at(crack(frost), {14, 17}, 0.94f) + at(sword(steel), {18, 8}, 0.62f, 180), frost)},
        {"fb_clean_break", at(crystals(frost), {14, 14}, 0.94f) + at(slash(glint), {14, 14}, 0.9f)},
        {"fb_icefall",
         lit(at(crystals(frost), {14, 16}, 0.8f, 180) + at(turned(speed(frost), 90), {14, 5}, 0.5f), frost)},
        {"fb_black_ice", crystals(sky)},
        // The Long Shot
        {"fb_icelance", lit(shard(frost), frost)},
        {"fb_still_air", feather(sky)},
        {"fb_hailfan", lit(fan(bolt_of(frost), 3, 56), frost)},
        {"fb_north_wind", wind(frost)},
        {"fb_whiteout",
         lit(at(cloud(chalk), {14, 9}, 0.86f) + at(snowflake(frost), {7.4f, 20.4f}, 0.4f) +
                 at(snowflake(frost), {15, 22.4f}, 0.36f) + at(snowflake(frost), {21.4f, 19.4f}, 0.42f),
             frost)},
        {"fb_snowblind", eye(frost) + at(snowflake(frost), {14, 14}, 0.6f)},
        {"fb_hanging_court", lit(icicles(frost), frost)},
        {"fb_winterfall",
         lit(at(pool_of(frost), {14, 19}, 0.9f) + at(snowflake(frost), {14, 10}, 0.74f), frost)},
        // The Bulwark
        {"fb_sleetstep", lit(at(speed(frost), {10, 14}, 0.8f) + at(boot(scales), {17, 14}, 0.74f), frost)},
        {"fb_thick_ice", layers(frost)},
        {"fb_icebound_bulwark", lit(shield(frost), frost)},
        {"fb_slow_heart", heart(frost)},
        {"fb_ring_of_winter", lit(burst(frost), frost)},
        {"fb_snow_load", at(mountain(scales), {14, 17}, 0.84f) + at(cloud(chalk), {14, 6.4f}, 0.66f)},
        {"fb_floe_breaker",
         lit(at(crystals(frost), {11, 17}, 0.76f) + at(axe(steel), {18, 10}, 0.74f), frost)},
        {"fb_glacier", mountain(frost)},
        // The Long Night
        {"fb_winter_coat", coat(pelt)},
        {"fb_cold_mind", skull(frost)},
        {"fb_frozen_hours", hourglass(frost) + at(crystals(frost), {20, 20.4f}, 0.46f)},
        {"fb_rime_form", lit(figure(frost) + at(crown(chalk), {14, 3.6f}, 0.4f), frost)},
        {"fb_hearthless", gate(frost)},
        {"fb_polar_star", star(frost)},
        // Icebreaker
        {"fb_icebreaker", hammer(frost)},
        {"fb_heavier_hammer", at(hammer(iron), {14, 14}, 1.08f)},
        {"fb_deep_cracks", with(crack(frost), hammer(steel))},
        {"fb_frozen_ground", boots(scales) + at(icicles(frost), {9.6f, 23}, 0.4f, 180)},
        {"fb_ring_true", bell(frost)},
        // Winterspeaker
        {"fb_winterspeaker", at(mask(frost), {12, 14}, 0.86f) + at(wind(frost), {21, 18}, 0.5f)},
        {"fb_deeper_cold", snowflake(frost)},
        {"fb_splinters", fan(shard(frost), 3, 64)},
        {"fb_endless_snow", circle(snowflake(frost), 5, 0.4f)},
        {"fb_last_word_of_winter", with(letter(frost), snowflake(frost))},
        // Warden of the Pale Crown
        {"fb_frost_reaper", lit(scythe(frost), frost)},
        {"fb_three_ages", lit(rain(crystals(frost), 3), frost)},
        {"fb_fourth_age", lit(crystals(frost) + at(crown(chalk), {14, 21}, 0.6f), frost)},
        {"fb_pale_charge", lit(at(speed(frost), {8, 14}, 0.7f) + at(gate(frost), {17, 14}, 0.76f), frost)},
        {"fb_crown_splitter",
         lit(at(crown(chalk), {14, 17}, 0.9f) + at(axe(frost), {17, 9}, 0.66f, 180), frost)},
        // Voice of the White Silence
        {"fb_spear_of_dawn", lit(at(sun(flame), {9, 19}, 0.56f) + spear(frost), frost)},
        {"fb_sunless_sky", lit(eclipse(frost), frost)},
        {"fb_last_sunset", lit(at(sun(ember), {14, 13}, 0.9f) + at(wave(scales), {14, 21}, 0.8f), flame)},
        {"fb_name_the_dead", lit(links(frost) + at(skull(ivory), {22, 7.4f}, 0.44f), frost)},
        {"fb_silence", lit(burst(chalk) + at(snowflake(frost), {14, 14}, 0.5f), frost)},
    };
}

}
