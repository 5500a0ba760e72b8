#include "game/content/creatures.hpp"

#include "game/content/load.hpp"

#include <algorithm>

namespace qf {

const CreatureTable& creature_table() {
    static const CreatureTable table = load_content<CreatureTable>("creatures");
    return table;
}

const CreatureEntry* creature_entry(std::string_view id) {
    auto found = std::ranges::find(creature_table().creatures, id, &CreatureEntry::id);
    return found == creature_table().creatures.end() ? nullptr : &*found;
}

}
