#pragma once

#include "engine/net/udp_socket.hpp"
#include "game/apart/trial_state.hpp"
#include "game/apart/trial_tail.hpp"

#include <vector>

namespace qf {

// The content of one packet.
struct TrialUpdate {
    TrialState state;
    TrialLairState lair;
    TrialCooldowns cooldowns;
    std::vector<float> ground;     // only in a lair; `ground_of` decodes it
    std::vector<float> collected;  // artifacts from the fifth on, and a win's second prize
    std::uint32_t heard = 0;       // presses that this packet is the first to confirm

    float left(std::size_t slot) const {  // in a lair: ticks until a skill is ready
        constexpr std::size_t in_state = 4;
        return slot < in_state ? state.cooldowns[slot] : cooldowns.left[slot - in_state];
    }
    bool follows(const TrialUpdate& before) const {  // whether it is the same fight
        return state.tick >= before.state.tick && state.lair == before.state.lair &&
               state.round == before.state.round && state.room == before.state.room;
    }
};

// The connection to a trial that another program on this machine runs. That program sends the first packet.
// From then on it gets the player's input 30 times a second.
class TrialLink {
public:
    enum class Trouble : std::uint8_t { none, no_socket, other_stamp, silence };

    enum class Place : std::uint8_t { hall, lair };  // lairs need more data, and no cast may be lost

    TrialLink(std::uint32_t token, std::uint32_t stamp, Place place = Place::hall);

    std::uint16_t port() const { return socket_.port(); }
    std::uint32_t token() const { return token_; }

    // The player's input: direction, aim, held buttons and the artifact. Presses that must not be lost are
    // repeated until the other program confirms them.
    TrialInput wants;
    bool paused = false;
    void press(std::uint32_t buttons) { pressed_ |= buttons; }
    void cast(std::uint32_t button, Vec2 at) {  // at that place, even if the aim moves on
        press(button);
        aimed_ |= button, cast_at_ = at;
    }

    void step(double seconds);
    void say_goodbye();

    bool is_connected() const { return heard_ > 0; }
    bool awaits(std::uint32_t button) const { return ((pressed_ | awaited_) & button) != 0; }  // unconfirmed
    Trouble trouble() const { return trouble_; }
    std::span<const TrialUpdate> updates() const { return updates_; }  // received in the last step
    const TrialUpdate& last() const { return last_; }
    const TrialState& state() const { return last_.state; }

private:
    void receive();
    bool accept(std::span<const std::byte> datagram, std::uint16_t from);
    std::optional<TrialUpdate> read(std::span<const std::byte> body) const;
    std::uint32_t note_heard(float heard);
    void send(std::uint32_t buttons);

    const UdpSocket socket_;
    const std::uint32_t token_, stamp_;
    const Place place_;
    std::uint16_t peer_ = 0;          // its port; 0 until its first packet
    std::uint32_t heard_ = 0;         // number of its last packet
    std::uint32_t sent_ = 0;          // number of our last packet
    std::uint32_t pressed_ = 0;       // since our last packet
    std::uint32_t awaited_ = 0;       // buttons that aren't confirmed yet
    std::uint32_t awaited_from_ = 0;  // the first packet with all of them; 0: none yet
    std::uint32_t aimed_ = 0;         // buttons of casts with an aim of their own
    Vec2 cast_at_{0, 0};
    float until_sent_s_ = 0;
    double silent_s_ = 0;
    Trouble trouble_ = Trouble::none;
    std::vector<TrialUpdate> updates_;
    TrialUpdate last_;
};

}
