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

// Who may change what. What stands in no line (gear, skills, attributes, looks) may always change.
namespace may {

// The gold ledger, annals, materials, waypoints, solo worlds, checkpoints, marks on the world, retraining,
// the political contract, town law and endgame contracts.
constexpr bool change_solo_records(PlayMode mode) { return mode == PlayMode::solo; }

// Biome unlocks, eggs, regional cosmetics, rival rewards, world spells.
constexpr bool earn_rewards(PlayMode mode) {
    return mode == PlayMode::solo || mode == PlayMode::lobby || mode == PlayMode::host_party;
}

// The frontier market, the envoy's fate, the skills of companions.
constexpr bool decide_for_the_world(PlayMode mode) {
    return mode != PlayMode::guest && mode != PlayMode::logged_out;
}

// Endurance training.
constexpr bool train(PlayMode mode) { return mode == PlayMode::solo || mode == PlayMode::lobby; }

}

}
