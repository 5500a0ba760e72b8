#include "game/skills/elements.hpp"

namespace qf {

const ElementRow& row_of(Element element) {
    static constexpr Color pale(0xf1f8ff), bow(0xd5ec85), azure(0x4bbdff), crimson(0xff435b);
    static constexpr std::array<ElementRow, words<Element>.size()> rows{{
        {DamageType::physical, Tone::blade, Color(0xcfd6ff), Color(0xcfd6ff), {0.8f, 0.85f, 0.9f, 0.6f}},
        {DamageType::fire, Tone::ember, Color(0xff9a3c), Color(0xff7a33), {1, 0.72f, 0.35f, 0.9f}},
        {DamageType::frost, Tone::frost, Color(0x7fd8ff), Color(0x7fd8ff), {0.6f, 0.9f, 1, 0.9f}},
        {DamageType::umbral, Tone::arcane, Color(0xb48cff), Color(0xb48cff), {0.75f, 0.6f, 1, 0.95f}},
        {DamageType::physical, Tone::steel, Color(0xcdd6dd), Color(0xcdd6dd), {0.8f, 0.85f, 0.9f, 0.6f}, 3},
        {DamageType::umbral, Tone::umbral, Color(0xb06cff), Color(0x9a6cff), {0.68f, 0.5f, 1, 0.9f}},
        {DamageType::storm, Tone::storm, Color(0x91a9ff), Color(0x8199ff), Color(0xacbaff)},
        {DamageType::physical, Tone::steel, bow, bow, bow.with_alpha(0.77f), 2},
        {DamageType::fire, Tone::blood, crimson, crimson, crimson.mixed(pale, 0.33f)},
        {DamageType::storm, Tone::azure, azure, azure, azure.mixed(pale, 0.33f)},
        {DamageType::umbral, Tone::umbral, Color(0xb06cff), Color(0x9a6cff), {0.68f, 0.5f, 1, 0.9f}},
    }};
    return rows[static_cast<std::size_t>(element)];
}

static constexpr ElementRow of_beasts(DamageType type, Tone tone, Color colour) {
    return {type, tone, colour, colour, colour.mixed(Color(0xf1f8ff), 0.33f)};
}

const ElementRow& row_of(DamageType type) {
    static constexpr Color horn(0.85f, 0.78f, 0.6f), cold(0.6f, 0.9f, 1);
    static constexpr std::array<ElementRow, words<DamageType>.size()> rows{{
        of_beasts(DamageType::physical, Tone::steel, horn),
        of_beasts(DamageType::status, Tone::steel, horn),
        of_beasts(DamageType::fire, Tone::ember, {1, 0.55f, 0.18f}),
        of_beasts(DamageType::frost, Tone::frost, cold),
        of_beasts(DamageType::storm, Tone::storm, cold),
        of_beasts(DamageType::umbral, Tone::umbral, {0.68f, 0.45f, 1}),
        of_beasts(DamageType::arcane, Tone::arcane, {0.7f, 0.55f, 1}),
        of_beasts(DamageType::venom, Tone::venom, {0.5f, 0.88f, 0.35f}),
        of_beasts(DamageType::blood, Tone::blood, {1, 0.35f, 0.4f}),
        of_beasts(DamageType::earth, Tone::stone, {0.82f, 0.6f, 0.3f}),
        of_beasts(DamageType::water, Tone::frost, {0.7f, 0.9f, 1}),
    }};
    return rows[static_cast<std::size_t>(type)];
}

}
