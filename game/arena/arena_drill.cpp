#include "game/arena/arena_drill.hpp"

#include "game/content/load.hpp"

#include <algorithm>

namespace qf {

// The newest first: older ones are only replayed.
static const std::array<ArenaDrill, 2>& drills() {
    static const std::array all{load_content<ArenaDrill>("arena/pyre_drills"),
                                load_content<ArenaDrill>("arena/pyre_drills_v1")};
    return all;
}

static const ArenaDrill* first_with(std::string ArenaDrill::* field, std::string_view value) {
    const auto found = std::ranges::find(drills(), value, field);
    return found == drills().end() ? nullptr : &*found;
}

const ArenaDrill* find_drill(std::string_view id) { return first_with(&ArenaDrill::id, id); }
const ArenaDrill* drill_for(std::string_view build) { return first_with(&ArenaDrill::build, build); }

std::shared_ptr<const BuildDef> ArenaDrill::drilled(const std::string& build) const {
    const BuildDef* usual = build == this->build ? build_catalog().find(build) : nullptr;
    if (!usual) return nullptr;
    auto own = std::make_shared<BuildDef>(*usual);
    own->skills = kits;
    own->real_pyre_kit = is_exact();
    return own;
}

}
