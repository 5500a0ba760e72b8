#include "view/world/ground_view.hpp"

#include "engine/base/log.hpp"
#include "view/kit/depths.hpp"

namespace qf {

// The shader reads all of these pictures from the page of the one that is drawn.
GroundView::GroundView(LandMap& land, PalecrownRelief& mountains) : land_(land), mountains_(mountains) {
    mountains.give(land);
    for (Program* program : {&ground_, &shore_, &dry_, &lake_, &lava_}) land.bind_to(*program);
    Picture surfaces = picture("ground/surfaces");
    for (const char* name : {"pavers", "masonry", "covers"}) {
        Picture other = picture(std::string("ground/") + name);
        if (other.page != surfaces.page)
            log::error(std::string("ground: the surfaces' page lacks the ") + name);
        ground_.set(std::string(name) + "_at", other.pixels.pos);
    }
    constexpr Vec2i farthest_view{35, 20};  // cells at the smallest zoom
    make_room(farthest_view);
}

void GroundView::make_room(Vec2i cells) {
    if (cells.x <= slots_.x && cells.y <= slots_.y) return;
    slots_ = glm::max(slots_, cells);
    held_.assign(static_cast<std::size_t>(slots_.x * slots_.y), std::nullopt);
    Vec2 size(slots_ * cell_size);
    laid_.emplace(size, 1.0f, true);
    shores_.emplace(size);
    for (Program* program : programs()) {
        program->set("laid", *laid_);
        program->set("shores", *shores_);
        program->set("laid_size", size);
    }
}

Vec2i GroundView::slot_of(Vec2i cell) const {
    return {floor_mod(cell.x, slots_.x), floor_mod(cell.y, slots_.y)};
}

std::optional<GroundView::Cell>& GroundView::held_at(Vec2i cell) {
    Vec2i slot = slot_of(cell);
    return held_[static_cast<std::size_t>(slot.y * slots_.x + slot.x)];
}

void GroundView::forget(const Rect& area) {
    for (std::optional<Cell>& held : held_)
        if (held && area_of(held->cell).overlaps(area)) held.reset();
}

void GroundView::follow_mountains() {
    if (!mountains_.update()) return;
    for (std::optional<Cell>& held : held_)
        if (held && mountains_.has_changed(area_of(held->cell))) held.reset();
}

void GroundView::lay_missing(Canvas& canvas, Vec2i low, Vec2i high) {
    std::vector<Quad> missing;
    std::vector<CraterArt::Piece> pieces;
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            Vec2i cell{x, y};
            std::optional<Cell>& held = held_at(cell);
            if (held && held->cell == cell) continue;
            held = {cell, land_.waters_in(area_of(cell))};
            constexpr Vec2 size(cell_size);
            pieces.push_back({area_of(cell), Vec2(slot_of(cell)) * size});
            Vec2 place = LandMap::wrapped(area_of(cell)).pos;
            missing.push_back(
                {Transform::move(Vec2(slot_of(cell)) * size + size * 0.5f) * Transform::scale(size),
                 {},
                 {place.x, place.y, size.x, size.y}});
        }
    if (missing.empty()) return;
    Picture surfaces = picture("ground/surfaces");
    canvas.paint(
        *laid_,
        [&](Canvas& into) {
            into.quads(ground_, missing, surfaces);
            if (const Program* mountains = mountains_.program()) into.quads(*mountains, missing);
            craters_.paint(into, land_.craters(), pieces);
            craters_.paint(into, land_.rifts(), pieces);
        },
        std::nullopt);
    canvas.paint(*shores_, [&](Canvas& into) { into.quads(shore_, missing); }, std::nullopt);
}

void GroundView::draw(Canvas& canvas, const Camera& camera, std::array<Color, 4> water_waves) {
    Rect seen = camera.seen(), place = LandMap::wrapped(seen);
    auto cell_of = [](Vec2 at) { return Vec2i(glm::floor(at / static_cast<float>(cell_size))); };
    Vec2i low = cell_of(seen.pos), high = cell_of(seen.end());
    make_room(high - low + 1);
    for (const Rect& changed : land_.take_changes()) forget(changed);
    follow_mountains();
    lay_missing(canvas, low, high);

    const Vec2 to_place = place.pos - seen.pos;
    for (Color& wave : water_waves) wave.r += to_place.x, wave.g += to_place.y;
    lake_.set("water_waves", water_waves);
    for (Program* program : programs()) {
        program->set("laid_at", Vec2((slot_of(low) - low) * cell_size) - to_place);
        program->set("footprint", 1 / (camera.zoom * canvas.window_scale()));
    }
    auto scope = canvas.push();
    canvas.depth(depth::ground);
    canvas.transform(camera.to_canvas());
    auto piece = [&](const Rect& area) {
        Vec2 at = area.pos + to_place;
        return Quad{Transform::move(area.center()) * Transform::scale(area.size),
                    {},
                    {at.x, at.y, area.size.x, area.size.y}};
    };
    std::vector<Quad> lakes, lava;
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            const LandMap::Waters& waters = held_at({x, y})->waters;
            if (waters.cold) lakes.push_back(piece(area_of({x, y})));
            if (waters.molten) lava.push_back(piece(area_of({x, y})));
        }
    const Quad whole = piece(seen);
    canvas.quads(dry_, {&whole, 1});
    if (!lakes.empty()) canvas.quads(lake_, lakes);
    if (!lava.empty()) canvas.quads(lava_, lava);
}

}
