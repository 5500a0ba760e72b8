/*
 * Checks the small building blocks that the rest of the engine relies on: hashes and noise, random
 * numbers, signals, transforms, colours and the clock. Each test stands alone and works with fixed
 * inputs or seeds, so a failure can be repeated.
 */
#include "engine/base/clock.hpp"
#include "engine/base/color.hpp"
#include "engine/base/geometry.hpp"
#include "engine/base/hash.hpp"
#include "engine/base/rng.hpp"
#include "engine/base/signal.hpp"

#include <gtest/gtest.h>

#include <limits>
#include <string>

using namespace qf;

TEST(Hash, chances_are_the_same_on_every_machine) {
    struct Case {
        std::int64_t x, y, salt;
        // Chances are whole steps of 1/1023, which allows an exact comparison.
        int of_1023;
    };
    for (auto [x, y, salt, expected] : {Case{0, 0, 0, 0},
                                        {1, 0, 0, 962},
                                        {0, 1, 0, 136},
                                        {0, 0, 1, 783},
                                        {-1, 0, 0, 803},
                                        {3, 7, 131, 906},
                                        {100, -200, 4177, 282}})
        EXPECT_EQ(chance_at(x, y, salt), expected / 1023.0) << x << ", " << y << ", " << salt;
}

TEST(Hash, macro_noise_equals_the_chances_at_its_grid_points) {
    // Grid points are 50 apart, also below zero: (-50, 100) is point (-1, 2). Halfway between two
    // points, at 25, the noise is their average.
    EXPECT_EQ(macro_noise(-50, 100, 7), chance_at(-1, 2, 7));
    double half_way = (chance_at(0, 0, 7) + chance_at(1, 0, 7)) / 2;
    EXPECT_NEAR(macro_noise(25, 0, 7), half_way, 1e-12);
}

TEST(Hash, hashes_depend_on_the_order) {
    EXPECT_EQ(hash32("42|trail|-1|0"), hash32(std::string("42|trail|-1|0")));
    EXPECT_NE(hash32("42|trail|-1|0"), hash32("42|trail|0|-1"));
    EXPECT_NE(hash32(1, 2), hash32(2, 1));
    EXPECT_LE(hash32(-1, -1, -1), 0x7fffffffu);
}

TEST(RngTest, repeats_itself_and_keeps_its_ranges) {
    Rng one(7), same(7), other(8);
    EXPECT_EQ(one.next(), same.next());
    EXPECT_NE(one.next(), other.next());
    bool lowest = false, highest = false;
    for (int i = 0; i < 1000; ++i) {
        int n = one.range(-2, 3);
        ASSERT_TRUE(n >= -2 && n <= 3);
        lowest |= n == -2;
        highest |= n == 3;
    }
    EXPECT_TRUE(lowest && highest);
    // This range holds 2^32 numbers, more than an int can count, and drawing from it must still
    // work.
    one.range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
    // Bounds in the wrong order give the first one.
    EXPECT_EQ(one.range(5, 2), 5);
}

TEST(SignalTest, listeners_can_connect_and_disconnect_while_it_emits) {
    std::string heard;
    // The connections outlive the signal, so their destruction must cope with its absence.
    Connection first, second, third;
    {
        Signal<int> signal;
        first = signal.connect([&](int n) {
            heard += "a" + std::to_string(n);
            second.disconnect();
            if (!third.connected()) third = signal.connect([&](int) { heard += "c"; });
        });
        second = signal.connect([&](int) { heard += "b"; });
        // The first listener removes the second before its turn, so no b is heard. The one it adds
        // has to wait for the next emit, which gives a1, then a2 and c.
        signal.emit(1);
        signal.emit(2);
    }
    EXPECT_EQ(heard, "a1a2c");
}

TEST(Geometry, transforms_undo_themselves) {
    Transform all = Transform::move({5, 6}) * Transform::turn(1) * Transform::scale({2, -3});
    Vec2 back = all.inverse()(all({7, 8}));
    EXPECT_NEAR(back.x, 7, 1e-4);
    EXPECT_NEAR(back.y, 8, 1e-4);
}

TEST(ColorTest, reads_hex_colours_only) {
    EXPECT_EQ(Color::from_hex("#ff8000", {}), Color(0xff8000));
    // Eight digits include the alpha, here 0x80 = 128, and the # may be left out.
    EXPECT_EQ(Color::from_hex("00000080", {}), Color(0, 0, 0, 128 / 255.0f));
    for (auto wrong : {"", "ff80", "ff80zz", "-12345"})
        EXPECT_EQ(Color::from_hex(wrong, Color(1)), Color(1)) << wrong;
}

TEST(Clock, can_be_frozen_for_a_test) {
    clock::Frozen time(10, 1000);
    time.advance(2.5);
    EXPECT_EQ(clock::seconds(), 12.5);
    // 1000 + 2.5 is reported in whole seconds, rounded down.
    EXPECT_EQ(clock::unix_seconds(), 1002);
}
