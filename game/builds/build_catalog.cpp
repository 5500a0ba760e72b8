#include "game/builds/build_catalog.hpp"

#include "game/content/load.hpp"

#include <algorithm>

namespace qf {

const BuildDef* BuildCatalog::find(std::string_view id) const {
    auto found = std::ranges::find(builds, id, &BuildDef::id);
    return found == builds.end() ? nullptr : &*found;
}

const BuildCatalog& build_catalog() {
    static const BuildCatalog catalog = load_content<BuildCatalog>("arena/builds");
    return catalog;
}

}
