#pragma once

#include <cstdint>

namespace qf {

// This process's role in a co-op game. The session is told about it and never asks the network.
enum class CoopRole : std::uint8_t { none, lobby, host, guest };

// What the logged-in hunter is playing. Everything that a hunter may change depends on it.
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

// What may be changed in which mode. Gear, skills, attributes and looks can always change. Changes to the
// world and the accounts of gold are only kept for solo hunters (`Session::plays_alone`).
namespace may {

// Biome unlocks, eggs, regional cosmetics, rival rewards, world spells.
constexpr bool earn_rewards(PlayMode mode) {
    return mode == PlayMode::solo || mode == PlayMode::lobby || mode == PlayMode::host_party;
}

// The frontier market, the envoy's fate, the skills of companions.
constexpr bool decide_for_the_world(PlayMode mode) {
    return mode != PlayMode::guest && mode != PlayMode::logged_out;
}

// Buying mounts in the wilds, for a party.
constexpr bool stable_a_party(PlayMode mode) { return hosts(mode); }

// The chest in the Haven, to which a party's hunter never comes.
constexpr bool open_chest(PlayMode mode) { return hunts_alone(mode); }

// Endurance training.
constexpr bool train(PlayMode mode) { return hunts_alone(mode); }

}

}
