#pragma once

#include "engine/bench/bench.hpp"
#include "game/hunt/hunt.hpp"

#include <functional>

namespace qf::bench {

// Brings a hunt to scenes that are worth seeing: a town that is attacked, the court of a keep, a wave that
// has just been announced. They are the same with and without a party.
class HuntMoments {
public:
    // `step` advances the hunt, in a party for everybody.
    explicit HuntMoments(Hunt& hunt, std::function<void()> step = {});

    static std::span<const std::string_view> scenes();
    static std::optional<Vec2> place_of(std::string_view scene);    // none: near the start
    static void prepare(Session& session, std::string_view scene);  // gives the hunter what it requires

    void play_scene(std::string_view scene, const Arguments& given);
    void go_to(Vec2 place);  // and waits for the land there
    void add_foe(std::string_view word, int number, float health = 1);
    void await_contract_foe();
    // "level", "burial", "fall", "meteor", "wings", or a class form like "pyre".
    void play_moment(const std::string& moment);

private:
    void enter_refuge(bool ruined);
    const HousePlan* lodge();
    void stand_by_arch();
    void enter_town();
    void enter_house();
    void await_raid();
    void stand_by_hamlet(Vec2 beside);
    void read_inscription();
    void await_envoy();
    void accept_and_wait(std::string_view task);
    void kill_common_foes();
    void strike_ground();
    void await_swarm();

    Hunt& hunt_;
    const std::function<void()> step_;
};

}
