#include "game/land/house_plan.hpp"
#include "game/land/trail_settlement.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(HousePlan, depends_on_scale_mirroring_and_yard) {
    struct Case {
        HouseFront front;
        Rect bounds, floor, door;
    };
    for (const Case& c :
         {Case{{HouseKind::dyer}, {{-65, -48}, {130, 48}}, {{-57, -39}, {114, 29}}, {{-20, -11}, {28, 12}}},
          Case{{HouseKind::dyer, {0, 0}, 1, true},
               {{-65, -48}, {130, 48}},
               {{-57, -39}, {114, 29}},
               {{-8, -11}, {28, 12}}},
          Case{{HouseKind::dyer, {0, 0}, 1.12f, false, false, true},
               {{-73, -54}, {93, 54}},
               {{-65, -45}, {77, 35}},
               {{-22.4f, -11}, {31.36f, 12}}},
          Case{{HouseKind::dyer, {0, 0}, 1.12f, true, false, true},
               {{-20, -54}, {93, 54}},
               {{-12, -45}, {77, 35}},
               {{-8.96f, -11}, {31.36f, 12}}},
          Case{{HouseKind::shelter, {100, 200}},
               {{36, 146}, {128, 54}},
               {{44, 155}, {112, 35}},
               {{109, 189}, {27, 12}}}}) {
        HousePlan plan(c.front);
        EXPECT_EQ(plan.bounds, c.bounds);
        EXPECT_EQ(plan.floor_area, c.floor);
        EXPECT_NEAR(plan.door.pos.x, c.door.pos.x, 0.001);
        EXPECT_NEAR(plan.door.size.x, c.door.size.x, 0.001);
        EXPECT_EQ(plan.near, c.bounds.grown(16));
    }
}

TEST(HousePlan, does_not_count_the_porch_as_indoors) {
    HousePlan plan(HouseFront{HouseKind::shelter});
    plan.extend_sill();
    EXPECT_EQ(plan.porch, (Rect{{-15, 0}, {52.5f, 20}}));
    EXPECT_EQ(plan.near, (Rect{{-80, -70}, {160, 106}}));
    Vec2 on_deck = plan.porch.center();
    EXPECT_TRUE(plan.contains(on_deck) && plan.has_floor(on_deck));
    EXPECT_FALSE(plan.indoors(on_deck));
}

TEST(TrailSettlement, has_one_candidate_in_the_middle_of_each_block) {
    for (std::uint32_t seed : {0u, 42u, 4294967295u})
        for (Vec2i block : {Vec2i{0, 0}, Vec2i{-1, 0}, Vec2i{3, -7}}) {
            int candidates = 0;
            for (int y = 0; y < 4; ++y)
                for (int x = 0; x < 4; ++x) {
                    bool inner = x % 3 != 0 && y % 3 != 0, home = block == Vec2i{0, 0};
                    bool candidate = trail_settlement::candidate_chunk(block * 4 + Vec2i{x, y}, seed);
                    candidates += candidate;
                    EXPECT_TRUE(!candidate || (home ? x + y == 0 : inner));
                }
            EXPECT_EQ(candidates, 1);
        }
}

TEST(TrailSettlement, needs_a_road_and_free_ground) {
    constexpr std::uint32_t seed = 3;
    constexpr Vec2i chunk{5, 5};
    Tiles tiles;
    tiles.fill(Tile::rock);
    EXPECT_FALSE(trail_settlement::pick_site(chunk, seed, tiles, {}, {}));

    tiles.fill(Tile::grass);
    Vec2i preferred = trail_settlement::preferred_center(chunk, seed);
    Vec2i free = *trail_settlement::pick_site(chunk, seed, tiles, {}, {});
    EXPECT_LE(chebyshev_distance(free, preferred), 1);

    Vec2i road = free + Vec2i{8, 0};
    tiles[index_in_chunk(road)] = Tile::road;
    EXPECT_LE(chebyshev_distance(*trail_settlement::pick_site(chunk, seed, tiles, {}, {}), road), 2)
        << "a road is worth some tiles";

    std::vector<LairEntrance> lair{{"lair", free.x, free.y}};
    Vec2i shy = *trail_settlement::pick_site(chunk, seed, tiles, {}, lair);
    EXPECT_GT(chebyshev_distance(shy, free), 7);
    EXPECT_FALSE(trail_settlement::pick_site(chunk, seed, tiles, {0, 0, 64, 64}, {}));
}
