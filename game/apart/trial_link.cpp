#include "game/apart/trial_link.hpp"

#include "game/content/lair_chapter.hpp"
#include "game/stage/countdown.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <utility>

namespace qf {

namespace {

constexpr double silence_s = 3;
constexpr int largest_packet = 32768, most_in_a_step = 64;
constexpr float largest_number = 1e9f;
constexpr std::uint32_t said_until_heard =
    TrialInput::retry | TrialInput::capture | TrialInput::go_on | TrialInput::flask;
constexpr std::uint32_t casts =  // repeated only in a lair
    TrialInput::dodge | TrialInput::bestial | TrialInput::class_skill | 63 * TrialInput::first_slot;

}

TrialLink::TrialLink(std::uint32_t token, std::uint32_t stamp, Place place)
    : socket_(largest_packet * (most_in_a_step + 1)), token_(token), stamp_(stamp), place_(place) {
    if (!socket_) trouble_ = Trouble::no_socket;
}

void TrialLink::step(double seconds) {
    if (!socket_) return;
    updates_.clear();
    silent_s_ += seconds;
    receive();
    if (silent_s_ > silence_s) trouble_ = Trouble::silence;
    if (!timer_fired(until_sent_s_, trial_tick_s, static_cast<float>(seconds))) return;
    const std::uint32_t repeated = pressed_ & (said_until_heard | (place_ == Place::lair ? casts : 0u));
    if (repeated != 0) awaited_ |= repeated, awaited_from_ = 0;
    const std::uint32_t buttons = wants.buttons | pressed_ | awaited_;
    if (peer_ == 0) return;
    if (paused) return send(TrialInput::paused);
    pressed_ = 0;
    send(buttons);
    if (awaited_ != 0 && awaited_from_ == 0) awaited_from_ = sent_;
}

void TrialLink::say_goodbye() { send(TrialInput::quit); }

void TrialLink::send(std::uint32_t buttons) {
    if (peer_ == 0) return;
    TrialInput input = wants;
    input.token = token_;
    input.sequence = ++sent_;
    input.buttons = buttons;
    if (buttons & aimed_) input.aim = cast_at_;
    socket_.send(std::as_bytes(std::span(&input, 1)), peer_);
}

// --- its packets ---

void TrialLink::receive() {
    std::array<std::byte, largest_packet> room;
    std::uint16_t from = 0;
    for (int i = 0; i < most_in_a_step; ++i) {
        std::span<std::byte> datagram(room);
        if (!socket_.receive(datagram, from)) return;
        if (!accept(datagram, from)) continue;
        peer_ = from;
        silent_s_ = 0;
        trouble_ = Trouble::none;
    }
}

bool TrialLink::accept(std::span<const std::byte> datagram, std::uint16_t from) {
    TrialStateHead head;
    if (datagram.size() < sizeof head) return false;
    std::memcpy(&head, datagram.data(), sizeof head);
    const std::array<char, 4> tag = place_ == Place::lair ? TrialStateHead::lair_tag : TrialStateHead().tag;
    if (head.tag != tag || head.token != token_) return false;
    if (head.stamp != stamp_) return trouble_ = Trouble::other_stamp, false;
    if (head.sequence <= heard_ || (peer_ != 0 && from != peer_) ||
        datagram.size() != sizeof head + sizeof(float) * head.floats)
        return false;
    std::optional<TrialUpdate> update = read(datagram.subspan(sizeof head));
    if (!update) return false;
    heard_ = head.sequence;
    update->heard = note_heard(update->state.heard);
    last_ = *update;
    updates_.push_back(std::move(*update));
    return true;
}

// Returns nothing if the packet is invalid.
std::optional<TrialUpdate> TrialLink::read(std::span<const std::byte> body) const {
    TrialUpdate update;
    const std::size_t in_lair = place_ == Place::lair ? sizeof update.lair : 0;
    const std::size_t collected = lair_chapter().release.artifacts.size() - update.state.owned.size() + 1;
    std::vector<float> numbers(body.size() / sizeof(float));
    std::memcpy(numbers.data(), body.data(), sizeof(float) * numbers.size());
    const std::size_t fixed = float_at(sizeof update.state + in_lair) + collected;
    if (numbers.size() < fixed || (place_ == Place::hall && numbers.size() > fixed) ||
        !std::ranges::all_of(numbers, [](float number) { return std::abs(number) <= largest_number; }))
        return std::nullopt;
    const std::optional<TrialTail> tail = read_tail(std::span(numbers).subspan(fixed));
    if (!tail) return std::nullopt;
    std::memcpy(&update.state, body.data(), sizeof update.state);
    std::memcpy(&update.lair, body.data() + sizeof update.state, in_lair);
    const auto end = numbers.begin() + static_cast<std::ptrdiff_t>(fixed);
    update.collected.assign(end - static_cast<std::ptrdiff_t>(collected), end);
    update.ground.assign(tail->ground.begin(), tail->ground.end());
    update.cooldowns = tail->cooldowns;
    return update;
}

std::uint32_t TrialLink::note_heard(float heard) {
    if (awaited_from_ == 0 || heard < static_cast<float>(awaited_from_)) return 0;
    aimed_ &= ~awaited_ | pressed_;
    awaited_from_ = 0;
    return std::exchange(awaited_, 0);
}

}
