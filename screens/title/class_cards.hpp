#pragma once

#include "engine/records/hex_color.hpp"
#include "engine/text/lang.hpp"

#include <vector>

namespace qf {

// How a class introduces itself to who chooses one. In the order in which they are offered.
struct ClassCard {
    std::string id, name;
    Bilingual kit, desc;  // its two attacks, and how it plays
    HexColor accent;

    static void fields(auto& field, auto& card) {
        field("id", card.id);
        field("name", card.name);
        field("kit", card.kit);
        field("desc", card.desc);
        field("accent", card.accent);
    }
};

const std::vector<ClassCard>& class_cards();

}
