#include "screens/title/class_cards.hpp"

#include "game/content/load.hpp"

#include <algorithm>

namespace qf {

const std::vector<ClassCard>& class_cards() {
    static const auto cards = load_content<std::vector<ClassCard>>("class_cards");
    return cards;
}

const ClassCard* class_card(std::string_view class_id) {
    const auto card = std::ranges::find(class_cards(), class_id, &ClassCard::id);
    return card == class_cards().end() ? nullptr : &*card;
}

}
