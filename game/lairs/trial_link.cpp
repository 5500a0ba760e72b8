#include "game/lairs/trial_link.hpp"

#include "game/content/lair_chapter.hpp"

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
constexpr std::uint32_t casts =  // in a lair none of these may be lost, either
    TrialInput::dodge | TrialInput::bestial | TrialInput::class_skill | 63 * TrialInput::first_slot;

}

TrialLink::TrialLink(std::uint32_t token, std::uint32_t stamp, Of of)
    : socket_(largest_packet * (most_in_a_step + 1)), token_(token), stamp_(stamp), of_(of) {
    if (!socket_) trouble_ = Trouble::no_socket;
}

void TrialLink::step(double seconds) {
    if (!socket_) return;
    news_ = false;
    silent_s_ += seconds;
    since_sent_s_ += seconds;
    receive();
    if (silent_s_ > silence_s) trouble_ = Trouble::silence;
    if (since_sent_s_ < trial_tick_s) return;
    since_sent_s_ = 0;
    const std::uint32_t repeated = pressed_ & (said_until_heard | (of_ == Of::lair ? casts : 0u));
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
    const std::array<char, 4> tag = of_ == Of::lair ? TrialStateHead::lair_tag : TrialStateHead().tag;
    if (head.tag != tag || head.token != token_) return false;
    if (head.stamp != stamp_) return trouble_ = Trouble::other_stamp, false;
    if (head.sequence <= heard_ || (peer_ != 0 && from != peer_) ||
        datagram.size() != sizeof head + sizeof(float) * head.floats || !read(datagram.subspan(sizeof head)))
        return false;
    if (std::exchange(heard_, head.sequence) == 0) before_ = state_;
    return true;
}

// Nothing changes before all of it makes sense.
bool TrialLink::read(std::span<const std::byte> body) {
    const std::size_t in_lair = of_ == Of::lair ? sizeof lair_ : 0;
    const std::size_t collected = lair_chapter().release.artifacts.size() - state_.owned.size() + 1;
    std::vector<float> numbers(body.size() / sizeof(float));
    std::memcpy(numbers.data(), body.data(), sizeof(float) * numbers.size());
    const std::size_t fixed = float_at(sizeof state_ + in_lair) + collected;
    if (numbers.size() < fixed || (of_ == Of::hall && numbers.size() > fixed) ||
        !std::ranges::all_of(numbers, [](float number) { return std::abs(number) <= largest_number; }))
        return false;
    const std::optional<TrialWaits> waits = read_tail(std::span(numbers).subspan(fixed));
    if (!waits) return false;
    waits_ = *waits;
    before_ = state_;
    std::memcpy(&state_, body.data(), sizeof state_);
    std::memcpy(&lair_, body.data() + sizeof state_, in_lair);
    collected_.assign(numbers.begin() + static_cast<std::ptrdiff_t>(fixed - collected),
                      numbers.begin() + static_cast<std::ptrdiff_t>(fixed));
    return true;
}

void TrialLink::note_heard() {
    if (awaited_from_ == 0 || state_.heard < static_cast<float>(awaited_from_)) return;
    aimed_ &= ~awaited_ | pressed_;
    awaited_ = awaited_from_ = 0;
}

}
