#pragma once

#include "engine/atlas/atlas.hpp"
#include "engine/canvas/gpu_memory.hpp"
#include "engine/canvas/picture.hpp"
#include "engine/jobs/jobs.hpp"

#include <array>
#include <optional>
#include <vector>

namespace qf {

// The painted atlases by number. `Picture::texture` is such a number; 0 means none.
const Atlas* atlas_at(std::uint16_t number);
std::string_view atlas_name(std::uint16_t number);
std::uint16_t atlas_number(std::string_view name);  // 0 if there is none

enum class PageLayer { color, normal };

struct PageNumber {
    std::uint16_t atlas = 0;
    int page = 0;
    bool operator==(const PageNumber&) const = default;
};

// The pages of all atlases on the graphics card, as layers of one texture array, with normals in a second
// array. This way, all painted pictures can be drawn in one call, in any order.
//
// Small pages share a layer. A page is loaded when it is first drawn, or earlier in the background if it was
// preloaded (read_ahead.hpp). When there is no room left, the page that was invisible for longest is dropped.
class Pages {
public:
    static constexpr int side = 2048;
    static constexpr std::uint8_t letters = 1;  // the layer used by Glyphs

    Pages();
    ~Pages();
    Pages(const Pages&) = delete;
    Pages& operator=(const Pages&) = delete;

    struct Place {
        // Layer numbers by PageLayer, starting at 1; 0: the page has none of that kind.
        std::array<std::uint8_t, 2> layers{};
        Vec2i corner{0, 0};       // of the page on its layers
        bool is_loading = false;  // not visible yet
    };
    Place place(const Picture& picture);

    void start_frame();  // also takes over a page that was read in the background
    // Never drops that page: a mesh uses it without asking again.
    void keep(std::uint8_t colour_layer, Vec2i at_pixel);

    unsigned texture(PageLayer layer) const { return arrays_[static_cast<std::size_t>(layer)].texture; }

private:
    using Cells = std::uint16_t;  // the 4 x 4 cells of a layer, one bit each

    struct Array {
        unsigned texture = 0;
        std::vector<Cells> taken = {};  // by layer
        GpuMemory memory = {};
    };
    struct Page {
        Place place;
        Cells cells = 0;
        std::uint32_t seen = 0;  // the last frame in which it was visible
    };
    struct Reading : Job {
        Reading(std::uint16_t atlas, int page);
        bool work() override;

        std::uint16_t number;
        int page;
        std::string name;  // of its atlas
        Atlas atlas;
        std::optional<AtlasPage> read;
    };

    std::optional<Page>& loaded(std::uint16_t atlas, int page);
    bool is_loading(PageNumber wanted);
    void read_ahead();
    Page take(const Reading& read);

    std::optional<Page> free_room(const Atlas& atlas) const;
    std::optional<Page> find_room(const Atlas& atlas);
    bool grow(const Atlas& atlas, bool past_usual_size);
    void resize(const std::array<std::size_t, 2>& layers);
    std::optional<Page>* find_unused(std::uint32_t frames, const Atlas& in_favour_of);
    void release(std::optional<Page>& page);

    std::array<Array, 2> arrays_;                           // by PageLayer
    std::vector<std::vector<std::optional<Page>>> loaded_;  // by atlas and page
    std::array<Cells, 256> kept_{};                         // by colour layer
    std::vector<PageNumber> loading_;                       // drawn before they were fetched
    Jobs jobs_{1};
    JobHandle<Reading> reading_;
    std::uint32_t frame_ = 0;
    bool has_all_layers_ = false;  // since the first hunt
};

}
