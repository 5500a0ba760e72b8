#pragma once

#include "game/builds/build_catalog.hpp"

#include <memory>

namespace qf {

// An exercise in which a build learns when each of its abilities pays. They may differ from those in the
// catalogue.
struct ArenaDrill {
    std::string id, build;
    int dodge_max = 0;
    std::vector<BuildKit> kits;  // the most important first; `range`: how far away the foe may be
    FIELDS(id, build, dodge_max, kits)

    // The sovereign casts its real abilities. Traces name both bodies' health and damage, and have the acts
    // in the field `commit`.
    bool is_exact() const { return id == "pyre_drills_v2"; }
    // The build with the abilities of this drill; null if the drill is for another one.
    std::shared_ptr<const BuildDef> drilled(const std::string& build) const;
};

const ArenaDrill* find_drill(std::string_view id);
const ArenaDrill* drill_for(std::string_view build);  // that trainings add; null if there is none

}
