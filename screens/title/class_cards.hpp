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

    FIELDS(id, name, kit, desc, accent)
};

const std::vector<ClassCard>& class_cards();
const ClassCard* class_card(std::string_view class_id);  // null: there is no such class

}
