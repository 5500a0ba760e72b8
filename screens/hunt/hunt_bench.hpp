#pragma once

#include "engine/bench/bench.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/session/guest_bench.hpp"
#include "screens/hunt/hunt.hpp"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

// Hunts that the workbench shows and measures.
namespace qf::bench {

// The session of the hunter: the last one created in the workbench, or a new one.
struct HuntSession {
    Session session;
    KeyBindings keys;
    bool is_new;  // created just now

    HuntSession(Devices& devices, const Arguments& given)
        : keys(devices.input.actions), is_new(log_in_bench_hunter(session, given)) {}
};

HuntPlan plan_at(Vec2 place, std::uint32_t seed);  // every country is open
void wait_for_world(HuntScreen& screen);
void prepare_for_hunts(Renderer& renderer);  // as the game does while the title is shown

Pixels side_by_side(const Pixels& left, const Pixels& right);

template <class Happening>
std::string name_of() {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(Happening).name(), nullptr, nullptr, nullptr), std::free);
    const std::string_view whole = name.get();
    return std::string(whole.substr(whole.rfind(':') + 1));
}

}
