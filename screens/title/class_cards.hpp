#pragma once

#include "engine/records/hex_color.hpp"
#include "engine/text/lang.hpp"

#include <vector>

namespace qf {

// What players read about a class when they choose one, in the order in which classes are offered.
struct ClassCard {
    std::string id, name;
    Bilingual kit, desc;  // its two attacks, and how it plays
    HexColor accent;

    FIELDS(id, name, kit, desc, accent)
};

const std::vector<ClassCard>& class_cards();
const ClassCard* class_card(std::string_view class_id);  // null if there is no such class

}
