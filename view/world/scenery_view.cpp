#include "view/world/scenery_view.hpp"

#include "engine/base/hash.hpp"
#include "engine/text/lang.hpp"
#include "view/kit/depths.hpp"
#include "view/world/architecture.hpp"

#include <algorithm>

namespace qf {

namespace {

float chance_at(Vec2 place, std::uint32_t salt) {
    return static_cast<float>(
        _speck(static_cast<std::int64_t>(place.x), static_cast<std::int64_t>(place.y), salt));
}

float wind_of(Biome biome) {
    auto [x, y] = HuntBiomes::profile(biome).drift;
    return std::clamp(glm::length(Vec2(x, y)) / 9, 0.66f, 1.0f) * (x < 0 ? -1.0f : 1.0f);
}

Rect joined(const Rect& a, const Rect& b) {
    if (a.size.x <= 0) return b;
    Vec2 from = glm::min(a.pos, b.pos);
    return {from, glm::max(a.end(), b.end()) - from};
}

// Most tufts are plain grass.
int tuft_variant(Vec2 foot) {
    float chance = chance_at(foot, 917);
    return chance < 0.4f ? 0 : chance < 0.72f ? 1 : chance < 0.84f ? 2 : chance < 0.93f ? 3 : 4;
}

Mesh grass_mesh(const Canvas& canvas, const Chunk& chunk, const SceneryPictures& pictures) {
    if (chunk.dressing.grass.empty()) return {};
    float wind = wind_of(chunk.biome);
    Vec2 corner(chunk.key * chunk_size);
    return canvas.mesh_of([&](Canvas& into) {
        for (Vec2 foot : chunk.dressing.grass) {
            const Picture& tuft = pictures.grass(chunk.biome, tuft_variant(foot));
            into.sprite(tuft, foot - corner, standing(tuft, {1.8f * wind, chance_at(foot, 917)}));
        }
    });
}

// What lies flat on a chunk or rises from it as walls: under everybody's feet.
Mesh built_mesh(const Canvas& canvas, const Chunk& chunk, const SceneryPictures& pictures, bool gate_open) {
    const Dressing& dressing = chunk.dressing;
    auto is_courtyard = [](const Fixture& fixture) { return fixture.kind == Fixture::Kind::courtyard; };
    auto courtyard = std::find_if(dressing.fixtures.begin(), dressing.fixtures.end(), is_courtyard);
    if (!HuntBiomes::profile(chunk.biome).architecture && !dressing.arena &&
        courtyard == dressing.fixtures.end())
        return {};
    Vec2 corner(chunk.key * chunk_size);
    return canvas.mesh_of([&](Canvas& into) {
        if (courtyard != dressing.fixtures.end())
            into.sprite(pictures.fixture(*courtyard), courtyard->foot - corner);
        if (dressing.arena) draw_arena(into, *dressing.arena - corner, chunk.biome, pictures);
        draw_architecture(into, chunk, gate_open);
    });
}

}

SceneryView::SceneryView(ProtoWorld& world, const LandMap& land)
    : world_(world), program_(land), unloaded_(world.chunk_unloaded.connect([this](Vec2i key) {
          scenes_.erase({key.x, key.y});
      })) {}

void SceneryView::open(const HousePlan* house) {
    open_ = house ? std::optional(*house) : std::nullopt;
    program_.open_room(house ? house->bounds : Rect{});
}

void SceneryView::add(Scene& scene, const Picture& picture, Vec2 foot, Vec2 scale, const Stance& stance,
                      Color tint) const {
    Sprite how = standing(picture, stance, scale);
    how.tint = tint;
    Rect covers{foot - picture.root * scale, picture.size * scale};
    scene.pieces.push_back({picture, foot, how, covers.grown(std::abs(stance.sway) + 1)});
    scene.covers = joined(scene.covers, scene.pieces.back().covers);
}

void SceneryView::add_pieces(Scene& scene, const Chunk& chunk) const {
    constexpr Color young{0xd2e3ec};
    float wind = wind_of(chunk.biome);
    for (const Prop& prop : chunk.dressing.props) {
        const Picture& picture = pictures_.prop(chunk.biome, prop.kind, prop.variant);
        if (is_tree(prop.kind)) {
            float flex = prop.kind == PropKind::dead_tree ? 0.42f : 1.0f;
            add(scene, picture, prop.foot, Vec2(0.87f + 0.21f * prop.age),
                {2.6f * flex * wind, prop.age, true}, young.mixed({}, prop.age));
        } else if (prop.kind == PropKind::lake_reeds || prop.kind == PropKind::bush ||
                   prop.kind == PropKind::glowshroom) {
            float sway = prop.kind == PropKind::glowshroom ? 0.4f : prop.kind == PropKind::bush ? 0.9f : 2.4f;
            float breath = prop.kind == PropKind::glowshroom ? 0.18f : 0.0f;
            add(scene, picture, prop.foot, Vec2(0.76f + 0.32f * prop.age),
                {sway * wind, prop.age, false, breath}, young.mixed({}, prop.age));
        } else {
            add(scene, picture, prop.foot, {1, 1}, {.hides = prop.kind == PropKind::ruin});
        }
    }
    for (Vec2 foot : chunk.dressing.flowers)
        add(scene, pictures_.flowers, foot, {1, 1}, {2.2f * wind, chance_at(foot, 917)});
    for (const FenRuin& ruin : chunk.dressing.ruins)
        add(scene, pictures_.ruin(ruin.form), ruin.foot, ruin.scale,
            {.phase = ruin.phase, .hides = true, .breath = 0.35f});
    for (const Fixture& fixture : chunk.dressing.fixtures)
        if (fixture.kind != Fixture::Kind::courtyard)
            add(scene, pictures_.fixture(fixture), fixture.foot, Vec2(fixture.scale), {.hides = true});
    for (const HousePlan& house : chunk.houses)
        add(scene, pictures_.house(house.front), house.front.place, Vec2(house.front.scale), {.hides = true});
    std::stable_sort(scene.pieces.begin(), scene.pieces.end(),
                     [](const Piece& a, const Piece& b) { return a.foot.y < b.foot.y; });
}

SceneryView::Scene SceneryView::build(const Canvas& canvas, const Chunk& chunk, bool gate_open) const {
    Scene scene;
    scene.gate_open = gate_open;
    add_pieces(scene, chunk);
    scene.grass = grass_mesh(canvas, chunk, pictures_);
    scene.built = built_mesh(canvas, chunk, pictures_, gate_open);
    return scene;
}

const SceneryView::Scene& SceneryView::scene_of(const Canvas& canvas, const Chunk& chunk) {
    bool gate_open = chunk.guarded_entrance && world_.guarded_entrance_is_open(chunk.guarded_entrance->id);
    auto [found, is_new] = scenes_.try_emplace({chunk.key.x, chunk.key.y});
    if (is_new || found->second.gate_open != gate_open) found->second = build(canvas, chunk, gate_open);
    return found->second;
}

void SceneryView::draw_town_sign(Canvas& canvas, Vec2 at) const {
    auto scope = canvas.push();
    canvas.depth(depth::bodies);
    canvas.sort_by(at.y + 34);
    Vec2 foot = at + Vec2(40, 34);
    {
        auto standing_in_light = canvas.push();
        canvas.program(program_);
        canvas.sprite(pictures_.signpost, foot, standing(pictures_.signpost, {}));
    }
    canvas.text(ProtoLang::t("town_north"), foot - Vec2(0, 41),
                {.size = 8, .color = Color(0xe2c392), .outline = 3, .align = Align::center});
}

void SceneryView::draw(Canvas& canvas, const Camera& camera) {
    auto scope = canvas.push();
    canvas.transform(camera.to_canvas());
    Rect seen = camera.seen();
    constexpr float tallest = 170;  // what stands below the view may reach into it
    for (const auto& chunk : world_.chunks()) {
        Rect ground{Vec2(chunk->key * chunk_size), Vec2(chunk_size)};
        if (!ground.grown(tallest).overlaps(seen)) continue;
        const Scene& scene = scene_of(canvas, *chunk);
        if (ground.grown(16).overlaps(seen)) {
            auto within = canvas.push();
            canvas.transform(Transform::move(ground.pos));
            canvas.depth(chunk->biome == Biome::vesper_marches ? depth::bridge : depth::architecture);
            if (scene.built) canvas.mesh(scene.built, program_);
            canvas.depth(depth::grass);
            if (scene.grass) canvas.mesh(scene.grass, program_);
        }
        if (chunk->dressing.town_sign) draw_town_sign(canvas, *chunk->dressing.town_sign);
        if (!scene.covers.overlaps(seen)) continue;
        canvas.depth(depth::bodies);
        canvas.program(program_);
        for (const Piece& piece : scene.pieces) {
            if (!piece.covers.overlaps(seen) || (open_ && piece.foot == open_->front.place)) continue;
            canvas.sort_by(piece.foot.y);
            canvas.sprite(piece.picture, piece.foot, piece.how);
        }
        canvas.program(nullptr);
    }
    if (!open_) return;
    canvas.depth(depth::open_rooms);
    draw_room(canvas, *open_);
}

}
