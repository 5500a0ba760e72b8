#include "game/lairs/trial_link.hpp"

#include "game/content/lair_chapter.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <utility>

namespace qf {

namespace {

constexpr double tick_s = 1.0 / 30, silence_s = 3;
constexpr int largest_packet = 32768, most_in_a_step = 64;
constexpr std::uint32_t said_until_heard =
    TrialInput::retry | TrialInput::capture | TrialInput::go_on | TrialInput::flask;

}

TrialLink::TrialLink(std::uint32_t token, std::uint32_t stamp)
    : socket_(largest_packet * (most_in_a_step + 1)), token_(token), stamp_(stamp) {
    if (!socket_) trouble_ = Trouble::no_socket;
}

void TrialLink::step(double seconds) {
    if (!socket_) return;
    news_ = false;
    silent_s_ += seconds;
    since_sent_s_ += seconds;
    receive();
    if (silent_s_ > silence_s) trouble_ = Trouble::silence;
    if (since_sent_s_ < tick_s) return;
    since_sent_s_ = 0;
    const std::uint32_t repeated = pressed_ & said_until_heard;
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
    socket_.send(std::as_bytes(std::span(&input, 1)), peer_);
}

// --- what it says ---

void TrialLink::receive() {
    std::array<std::byte, largest_packet> room;
    std::uint16_t from = 0;
    for (int i = 0; i < most_in_a_step; ++i) {
        std::span<std::byte> datagram(room);
        if (!socket_.receive(datagram, from)) return;
        if (!accept(datagram, from)) continue;
        peer_ = from;
        silent_s_ = 0;
        news_ = true;
        trouble_ = Trouble::none;
        note_heard();
    }
}

bool TrialLink::accept(std::span<const std::byte> datagram, std::uint16_t from) {
    TrialStateHead head;
    if (datagram.size() < sizeof head) return false;
    std::memcpy(&head, datagram.data(), sizeof head);
    if (head.tag != TrialStateHead().tag || head.token != token_) return false;
    if (head.stamp != stamp_) return trouble_ = Trouble::other_stamp, false;
    const std::size_t more = lair_chapter().release.artifacts.size() - state_.owned.size() + 1;
    if (head.sequence <= heard_ || (peer_ != 0 && from != peer_) ||
        head.floats != float_at(sizeof state_) + more ||
        datagram.size() != sizeof head + sizeof(float) * head.floats)
        return false;
    std::vector<float> numbers(head.floats);
    std::memcpy(numbers.data(), datagram.data() + sizeof head, sizeof(float) * numbers.size());
    if (!std::ranges::all_of(numbers, [](float number) { return std::isfinite(number); })) return false;
    before_ = state_;
    std::memcpy(&state_, datagram.data() + sizeof head, sizeof state_);
    behind_.assign(numbers.end() - static_cast<std::ptrdiff_t>(more), numbers.end());
    if (std::exchange(heard_, head.sequence) == 0) before_ = state_;
    return true;
}

void TrialLink::note_heard() {
    if (awaited_from_ == 0 || state_.heard < static_cast<float>(awaited_from_)) return;
    awaited_ = awaited_from_ = 0;
}

}
