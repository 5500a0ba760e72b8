#include "game/lairs/hall_hunter.hpp"

#include <algorithm>

namespace qf {

const BuildDef& hall_hunter() {
    return *std::ranges::find(build_catalog().builds, BuildKind::player, &BuildDef::kind);
}

}
