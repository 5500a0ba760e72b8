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

DamageLook look_of(DamageType damage) {
    constexpr Color cold(0.6f, 0.9f, 1);
    switch (damage) {
        case DamageType::fire: return {Tone::ember, {1, 0.55f, 0.18f}};
        case DamageType::umbral: return {Tone::umbral, {0.68f, 0.45f, 1}};
        case DamageType::venom: return {Tone::venom, {0.5f, 0.88f, 0.35f}};
        case DamageType::storm: return {Tone::storm, cold};
        case DamageType::frost: return {Tone::frost, cold};
        case DamageType::blood: return {Tone::blood, {1, 0.35f, 0.4f}};
        default: return {Tone::steel, {0.85f, 0.78f, 0.6f}};
    }
}

}
