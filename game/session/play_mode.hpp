#pragma once

#include <cstdint>

namespace qf {

// The co-op game that this process takes part in. The session is told; it never asks the network.
enum class CoopRole : std::uint8_t { none, lobby, host, guest };

// Who plays, and for whose sake. Everything that a hunter may change depends on this one answer.
enum class PlayMode : std::uint8_t {
    logged_out,
    solo,
    lobby,       // connected, but no game has begun
    host_party,  // the host's party character
    host,        // hosting without one
    guest,
};

constexpr bool hunts_alone(PlayMode mode) { return mode == PlayMode::solo || mode == PlayMode::lobby; }
constexpr bool hosts(PlayMode mode) { return mode == PlayMode::host || mode == PlayMode::host_party; }
constexpr bool hunts_in_party(PlayMode mode) { return hosts(mode) || mode == PlayMode::guest; }

// Who may change what. Gear, skills, attributes and looks may always change; what lasts of the world and its
// gold only while somebody plays alone (`Session::plays_alone`).
namespace may {

// Biome unlocks, eggs, regional cosmetics, rival rewards, world spells.
constexpr bool earn_rewards(PlayMode mode) {
    return mode == PlayMode::solo || mode == PlayMode::lobby || mode == PlayMode::host_party;
}

// The frontier market, the envoy's fate, the skills of companions.
constexpr bool decide_for_the_world(PlayMode mode) {
    return mode != PlayMode::guest && mode != PlayMode::logged_out;
}

// Mounts, out in the wilds of a party.
constexpr bool stable_a_party(PlayMode mode) { return hosts(mode); }

// Endurance training.
constexpr bool train(PlayMode mode) { return hunts_alone(mode); }

}

}
