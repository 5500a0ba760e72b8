#include "engine/canvas/pages.hpp"

#include "engine/base/clock.hpp"
#include "engine/base/log.hpp"
#include "engine/base/memory.hpp"
#include "engine/base/platform.hpp"
#include "engine/canvas/read_ahead.hpp"

#include <GLES3/gl3.h>
#include <fmt/format.h>

#include <algorithm>
#include <bit>

namespace qf {

namespace {

constexpr int side = Pages::side, cells_in_a_row = 4, cell_side = side / cells_in_a_row, max_layers = 255;
constexpr std::uint16_t whole_layer = 0xffff;
constexpr std::array<PageLayer, 2> kinds{PageLayer::color, PageLayer::normal};

// The possible numbers of layers, by kind: a few for the title and the Haven, then enough for a hunt. A layer
// takes 16 MB, and arrays are copied when they grow, so they grow in few steps.
constexpr std::array<std::array<std::size_t, 4>, 2> sizes{{{2, 3, 4, 10}, {1, 2, 3, 7}}};
constexpr std::uint32_t a_moment = 1, a_while = 20, a_long_while = 120;  // frames

// --- arrays on the card ---

unsigned new_array(std::size_t layers) {
    unsigned texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, side, side, static_cast<int>(layers));
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
}

GpuMemory memory_of(std::size_t layers) {
    constexpr std::size_t pixel_bytes = 4;
    return GpuMemory(layers * side * side * pixel_bytes);
}

// The size of a texture array is fixed, so the content is copied into a larger one.
void copy_layers(unsigned from, unsigned to, std::size_t layers) {
    int bound = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &bound);
    unsigned reader = 0;
    glGenFramebuffers(1, &reader);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
    glBindTexture(GL_TEXTURE_2D_ARRAY, to);
    for (int layer = 0; layer < static_cast<int>(layers); ++layer) {
        glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, from, 0, layer);
        glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, layer, 0, 0, side, side);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<unsigned>(bound));
    glDeleteFramebuffers(1, &reader);
}

// --- pages ---

bool has(const Atlas& atlas, std::size_t kind) { return kinds[kind] == PageLayer::color || atlas.normals; }

int cells_across(const Atlas& atlas) {
    return atlas.page_size <= cell_side ? 1 : atlas.page_size <= side / 2 ? 2 : cells_in_a_row;
}

std::uint16_t cells_at(Vec2i first, int across) {
    const int row = ((1 << across) - 1) << first.x;
    int all = 0;
    for (int y = first.y; y < first.y + across; ++y) all |= row << (y * cells_in_a_row);
    return static_cast<std::uint16_t>(all);
}

bool is_fetched(PageNumber wanted) {
    return is_page_fetched(art_folder(), atlas_name(wanted.atlas), wanted.page);
}

std::vector<PageNumber>& preload_queue() {
    static std::vector<PageNumber> all;
    return all;
}

bool is_queued(PageNumber page) { return std::ranges::find(preload_queue(), page) != preload_queue().end(); }

bool all_layers_wanted = false, are_awaited = false;

}

void reserve_all_layers() { all_layers_wanted = true; }

void preload(const Picture& picture) {
    const PageNumber page{picture.texture, picture.page};
    if (!is_queued(page)) preload_queue().push_back(page);
}

void preload_all(std::string_view name) {
    const std::uint16_t number = atlas_number(name);
    const Atlas* atlas = atlas_at(number);
    for (int page = 0; atlas && page < atlas->pages; ++page) preload_queue().push_back({number, page});
}

bool is_preload_finished() {
    const bool nothing_draws = are_awaited;  // start_frame() would have reset it
    are_awaited = !preload_queue().empty();
    return !are_awaited || nothing_draws;
}

std::size_t pending_pages() { return preload_queue().size(); }

Pages::Pages() {
    return_freed_memory();  // for the pixels of each page once they are on the card
    arrays_[static_cast<std::size_t>(PageLayer::color)] = {new_array(1), {whole_layer}, memory_of(1)};
}

Pages::~Pages() {
    for (const Array& array : arrays_) glDeleteTextures(1, &array.texture);
}

Pages::Place Pages::place(const Picture& picture) {
    const Atlas* atlas = atlas_at(picture.texture);
    if (!atlas || picture.page >= atlas->pages) return {};
    std::optional<Page>& page = loaded(picture.texture, picture.page);
    if (!page && is_loading({picture.texture, picture.page})) return {.is_loading = true};
    if (!page) {
        Reading reading(picture.texture, picture.page);
        while (!reading.work()) {
        }
        page = take(reading);
    }
    page->seen = frame_;
    return page->place;
}

// Pages that had to be fetched are also read in the background: several at once would delay the frame.
bool Pages::is_loading(PageNumber wanted) {
    if (std::ranges::find(loading_, wanted) != loading_.end()) return true;
    if (is_fetched(wanted)) return false;
    loading_.push_back(wanted);
    preload_queue().push_back(wanted);
    return true;
}

void Pages::keep(std::uint8_t colour_layer, Vec2i at_pixel) {
    kept_[colour_layer] |= cells_at(at_pixel / cell_side, 1);
}

std::optional<Pages::Page>& Pages::loaded(std::uint16_t atlas, int page) {
    if (loaded_.size() <= atlas) loaded_.resize(atlas + 1u);
    auto& pages = loaded_[atlas];
    if (pages.empty()) pages.resize(static_cast<std::size_t>(atlas_at(atlas)->pages));
    return pages[static_cast<std::size_t>(page)];
}

// --- reading ---

Pages::Reading::Reading(std::uint16_t atlas, int page)
    : number(atlas), page(page), name(atlas_name(atlas)), atlas(*atlas_at(atlas)) {}

bool Pages::Reading::work() {
    read = read_page(art_folder(), name, atlas, page);
    return true;
}

void Pages::start_frame() {
    constexpr double slice_ms = 2;       // per frame, without worker threads
    constexpr double awaited_s = 0.015;  // per frame while the program only waits for pages
    ++frame_;
    if (std::exchange(all_layers_wanted, false)) {
        has_all_layers_ = true;
        resize({sizes[0].back(), sizes[1].back()});
    }
    jobs_.work_for(slice_ms);
    const double end = clock::seconds() + (std::exchange(are_awaited, false) ? awaited_s : 0);
    while (true) {
        if (reading_.done()) {
            const Reading& read = reading_.result();
            if (std::optional<Page>& page = loaded(read.number, read.page); !page) page = take(read);
            reading_ = {};
        }
        read_ahead();
        if (!reading_ || clock::seconds() >= end) break;
        reading_.wait();
    }
    std::erase_if(loading_, [](PageNumber page) { return !is_queued(page); });
}

// Reads one page at a time, and only if no visible page has to make room for it. Pages stay in the queue
// until they are loaded. Those that are loaded already are kept a little longer.
void Pages::read_ahead() {
    for (const PageNumber& next : std::exchange(preload_queue(), {})) {
        const Atlas* atlas = atlas_at(next.atlas);
        if (!atlas || next.page >= atlas->pages) continue;
        if (std::optional<Page>& page = loaded(next.atlas, next.page))
            page->seen = std::max(page->seen, frame_ - std::min(frame_, a_while));
        else if (reading_ || !is_fetched(next))
            preload_queue().push_back(next);
        else if (free_room(*atlas) || find_unused(a_long_while, *atlas) || grow(*atlas, false)) {
            reading_ = jobs_.start(Reading(next.atlas, next.page));
            preload_queue().push_back(next);
        }
    }
}

Pages::Page Pages::take(const Reading& read) {
    const bool fits = read.read && read.atlas.page_size <= side;
    std::optional<Page> page = fits ? find_room(read.atlas) : std::nullopt;
    if (!page) {
        log::error(fmt::format("{}: page {} is damaged or does not fit",
                               (art_folder() / read.name).string() + ".pages", read.page));
        return {};
    }
    page->seen = frame_;
    const Place& place = page->place;
    const int size = read.atlas.page_size;
    const std::array pixels{read.read->colors.data(), read.read->normals.data()};
    for (std::size_t kind = 0; kind < kinds.size(); ++kind) {
        if (place.layers[kind] == 0) continue;
        arrays_[kind].taken[place.layers[kind] - 1u] |= page->cells;
        glBindTexture(GL_TEXTURE_2D_ARRAY, arrays_[kind].texture);
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, place.corner.x, place.corner.y, place.layers[kind] - 1, size,
                        size, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixels[kind]);
    }
    return *page;
}

// --- room ---

// Returns a free place for a page, preferably on the fullest layers. Its colours and normals have the same
// place on their layers.
std::optional<Pages::Page> Pages::free_room(const Atlas& atlas) const {
    const int across = cells_across(atlas);
    std::optional<Page> best;
    int fullest = -1;
    for (int i = 0; i < cells_in_a_row * cells_in_a_row; ++i) {
        const Vec2i first(i % cells_in_a_row, i / cells_in_a_row);
        if (first.x % across != 0 || first.y % across != 0) continue;
        Page page{.place = {.corner = first * cell_side}, .cells = cells_at(first, across)};
        int full = 0;
        bool fits = true;
        for (std::size_t kind = 0; kind < kinds.size() && fits; ++kind) {
            if (!has(atlas, kind)) continue;
            int taken_there = -1;
            const std::vector<Cells>& layers = arrays_[kind].taken;
            for (std::size_t layer = 0; layer < layers.size(); ++layer) {
                const int taken = std::popcount(layers[layer]);
                if ((layers[layer] & page.cells) != 0 || taken <= taken_there) continue;
                taken_there = taken;
                page.place.layers[kind] = static_cast<std::uint8_t>(layer + 1);
            }
            fits = taken_there >= 0;
            full += taken_there;
        }
        if (fits && full > fullest) best = page, fullest = full;
    }
    return best;
}

// Makes room by dropping pages that weren't visible for a long time. Before the first hunt, a moment is
// enough, so that the title screen uses little memory. The arrays grow beyond the usual size only if all
// pages are still visible.
std::optional<Pages::Page> Pages::find_room(const Atlas& atlas) {
    while (true) {
        if (std::optional<Page> page = free_room(atlas)) return page;
        std::optional<Page>* unseen = find_unused(has_all_layers_ ? a_long_while : a_moment, atlas);
        if (!unseen && grow(atlas, false)) continue;
        if (!unseen) unseen = find_unused(a_while, atlas);
        if (unseen)
            release(*unseen);
        else if (!grow(atlas, true))
            return std::nullopt;
    }
}

bool Pages::grow(const Atlas& atlas, bool past_usual_size) {
    constexpr std::size_t several = 2;
    std::array<std::size_t, 2> wanted{};
    for (std::size_t kind = 0; kind < kinds.size(); ++kind) {
        const std::vector<Cells>& layers = arrays_[kind].taken;
        wanted[kind] = layers.size();
        if (!has(atlas, kind) || std::ranges::find(layers, 0) != layers.end()) continue;
        const auto next = std::ranges::upper_bound(sizes[kind], layers.size());
        if (next == sizes[kind].end() && !past_usual_size) return false;
        wanted[kind] = next == sizes[kind].end() ? layers.size() + several : *next;
        if (wanted[kind] > max_layers) return false;
    }
    resize(wanted);
    return true;
}

void Pages::resize(const std::array<std::size_t, 2>& layers) {
    for (std::size_t kind = 0; kind < kinds.size(); ++kind) {
        Array& array = arrays_[kind];
        if (layers[kind] <= array.taken.size()) continue;
        const unsigned longer = new_array(layers[kind]);
        copy_layers(array.texture, longer, array.taken.size());
        glDeleteTextures(1, &array.texture);
        array.texture = longer;
        array.taken.resize(layers[kind]);
        array.memory = memory_of(layers[kind]);
    }
}

// Returns the page that was invisible for longest, among those that would make room for a page of that atlas.
// Returns null if none was invisible for that many frames.
std::optional<Pages::Page>* Pages::find_unused(std::uint32_t frames, const Atlas& in_favour_of) {
    auto makes_room = [&](const Page& page) {
        if (page.cells == 0 || (kept_[page.place.layers[0]] & page.cells) != 0) return false;
        for (std::size_t kind = 0; kind < kinds.size(); ++kind)
            if (has(in_favour_of, kind) && page.place.layers[kind] == 0) return false;
        return page.seen + std::uint64_t{frames} <= frame_;
    };
    std::optional<Page>* longest = nullptr;
    for (auto& pages : loaded_)
        for (std::optional<Page>& page : pages)
            if (page && makes_room(*page) && (!longest || page->seen < (*longest)->seen)) longest = &page;
    return longest;
}

void Pages::release(std::optional<Page>& page) {
    for (std::size_t kind = 0; kind < kinds.size(); ++kind)
        if (const std::uint8_t layer = page->place.layers[kind])
            arrays_[kind].taken[layer - 1u] &= static_cast<Cells>(~page->cells);
    page.reset();
}

}
