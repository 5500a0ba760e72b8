#include "screens/title/class_cards.hpp"

#include "game/content/load.hpp"

namespace qf {

const std::vector<ClassCard>& class_cards() {
    static const auto cards = load_content<std::vector<ClassCard>>("class_cards");
    return cards;
}

}
