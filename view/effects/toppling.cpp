#include "view/effects/toppling.hpp"

#include "game/world/trampling.hpp"

namespace qf {

Toppling::Toppling(Stage& stage, const World& world, SceneryView& scenery)
    : world_(world),
      scenery_(scenery),
      connections_{stage.hear<RuinedHousesEvent>([this](const RuinedHousesEvent& ruined) {
                       for (Vec2 place : ruined.points) play(place, {.masonry = true, .push_x = ruined.push});
                   }),
                   stage.hear<TrampledEvent>([this](const TrampledEvent& trampled) {
                       if (!trampled.animate) return;
                       for (Vec2i tile : trampling::tiles_of(trampled)) prop(tile, trampled.push);
                   }),
                   stage.hear<MeteorCraterEvent>([this](const MeteorCraterEvent& crater) { burn(crater); })} {
}

// Trees, reeds and bushes tip over; a rock bursts.
void Toppling::prop(Vec2i tile, int push) {
    if (const Prop* prop = world_.prop_on(tile))
        play(prop->foot, {.masonry = prop->loose, .push_x = static_cast<float>(push)});
}

// Trees fall away from a star, and burn.
void Toppling::burn(const MeteorCraterEvent& crater) {
    const Vec2i low = tile_of(crater.center - crater.radius), high = tile_of(crater.center + crater.radius);
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            const Prop* prop = world_.prop_on({x, y});
            if (prop && is_tree(prop->kind) && !world_.trampled().contains({x, y}) &&
                glm::distance(prop->foot, crater.center) <= crater.radius)
                play(prop->foot, {.burns = true, .push_x = prop->foot.x - crater.center.x});
        }
}

void Toppling::play(Vec2 foot, Collapse::Source how) {
    const ChunkScene::Piece* piece = scenery_.piece_at(foot);
    if (!piece) return;
    how.art = piece->picture;
    how.at = foot;
    how.tint = piece->how.tint;
    how.scale = piece->how.scale.x;
    collapse_.play(how, seen_);
}

void Toppling::draw(Canvas& canvas, const Rect& seen) {
    seen_ = seen;
    auto scope = canvas.push();
    canvas.program(scenery_.program());
    collapse_.draw(canvas);
}

}
