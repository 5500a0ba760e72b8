#include "view/world/scenery_view.hpp"

#include "engine/base/hash.hpp"
#include "engine/text/lang.hpp"
#include "view/kit/depths.hpp"
#include "view/world/architecture.hpp"
#include "view/world/borders.hpp"
#include "view/world/scenery_lamps.hpp"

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

// How far the wind moves the top of what grows, in pixels; 0 for what doesn't grow.
float sway_of(PropKind kind) {
    switch (kind) {
        case PropKind::tree_a:
        case PropKind::tree_b:
        case PropKind::lake_willow: return 2.6f;
        case PropKind::dead_tree: return 1.1f;
        case PropKind::lake_reeds: return 2.4f;
        case PropKind::bush: return 0.9f;
        case PropKind::glowshroom: return 0.4f;
        default: return 0;
    }
}

// Where a ruin is broken, from its foot. Its light comes from there.
Vec2 fracture_of(FenRuin::Form form) {
    constexpr std::array<Vec2, 5> fractures{Vec2(-15, -103), {9, -94}, {-18, -60}, {-15, -57}, {12, -102}};
    return fractures[static_cast<std::size_t>(form)];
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
            const Picture& tuft = pictures.grass(country_at(chunk, foot), tuft_variant(foot));
            into.sprite(tuft, foot - corner, standing(tuft, {1.8f * wind, chance_at(foot, 917)}));
        }
    });
}

// What lies flat on a chunk or rises from it as walls: under everybody's feet.
Mesh built_mesh(const Canvas& canvas, const Chunk& chunk, const SceneryPictures& pictures, bool gate_open,
                std::vector<Lamp>& lamps) {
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
        if (dressing.arena) {
            draw_arena_rings(into, *dressing.arena - corner, chunk.biome);
            draw_arena_marks(into, *dressing.arena - corner, chunk.biome, pictures);
        }
        for (Lamp lamp : draw_architecture(into, chunk, gate_open)) {
            lamp.place += corner;
            lamps.push_back(lamp);
        }
    });
}

}

SceneryView::SceneryView(ProtoWorld& world, const LandMap& land)
    : world_(world), program_(land), underground_(land.is_underground()) {
    auto forget = [this](Vec2i key) { scenes_.erase({key.x, key.y}); };
    changes_ = {world.chunk_unloaded.connect(forget), world.chunk_map_changed.connect(forget)};
}

void SceneryView::show_flower_surfaces(std::span<const Surface> surfaces) {
    wet_or_burnt_.clear();
    for (const Surface& surface : surfaces) {
        Vec2i cell = house_cell(surface.place);
        int phase = static_cast<int>(surface.strength * 4) % 3;
        const auto& phases =
            surface.kind == Surface::Kind::wet ? pictures_.wet_flowers : pictures_.burnt_flowers;
        wet_or_burnt_[{cell.x, cell.y}] = phases[static_cast<std::size_t>(phase)];
    }
}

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
}

void SceneryView::add_prop(Scene& scene, const Prop& prop, const Chunk& chunk) const {
    constexpr Color young{0xd2e3ec};
    Biome country = country_at(chunk, prop.foot);
    PropKind species = tree_of(country, prop.kind, chunk.biome);
    const Picture& picture = pictures_.prop(country, species, prop.variant);
    Stance stance{.sway = sway_of(species) * wind_of(chunk.biome), .phase = prop.age};
    stance.hides = is_tree(prop.kind) || prop.kind == PropKind::ruin;
    stance.breath = prop.kind == PropKind::glowshroom ? 0.18f : 0.0f;
    if (stance.sway == 0) return add(scene, picture, prop.foot, {1, 1}, stance);
    float size = is_tree(prop.kind) ? 0.87f + 0.21f * prop.age : 0.76f + 0.32f * prop.age;
    add(scene, picture, prop.foot, Vec2(size), stance, young.mixed({}, prop.age));
}

void SceneryView::add_pieces(Scene& scene, const Chunk& chunk) const {
    float wind = wind_of(chunk.biome);
    for (const Prop& prop : chunk.dressing.props) add_prop(scene, prop, chunk);
    for (Vec2 foot : chunk.dressing.flowers) {
        add(scene, pictures_.flowers, foot, {1, 1}, {2.2f * wind, chance_at(foot, 917)});
        scene.pieces.back().flowers = true;
    }
    for (const FenRuin& ruin : chunk.dressing.ruins)
        add(scene, pictures_.ruin(ruin.form), ruin.foot, ruin.scale,
            {.phase = ruin.phase, .hides = true, .breath = 0.85f, .source = fracture_of(ruin.form)});
    for (const Fixture& fixture : chunk.dressing.fixtures)
        if (fixture.kind != Fixture::Kind::courtyard)
            add(scene, pictures_.fixture(fixture), fixture.foot, Vec2(fixture.scale), {.hides = true});
    for (const HousePlan& house : chunk.houses)
        add(scene, pictures_.house(house.front), house.front.place, Vec2(house.front.scale), {.hides = true});
    std::stable_sort(scene.pieces.begin(), scene.pieces.end(),
                     [](const Piece& a, const Piece& b) { return a.foot.y < b.foot.y; });
}

SceneryView::Scene SceneryView::build(const Canvas& canvas, const Chunk& chunk) const {
    Scene scene;
    add_pieces(scene, chunk);
    scene.grass = grass_mesh(canvas, chunk, pictures_);
    bool gate_open = chunk.guarded_entrance && world_.guarded_entrance_is_open(chunk.guarded_entrance->id);
    scene.lamps = lamps_of(chunk);
    if (!underground_) scene.built = built_mesh(canvas, chunk, pictures_, gate_open, scene.lamps);
    Vec2 corner(chunk.key * chunk_size);
    scene.shadows = canvas.mesh_of([&](Canvas& into) {
        for (const Piece& piece : scene.pieces)
            if (!piece.flowers) into.sprite(piece.picture, piece.foot - corner, piece.how);
        if (const auto& arena = chunk.dressing.arena)
            draw_arena_marks(into, *arena - corner, chunk.biome, pictures_);
    });
    return scene;
}

const SceneryView::Scene& SceneryView::scene_of(const Canvas& canvas, const Chunk& chunk) {
    auto [found, is_new] = scenes_.try_emplace({chunk.key.x, chunk.key.y});
    if (is_new) found->second = build(canvas, chunk);
    return found->second;
}

const Picture& SceneryView::flowers_at(Vec2 foot) const {
    Vec2i cell = house_cell(foot);
    auto found = wet_or_burnt_.find({cell.x, cell.y});
    return found == wet_or_burnt_.end() ? pictures_.flowers : found->second;
}

void SceneryView::draw_town_sign(Canvas& canvas, Vec2 at) const {
    Vec2 foot = at + Vec2(40, 34);
    canvas.sort_by(foot.y);
    canvas.sprite(pictures_.signpost, foot, standing(pictures_.signpost, {}));
    auto scope = canvas.push();
    canvas.program(nullptr);
    canvas.text(ProtoLang::t("town_north"), foot - Vec2(0, 41),
                {.size = 8, .color = Color(0xe2c392), .outline = 3, .align = Align::center});
}

void SceneryView::draw_flat(Canvas& canvas, const Chunk& chunk, const Scene& scene) const {
    auto scope = canvas.push();
    canvas.transform(Transform::move(Vec2(chunk.key * chunk_size)));
    canvas.depth(depth::grass);
    if (scene.grass) canvas.mesh(scene.grass, program_);
    canvas.depth(chunk.biome == Biome::vesper_marches ? depth::bridge : depth::architecture);
    if (scene.built) canvas.mesh(scene.built, program_);
}

void SceneryView::draw_standing(Canvas& canvas, const Chunk& chunk, const Scene& scene,
                                const Rect& seen) const {
    auto scope = canvas.push();
    canvas.depth(depth::bodies);
    canvas.program(program_);
    for (const Piece& piece : scene.pieces) {
        if (!piece.covers.overlaps(seen) || (open_ && piece.foot == open_->front.place)) continue;
        canvas.sort_by(piece.foot.y);
        canvas.sprite(piece.flowers ? flowers_at(piece.foot) : piece.picture, piece.foot, piece.how);
    }
    if (chunk.dressing.town_sign) draw_town_sign(canvas, *chunk.dressing.town_sign);
}

void SceneryView::look_at(const Canvas& canvas, const Camera& camera) {
    constexpr float tallest = 170;  // what stands beside the view may reach into it
    in_view_.clear();
    lamps_.clear();
    for (const auto& chunk : world_.chunks()) {
        Rect ground{Vec2(chunk->key * chunk_size), Vec2(chunk_size)};
        if (!ground.grown(tallest).overlaps(camera.seen())) continue;
        const Scene& scene = scene_of(canvas, *chunk);
        in_view_.emplace_back(chunk.get(), &scene);
        lamps_.insert(lamps_.end(), scene.lamps.begin(), scene.lamps.end());
    }
    if (open_) lamps_.push_back({open_->lamp, 38, 0.76f, 0.13f, 2.5f, Color(0xffad63)});
}

void SceneryView::draw_shadows(Canvas& canvas, const Program& program) const {
    for (auto [chunk, scene] : in_view_) {
        auto scope = canvas.push();
        canvas.transform(Transform::move(Vec2(chunk->key * chunk_size)));
        canvas.mesh(scene->shadows, &program);
    }
}

void SceneryView::draw(Canvas& canvas, const Camera& camera) const {
    auto scope = canvas.push();
    canvas.transform(camera.to_canvas());
    for (auto [chunk, scene] : in_view_) {
        draw_flat(canvas, *chunk, *scene);
        draw_standing(canvas, *chunk, *scene, camera.seen());
    }
    if (!open_) return;
    canvas.depth(depth::open_rooms);
    canvas.program(program_);
    draw_room(canvas, *open_);
}

}
