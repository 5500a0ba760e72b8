#pragma once

#include "engine/text/lang.hpp"

#include <string>

namespace qf {

// A worn ornament: wings, an aura, or how strikes look.
struct CosmeticRecord {
    std::string id, kind;  // "wings", "aura" or "attack_effect"
    Bilingual name;
    std::string style;   // an element; for wings "drake", "feather" or "moth"
    std::string color;   // "rrggbb"
    std::string source;  // of a region's trophies: "elite" may also come from elite kills

    static void fields(auto& field, auto& cosmetic) {
        field("id", cosmetic.id);
        field("kind", cosmetic.kind);
        field("name", cosmetic.name);
        field("style", cosmetic.style);
        field("color", cosmetic.color);
        field("source", cosmetic.source);
    }
    bool operator==(const CosmeticRecord&) const = default;
};

}
