#pragma once

#include "engine/net/udp_socket.hpp"
#include "game/apart/trial_state.hpp"
#include "game/apart/trial_tail.hpp"

#include <vector>

namespace qf {

// All that one packet says.
struct TrialUpdate {
    TrialState state;
    TrialLairState lair;
    TrialCooldowns cooldowns;
    std::vector<float> ground;     // of a lair, as `ground_of` reads it
    std::vector<float> collected;  // artifacts from the fifth on, and what was won besides
    std::uint32_t heard = 0;       // the presses that it is the first to have heard

    float left(std::size_t slot) const {  // of a lair's skills: ticks until it can be cast again
        constexpr std::size_t in_state = 4;
        return slot < in_state ? state.cooldowns[slot] : cooldowns.left[slot - in_state];
    }
    bool follows(const TrialUpdate& before) const {  // the same fight goes on
        return state.tick >= before.state.tick && state.lair == before.state.lair &&
               state.round == before.state.round && state.room == before.state.room;
    }
};

// The line to a trial that another program of this machine runs. That one speaks first; from then on it hears
// thirty times a second what its player wants.
class TrialLink {
public:
    enum class Trouble : std::uint8_t { none, no_socket, other_stamp, silence };

    enum class Place : std::uint8_t { hall, lair };  // a lair says more, and its skills count as well

    TrialLink(std::uint32_t token, std::uint32_t stamp, Place place = Place::hall);

    std::uint16_t port() const { return socket_.port(); }
    std::uint32_t token() const { return token_; }

    // What its player wants: the way, the aim, what is held, and the artifact. Presses are said until they
    // were heard, where losing one would matter.
    TrialInput wants;
    bool paused = false;
    void press(std::uint32_t buttons) { pressed_ |= buttons; }
    void cast(std::uint32_t button, Vec2 at) {  // there, wherever the aim goes meanwhile
        press(button);
        aimed_ |= button, cast_at_ = at;
    }

    void step(double seconds);
    void say_goodbye();

    bool is_connected() const { return heard_ > 0; }
    bool awaits(std::uint32_t button) const { return ((pressed_ | awaited_) & button) != 0; }  // to be heard
    Trouble trouble() const { return trouble_; }
    std::span<const TrialUpdate> updates() const { return updates_; }  // since the last step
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
    std::uint16_t peer_ = 0;          // once it has spoken
    std::uint32_t heard_ = 0;         // the last of its packets
    std::uint32_t sent_ = 0;          // of ours
    std::uint32_t pressed_ = 0;       // since the last one was sent
    std::uint32_t awaited_ = 0;       // buttons that it may not have heard yet
    std::uint32_t awaited_from_ = 0;  // the first packet that said all of them; 0: none has
    std::uint32_t aimed_ = 0;         // buttons of casts that have a place of their own
    Vec2 cast_at_{0, 0};
    float until_sent_s_ = 0;
    double silent_s_ = 0;
    Trouble trouble_ = Trouble::none;
    std::vector<TrialUpdate> updates_;
    TrialUpdate last_;
};

}
