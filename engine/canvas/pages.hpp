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

// Small pages lie side by side on one layer, each with its corner here. None: it has a layer of its own.
std::optional<Vec2i> shared_corner(std::uint16_t atlas, int page);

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

    void start_frame() { ++frame_; }
    void keep(std::uint8_t colour_layer);  // for good: a mesh shows it without asking again

    unsigned texture(PageLayer layer) const { return arrays_[static_cast<std::size_t>(layer)].texture; }

private:
    struct Array {
        unsigned texture = 0;
        int layers = 0, used = 0;
        std::vector<int> given_back;
        CardMemory memory;
    };

    int new_layer(PageLayer layer);
    int shared_layer(PageLayer layer);
    void give_back_longest_unseen();
    Layers load(const Atlas& atlas, std::uint16_t number, int page);

    std::array<Array, 3> arrays_;
    std::vector<std::vector<std::optional<Layers>>> loaded_;  // by atlas and page
    std::array<std::optional<int>, 3> shared_;                // the layers of small pages
    std::uint32_t frame_ = 0;
    std::array<std::uint32_t, 256> seen_{};  // the last frame that showed a page, by its colour layer
};

}
