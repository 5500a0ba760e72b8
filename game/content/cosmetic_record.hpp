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

    FIELDS(id, kind, name, style, color, source)
    bool operator==(const CosmeticRecord&) const = default;
};

}
