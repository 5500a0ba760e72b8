#include "view/effects/worn_attack.hpp"

#include "game/career/wardrobe.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr std::array tones{Tone::ember, Tone::frost, Tone::storm, Tone::venom, Tone::umbral, Tone::blood};

const CosmeticRecord* worn(const LookRef& look, const char* kind) {
    const auto* hunter = std::get_if<const HunterLook*>(&look);
    if (!hunter || (*hunter)->worn->ornaments.empty()) return nullptr;
    const auto found = (*hunter)->worn->ornaments.find(kind);
    return found == (*hunter)->worn->ornaments.end() ? nullptr : wardrobe::definition(found->second);
}

}

std::optional<WornAttack> worn_attack(const LookRef& look) {
    const CosmeticRecord* piece = worn(look, "attack_effect");
    if (!piece) return std::nullopt;
    const auto style = std::ranges::find(worn_attack_styles, piece->style);
    if (style == worn_attack_styles.end()) return std::nullopt;
    const auto number = static_cast<std::size_t>(style - worn_attack_styles.begin());
    return WornAttack{number, tones[number], Color::from_hex(piece->color, Color())};
}

std::optional<Color> worn_aura(const LookRef& look) {
    const CosmeticRecord* piece = worn(look, "aura");
    return piece ? std::optional(Color::from_hex(piece->color, Color())) : std::nullopt;
}

}
