#include "paint/scenery/trees.hpp"

#include "paint/scenery/species.hpp"

namespace qf::paint {

Painting tree(Biome biome, PropKind kind, int variant) {
    const Country& land = country(biome);
    switch (kind) {
        case PropKind::dead_tree: return bare_tree(biome, variant);
        case PropKind::lake_willow:
            if (biome == Biome::saltglass_basin) return palm(land, variant);
            if (biome == Biome::palecrown_peaks) return willow(land, variant, Tips::snowy);
            return willow(land, variant,
                          biome == Biome::umbral_depths || biome == Biome::cinderwastes ||
                                  biome == Biome::hollow_star_expanse
                              ? Tips::shining
                              : Tips::plain);
        case PropKind::tree_b:
            if (biome == Biome::umbral_depths) return lantern_tree(land, variant);
            if (biome == Biome::thunderbreak_ridge) return storm_pine(land, variant);
            if (biome == Biome::duduzivor_keep) return cypress(land, variant);
            return fir(land, variant, biome == Biome::palecrown_peaks);
        default:
            if (biome == Biome::eclipse_cliffs) return umbrella(land, variant);
            if (biome == Biome::hollow_star_expanse) return star_tree(land, variant);
            return oak(land, variant);
    }
}

}
