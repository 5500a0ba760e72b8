#include "engine/base/clock.hpp"
#include "game/hunt/hunt.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

#include <thread>

namespace qf {
namespace {

class LastingLand : public testing::Test {
protected:
    LastingLand() {
        session.login("Mira", {.class_id = "core.class.mage"});
        begin();
    }
    void begin() {
        hunt = std::make_unique<Hunt>(session, jobs, HuntPlan{.seed = 7});
        while (!hunt->boot()) jobs.work_for(5);
    }
    void go_to(Vec2 at) {
        hunt->player().teleport(at);
        const double until = clock::seconds() + 60;
        while (!is_whole(at) && clock::seconds() < until) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            hunt->step(Body::step_s);
        }
    }
    // With the land around it, from which water may run here.
    bool is_whole(Vec2 at) const { return hunt->world().chunks_ready(chunk_of(at) - 1, chunk_of(at) + 1); }
    // Tears the ground open somewhere around the start.
    Vec2 strike() {
        const Vec2 start = hunt->world().spawn_point();
        for (int i = 1; i < 400; ++i) {
            const Vec2 at = tile_center(tile_of(start + direction_at(2.4f * i) * (100.0f + 2 * i)));
            if (!hunt->world().is_walkable(at)) continue;
            hunt->stage().interact_terrain({"meteor_legend", {&at, 1}, 70, 100, {1, 0}});
            if (!hunt->world().spell_rift_snapshot().rows.empty()) return at;
        }
        ADD_FAILURE() << "nowhere";
        return start;
    }
    // All that a walker could notice around a place.
    std::string walk_around(Vec2 at) const {
        std::string ground;
        for (float y = -96; y <= 96; y += 4)
            for (float x = -96; x <= 96; x += 4)
                ground += hunt->world().is_walkable(at + Vec2(x, y)) ? '.' : '#';
        return ground;
    }

    TestFolder folder;
    Jobs jobs;
    Session session;
    std::unique_ptr<Hunt> hunt;
};

TEST_F(LastingLand, IsFoundAsItWasLeft) {
    const Vec2 start = hunt->player().place;
    const Vec2 at = strike();
    const auto rifts = hunt->world().spell_rift_snapshot().rows;
    const std::size_t craters = hunt->world().craters().all().size();
    const std::string before = walk_around(at);
    EXPECT_NE(before.find('#'), std::string::npos);

    go_to(at + Vec2(12 * chunk_size, 0));
    while (hunt->world().is_ready_at(at)) hunt->step(Body::step_s);
    go_to(at);
    EXPECT_EQ(walk_around(at), before) << "after a long way";

    hunt->player().teleport(start);
    hunt->return_home();
    ASSERT_TRUE(session.login("Mira"));
    begin();
    EXPECT_EQ(hunt->world().spell_rift_snapshot().rows, rifts);
    EXPECT_EQ(hunt->world().craters().all().size(), craters);
    EXPECT_EQ(walk_around(at), before) << "after another start";
    ASSERT_TRUE(hunt->stage().shown<SpellRiftState>()) << "and it is seen";
}

}
}
