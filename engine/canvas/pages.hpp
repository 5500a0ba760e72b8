#pragma once

#include "engine/atlas/atlas.hpp"
#include "engine/canvas/gpu_memory.hpp"
#include "engine/canvas/picture.hpp"
#include "engine/jobs/jobs.hpp"

#include <array>
#include <optional>
#include <vector>

namespace qf {

// The painted atlases by number; a Picture's `texture` is that number, and 0 means none.
const Atlas* atlas_at(std::uint16_t number);
std::string_view atlas_name(std::uint16_t number);
std::uint16_t atlas_number(std::string_view name);  // 0: there is none

// The pages of all atlases on the graphics card: layers of one texture array, with normals in an array beside
// it. So everything painted can be drawn in one call, in any order.
//
// Small pages lie side by side on a layer. A page is read when it is first drawn, or before, beside the
// frames, where somebody expects it (read_ahead.hpp). When room runs out, the one that nobody has seen for
// longest gives way.
enum class PageLayer { color, normal };

struct PageNumber {
    std::uint16_t atlas = 0;
    int page = 0;
    bool operator==(const PageNumber&) const = default;
};

class Pages {
public:
    static constexpr int side = 2048;
    static constexpr std::uint8_t letters = 1;  // the layer that Glyphs fills

    Pages();
    ~Pages();
    Pages(const Pages&) = delete;
    Pages& operator=(const Pages&) = delete;

    struct Place {
        // By PageLayer, counted from 1; 0: the page has none of that kind.
        std::array<std::uint8_t, 2> layers{};
        Vec2i corner{0, 0};       // of the page on each of them
        bool is_loading = false;  // so nothing of it is seen yet
    };
    Place place(const Picture& picture);

    void start_frame();                                    // takes in a page that was read ahead
    void keep(std::uint8_t colour_layer, Vec2i at_pixel);  // for good: a mesh shows it without asking again

    unsigned texture(PageLayer layer) const { return arrays_[static_cast<std::size_t>(layer)].texture; }

private:
    using Cells = std::uint16_t;  // of a layer, 4 x 4, a bit for each

    struct Array {
        unsigned texture = 0;
        std::vector<Cells> taken = {};  // by layer
        GpuMemory memory = {};
    };
    struct Page {
        Place place;
        Cells cells = 0;
        std::uint32_t seen = 0;  // the last frame that showed it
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
    std::vector<PageNumber> loading_;                       // what was drawn before it was fetched
    Jobs jobs_{1};
    JobHandle<Reading> reading_;
    std::uint32_t frame_ = 0;
    bool has_all_layers_ = false;  // a hunt has made room
};

}
