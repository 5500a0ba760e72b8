#pragma once

#include "engine/bench/bench.hpp"
#include "game/session/guest_bench.hpp"
#include "screens/hunt/hunt.hpp"

// Hunts that the workbench shows and measures.
namespace qf::bench {

struct HuntGuest {
    Session session;
    KeyBindings keys;
    bool is_new;  // they were made just now

    HuntGuest(Devices& devices, const Arguments& given)
        : keys(devices.input.actions), is_new(log_in_guest(session, given)) {}
};

HuntPlan plan_at(Vec2 place, std::uint32_t seed);  // to whom every country lies open
void wait_for_world(HuntScreen& screen);

}
