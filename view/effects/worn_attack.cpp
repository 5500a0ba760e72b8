#include "view/effects/worn_attack.hpp"

namespace qf {

static const Ornament* worn(const LookRef& look, const char* kind) {
    const auto* hunter = std::get_if<const HunterLook*>(&look);
    const auto* rival = std::get_if<const CreatureLook*>(&look);
    const WornLook* worn = hunter ? &*(*hunter)->worn : rival && (*rival)->worn ? &**(*rival)->worn : nullptr;
    if (!worn) return nullptr;
    const auto found = worn->ornaments.find(kind);
    return found == worn->ornaments.end() ? nullptr : &found->second;
}

std::optional<WornAttack> worn_attack(const LookRef& look) {
    const Ornament* piece = worn(look, "attack_effect");
    const WornElement* element = piece ? worn_element(piece->style) : nullptr;
    if (!element) return std::nullopt;
    const auto number = static_cast<std::size_t>(element - worn_elements.data());
    return WornAttack{number, element->tone, piece->colour.value_or(element->core)};
}

std::optional<Color> worn_aura(const LookRef& look) {
    const Ornament* piece = worn(look, "aura");
    const WornElement* element = piece ? worn_element(piece->style) : nullptr;
    if (!element) return std::nullopt;
    return piece->colour.value_or(element->core);
}

}
