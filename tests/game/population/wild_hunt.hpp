#pragma once

#include "game/hunt/hunt.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

namespace qf {

// A hunter alone in a real world. Each test opens the encounters that it needs.
class WildHunt : public testing::Test {
protected:
    WildHunt() { session.login("Mira", {.class_id = "core.class.reaver"}); }
    void enter(int level, std::uint32_t seed = 5) {
        session.change().level = level;
        hunt = std::make_unique<Hunt>(session, jobs, HuntPlan{.mode = HuntMode::dungeon, .seed = seed});
        while (!hunt->boot()) jobs.work_for(5);
        wilds = std::make_unique<Wilds>(stage(), hunt->world(), session, hunt->player());
    }
    template <class T, class... Given>
    T& open(Given&&... given) {
        return stage().open(std::make_unique<T>(*wilds, std::forward<Given>(given)...));
    }
    Stage& stage() { return hunt->stage(); }
    void run(double seconds) {  // keeps the hunter alive
        for (int i = 0; i < seconds * 60; ++i) {
            hunt->player().hp = hunt->player().max_hp = 1e9f;
            hunt->step(Body::step_s);
            jobs.work_for(1000);
        }
    }
    void fall() {
        hunt->player().hp = 1;
        hunt->player().take_damage({.amount = 1e6f});
        ASSERT_TRUE(hunt->player().dead);
        hunt->step(Body::step_s);
    }
    void rise() {
        hunt->player().respawn(hunt->player().place);
        run(0.1);
    }
    std::size_t awake() { return stage().creatures.all().size(); }
    void kill(Creature& creature) { creature.take_damage({.amount = 1e9f}); }

    TestFolder folder;
    Jobs jobs{0};  // so that the land is loaded in the same step on every machine
    Session session;
    std::unique_ptr<Wilds> wilds;
    std::unique_ptr<Hunt> hunt;  // declared last, because its encounters use `wilds`
};

}
