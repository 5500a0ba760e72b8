/*
 * Compares painted fire frames pixel by pixel to pin how the animation is paced and which ground
 * variant lacks bright flames.
 */
#include "paint/effects/pixel_fire.hpp"

#include <gtest/gtest.h>

namespace qf::paint {
namespace {

// The loop is bounded by the first picture, so both must have the same size.
int pixels_apart(const Picture& one, const Picture& other) {
    int apart = 0;
    for (std::size_t i = 0; i < one.colors.pixels().size(); ++i)
        apart += one.colors.pixels()[i] != other.colors.pixels()[i];
    return apart;
}

TEST(PixelFire, flames_change_every_two_frames) {
    // That makes 28 pixels, the most that the two frames of a pair may differ by.
    constexpr int embers_and_sparks = 4 + 4 * 6;
    for (int frame = 0; frame < camp_fire_frames; frame += 2) {
        EXPECT_LE(pixels_apart(camp_fire(frame), camp_fire(frame + 1)), embers_and_sparks) << frame;
        // The modulo compares the last pair with frame 0, so the flames must change at the loop
        // point too.
        EXPECT_GT(pixels_apart(camp_fire(frame + 1), camp_fire((frame + 2) % camp_fire_frames)),
                  embers_and_sparks)
            << frame;
    }
}

TEST(PixelFire, the_last_variant_only_glows) {
    const std::uint32_t yellow = pack(Color(0xffcf6d));
    for (int variant = 0; variant < ground_fire_variants; ++variant)
        for (int frame = 0; frame < ground_fire_frames; ++frame) {
            const auto pixels = ground_fire(variant, frame).colors.pixels();
            EXPECT_EQ(std::ranges::count(pixels, yellow) > 0, variant != 3) << variant << ", " << frame;
        }
}

}
}
