/*
 * Looks up what covers a stage's ground, and packs burning craters into a flat list of floats and
 * unpacks them again. `encode` writes the count, then for each fire eight header numbers and its
 * mask. `decode` first runs `valid` over the whole packet. Both step from fire to fire with
 * `length_of`, so all three must agree on the layout.
 */
#include "game/world/surfaces.hpp"

#include "game/stage/stage.hpp"
#include "game/world/meteor_craters.hpp"

namespace qf {

const ElementalSurfaces& surfaces_on(const Stage& stage) {
    static const ElementalSurfaces plain;
    const auto* shown = stage.shown<ElementalSurfaces>();
    return shown ? *shown : plain;
}

}

namespace qf::meteor_packet {

namespace {

constexpr std::size_t header = 8, word_bits = 24;  // as many bits as a float holds exactly
// A crater's diameter in squares, plus one because its edge needn't fall on the edge of a square.
constexpr float longest_side = 1 + 2 * static_cast<float>(world_marks::max_crater_radius) / surface_cell;

bool is_whole(float number, float lowest, float highest) {
    return number >= lowest && number <= highest && number == std::floor(number);
}

// Rounds up: 25 squares need (25 + 23) / 24 = 2 words.
std::size_t words_for(std::size_t squares) { return (squares + word_bits - 1) / word_bits; }
std::size_t length_of(std::span<const float> fire) {
    return header + words_for(static_cast<std::size_t>(fire[6] * fire[7]));
}

// An invalid number means that nothing burns.
std::uint32_t bits_of(float word) {
    return is_whole(word, 0, (1 << word_bits) - 1) ? static_cast<std::uint32_t>(word) : 0;
}

// Needs at least `header` numbers. It must pass before `length_of` multiplies the sides, as that
// product decides how far a reader advances. NaN fails the comparisons in `is_whole`.
bool valid_header(std::span<const float> fire) {
    constexpr float farthest = 16'000'000 / surface_cell + longest_side;
    return meteor_crater::valid({{fire[0], fire[1]}, fire[2]}) && std::isfinite(fire[3]) &&
           is_whole(fire[4], -farthest, farthest) && is_whole(fire[5], -farthest, farthest) &&
           is_whole(fire[6], 1, longest_side) && is_whole(fire[7], 1, longest_side);
}

}

std::vector<float> encode(std::span<const MeteorFire> fires) {
    std::vector<float> packet{static_cast<float>(fires.size())};
    for (const MeteorFire& fire : fires) {
        for (float number : {fire.at.x, fire.at.y, fire.radius, fire.seconds}) packet.push_back(number);
        for (int number : {fire.origin.x, fire.origin.y, fire.size.x, fire.size.y})
            packet.push_back(static_cast<float>(number));
        std::vector<std::uint32_t> words(words_for(fire.mask.size()));
        // Square 30 becomes bit 6 of word 1.
        for (std::size_t i = 0; i < fire.mask.size(); ++i)
            if (fire.mask[i]) words[i / word_bits] |= 1u << i % word_bits;
        packet.insert(packet.end(), words.begin(), words.end());
    }
    return packet;
}

bool valid(std::span<const float> packet) {
    // A packet without even a count stands for no fires.
    if (packet.empty()) return true;
    if (!is_whole(packet[0], 0, ElementalSurfaces::max_fires)) return false;
    std::span<const float> left = packet.subspan(1);
    for (float i = 0; i < packet[0]; ++i) {
        if (left.size() < header || !valid_header(left)) return false;
        const std::size_t length = length_of(left);
        if (left.size() < length) return false;
        left = left.subspan(length);
    }
    // Numbers left over after the last fire make the whole packet invalid.
    return left.empty();
}

std::vector<MeteorFire> decode(std::span<const float> packet) {
    std::vector<MeteorFire> fires;
    if (!valid(packet)) return fires;
    for (std::size_t next = 1; next < packet.size();) {
        const std::span<const float> numbers = packet.subspan(next);
        MeteorFire fire{.at = {numbers[0], numbers[1]},
                        .radius = numbers[2],
                        .seconds = numbers[3],
                        .origin = Vec2(numbers[4], numbers[5]),
                        .size = Vec2(numbers[6], numbers[7])};
        fire.mask.resize(static_cast<std::size_t>(fire.size.x * fire.size.y));
        // `valid` doesn't look at the mask words, so a bad one gets this far, and `bits_of` turns
        // it into squares that don't burn.
        for (std::size_t i = 0; i < fire.mask.size(); ++i)
            fire.mask[i] = bits_of(numbers[header + i / word_bits]) >> i % word_bits & 1;
        next += length_of(numbers);
        fires.push_back(std::move(fire));
    }
    return fires;
}

}
