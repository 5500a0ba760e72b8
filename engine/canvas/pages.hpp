#pragma once

#include "engine/atlas/atlas.hpp"
#include "engine/canvas/card_memory.hpp"
#include "engine/canvas/picture.hpp"

#include <array>
#include <optional>
#include <vector>

namespace qf {

// The painted atlases by number; a Picture's `texture` is that number, and 0 means none.
const Atlas* atlas_at(std::uint16_t number);
std::string_view atlas_name(std::uint16_t number);

// The pages of all atlases on the graphics card: layers of one texture array, with normal and emission layers
// in arrays beside it. So everything painted can be drawn in one call, in any order.
class Pages {
public:
    static constexpr int side = 2048;
    static constexpr std::uint8_t letters = 1;  // the layer that Glyphs fills

    Pages();
    ~Pages();
    Pages(const Pages&) = delete;
    Pages& operator=(const Pages&) = delete;

    // Counted from 1; 0 where the page has no such layer or could not be read. Loads the page when it is
    // first asked for.
    struct Layers {
        std::uint8_t colour = 0, normal = 0, emission = 0;
    };
    Layers layers(const Picture& picture);

    unsigned texture(PageLayer layer) const { return arrays_[static_cast<std::size_t>(layer)].texture; }

private:
    struct Array {
        unsigned texture = 0;
        int layers = 0, used = 0;
        CardMemory memory;
    };

    int new_layer(PageLayer layer);
    Layers load(const Atlas& atlas, std::uint16_t number, int page);

    std::array<Array, 3> arrays_;
    std::vector<std::vector<std::optional<Layers>>> loaded_;  // by atlas and page
};

}
