#pragma once

#include "game/hunter/hunter.hpp"
#include "game/land/generated_world.hpp"
#include "game/world/world.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

namespace qf {

// A hunter in a generated world, of which each test loads the part it needs.
class InTheLand : public testing::Test {
protected:
    explicit InTheLand(Vec2 resumed_at = {0, 0}) : world(resumed_at) {
        session.login("Mira", {.class_id = "core.class.reaver"});
        hunter = &stage.add(std::make_unique<Hunter>(session));
    }
    void stay(Vec2 at, float seconds = 0.5f) {  // regardless of what happens there
        for (float gone = 0; gone < seconds; gone += Body::step_s) {
            hunter->teleport(at);
            hunter->hp = hunter->max_hp = 1e9f;
            stage.step();
        }
    }

    TestFolder folder;
    Session session;
    World world;
    Stage stage{world};
    Hunter* hunter = nullptr;
};

}
