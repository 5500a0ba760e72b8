#include "game/world/proto_world.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

std::unique_ptr<Chunk> all_of(Tile tile, Vec2i key) {
    auto chunk = std::make_unique<Chunk>();
    chunk->key = key;
    chunk->tiles.fill(tile);
    return chunk;
}

}

TEST(ChangedGround, CratersOpenRockAndTheOldestClosesAgain) {
    ProtoWorld world;
    world.add(all_of(Tile::rock, {0, 0}));
    world.add(all_of(Tile::rock, {-1, 0}));
    EXPECT_TRUE(world.apply_meteor_impact({{-8, 168}, 96}));
    EXPECT_TRUE(world.apply_meteor_impact({{40, 168}, 96}));
    EXPECT_FALSE(world.apply_meteor_impact({{40, 168}, 96})) << "a message that comes twice";
    EXPECT_TRUE(world.apply_meteor_impact({{40, 168}, 128})) << "it grows";
    EXPECT_TRUE(world.is_walkable({-40, 168}) && world.is_walkable({-8, 168}));
    EXPECT_FALSE(world.is_walkable({130, 168})) << "a rim of rock remains";

    for (float i = 0; i < 95; ++i) world.apply_meteor_impact({{280 + i, 376}, 24});
    EXPECT_FALSE(world.is_walkable({-40, 168}));
    EXPECT_TRUE(world.is_walkable({-8, 168}));

    const Tiles before = world.chunk({-1, 0})->ground;
    world.remove({-1, 0});
    EXPECT_FALSE(world.is_walkable({-8, 168}));
    world.add(all_of(Tile::rock, {-1, 0}));
    EXPECT_EQ(world.chunk({-1, 0})->ground, before) << "whoever comes back finds it so";
}

TEST(ChangedGround, WhatStoodThereIsGone) {
    ProtoWorld world;
    const Prop loose{.kind = PropKind::rock, .loose = true, .foot = {110, 100}},
        tree{.kind = PropKind::tree_a, .foot = {118, 100}}, next{.kind = PropKind::tree_a, .foot = {119, 100}},
        trampled{.kind = PropKind::bush, .foot = {300, 100}},
        lifted{.kind = PropKind::rock, .loose = true, .foot = {400, 100}},
        grown_in{.kind = PropKind::rock, .foot = {100, 100}};
    world.apply_meteor_impact({{100, 100}, 18});
    world.sync_trampled(std::array{tile_of(trampled.foot)});
    world.lift_terrain_rock(lifted.foot);
    for (const Prop& prop : {loose, tree, trampled, lifted}) EXPECT_FALSE(world.stands(prop)) << prop.foot.x;
    for (const Prop& prop : {next, grown_in}) EXPECT_TRUE(world.stands(prop)) << prop.foot.x;

    std::vector<Vec2i> thousand;
    for (int x = 0; x < 1024; ++x) thousand.emplace_back(x, 60);
    world.sync_trampled(thousand);
    EXPECT_TRUE(world.stands(trampled)) << "the oldest grows again";
}
