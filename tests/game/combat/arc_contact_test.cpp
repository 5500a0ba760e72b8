#include "game/combat/arc_contact.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

TEST(Arc, touches_bodies_that_overlap_its_sector) {
    struct Case {
        float along_edge, beside_edge;  // pixels; outwards from the sector
        bool touched;
    };
    for (float facing : {0.0f, -pi / 2, 0.78f})
        for (float side : {-1.0f, 1.0f}) {
            const Arc arc(direction_at(facing), 50, 90);
            const Vec2 edge = direction_at(facing + side * pi / 4),
                       outwards = direction_at(facing + side * 3 * pi / 4);
            for (Case c :
                 {Case{32, 5.9f, true}, Case{32, 6.1f, false}, Case{54, 4, true}, Case{55, 4, false}})
                EXPECT_EQ(arc.touches(edge * c.along_edge + outwards * c.beside_edge, 6), c.touched)
                    << facing << " " << side << " " << c.along_edge << " " << c.beside_edge;
            EXPECT_TRUE(arc.touches(arc.facing * 55.9f, 6));
            EXPECT_FALSE(arc.touches(arc.facing * 56.1f, 6));
            EXPECT_TRUE(arc.touches(arc.facing * -5.9f, 6));
            EXPECT_FALSE(arc.touches(arc.facing * -6.1f, 6));
        }
}

TEST(Arc, touches_a_body_on_its_near_side) {
    const Arc arc({1, 0}, 50, 90);
    EXPECT_NEAR(arc.contact({30, 0}, 6).x, 24, 0.001);
    EXPECT_EQ(arc.contact({3, 0}, 6), Vec2(0, 0));
}

}
}
