/*
 * Reads the gift table on first use and keeps it for the whole run, so the pointers that
 * dragon_gift finds in it by linear search stay valid.
 */
#include "game/career/dragon_gifts.hpp"

#include "game/content/load.hpp"

namespace qf {

const std::vector<std::pair<std::string, DragonGift>>& dragon_gifts() {
    static const auto gifts =
        load_content<std::vector<std::pair<std::string, DragonGift>>>("dragon_inheritance");
    return gifts;
}

const DragonGift* dragon_gift(std::string_view species) {
    for (const auto& [id, gift] : dragon_gifts())
        if (id == species) return &gift;
    return nullptr;
}

}
