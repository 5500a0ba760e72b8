#include "game/content/effect_catalog.hpp"

#include "game/content/load.hpp"

namespace qf {

const EffectCatalog& effect_catalog() {
    static const EffectCatalog catalog = load_content<EffectCatalog>("effects");
    return catalog;
}

}
