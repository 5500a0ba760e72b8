/*
 * Draws the land, its plants and the shadows and light of whoever stands on it, by projecting
 * corners through the camera and handing flat triangles to the canvas. Plants and their glows are
 * laid out once, at construction. Each frame, `draw` stores the hunter's place and the nearby
 * glows before anything else, since `corner` and `light_at` read them; `draw_standing` relies on
 * them too. Ground comes first, without the opening around the hunter; rocks and plants follow
 * with it, and are placed by their distance from the camera, as figures are.
 */
#include "screens/study/study_picture.hpp"

#include "engine/base/hash.hpp"
#include "engine/base/log.hpp"
#include "game/content/ground_art.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/soft_pictures.hpp"
#include "view/world/ground_cells.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace qf {

namespace {

constexpr Vec3 up{0, 1, 0};
constexpr int reach = 20;  // tiles around the hunter that are drawn
// Picture pixels per tile: dividing a picture's size by this gives its size in the world.
constexpr float pixels = tile_size;

Color grey(float light) { return {light, light, light}; }
void shine(Vertex& corner, float light) { corner.color = corner.color * grey(light); }

// Open ground without a surface of its own is drawn as road.
Tile surface_of(Tile tile) { return blocks_air(tile) ? Tile::rock : std::min(tile, Tile::road); }

// The cells of a surface repeat every eight tiles in both directions. Water has four variants, in patches.
Picture surface(Tile tile, Vec2i at) {
    const Tile kind = surface_of(tile);
    const bool water = kind == Tile::water;
    // Each kind has four columns in the sheet. Water uses all four in one row; other kinds use the
    // first, with 64 rows. Tile (-1, 2) takes row 7 + 8 * 2 = 23.
    const int column = 4 * static_cast<int>(kind) + (water ? pick_variant(at) : 0);
    const int row = water ? 0 : floor_mod(at.x, 8) + 8 * floor_mod(at.y, 8);
    return picture("ground/surfaces").part({pixels * Vec2(column, row), Vec2(pixels)});
}

// Moonlight on slow waves.
float glint(Vec2 corner, float time_s) {
    // Ranges from 0.9 to 2.3. It depends on the corner's place in the world, so adjoining water
    // tiles agree along their shared edge.
    return 1.6f +
           0.7f * std::sin(0.9f * corner.x + 1.3f * time_s) * std::sin(1.1f * corner.y - 0.8f * time_s);
}

// Follows from the tile alone, so `draw_rock` can ask for a neighbour's height without having it
// stored.
float height_of_rock(Vec2i tile) { return 0.7f + 0.9f * static_cast<float>(chance_at(tile.x, tile.y, 313)); }

}

StudyPicture::StudyPicture(const StudyLand& land, Vec2 spawn) : land_(land) { plant(spawn); }

// Every choice hangs on the tile's coordinates, so the same land and start give the same plants.
void StudyPicture::plant(Vec2 spawn) {
    constexpr int farthest = 52;
    constexpr float clear = 1;  // around the hunter
    constexpr std::size_t most_glows = 12;
    const Picture trees[] = {picture("scenery/gloamfen/tree_a/0"), picture("scenery/gloamfen/tree_b/0")};
    const Picture mushroom = picture("scenery/gloamfen/glowshroom/0");
    const Vec2i middle(glm::floor(spawn));
    for (int y = middle.y - farthest; y <= middle.y + farthest; ++y)
        for (int x = middle.x - farthest; x <= middle.x + farthest; ++x) {
            const Tile tile = land_.tile_grid({x, y});
            const Vec2 foot = Vec2(x, y) + 0.5f;
            const float far = glm::distance(foot, spawn);
            // Measured from tile centres. For a start at (0.5, 0.5) this clears just its own tile,
            // as the next centres are exactly 1 away.
            if (far < clear || far > farthest || tile == Tile::water || blocks_air(tile)) continue;
            const double chance = chance_at(x, y, 4177);
            // Trees take the lowest 6 % of forest tiles; mushrooms take the top 1.5 % of all tiles
            // left here, forest included. The ranges don't overlap, so a tile gets one plant at
            // most. A second number picks the tree, as the first is always low at this point.
            if (tile == Tile::forest && chance < 0.06)
                plants_.push_back({on_ground(foot), trees[chance_at(x, y, 5501) < 0.5 ? 0 : 1], 1});
            else if (chance > 0.985) {
                plants_.push_back({on_ground(foot), mushroom, 1.25f});
                glows_.push_back({on_ground(foot) + 0.8f * up, 0.9f * Vec3(0.45f, 0.95f, 1), 4.5f});
            }
        }
    log::note(fmt::format("hunt3d props: {} ({} shrooms)", plants_.size(), glows_.size()));
    // Sorted so that the cut below keeps the glows nearest to the start. Mushrooms farther out
    // still stand, but light nothing around them.
    std::ranges::sort(glows_, {}, [&](const Glow& glow) { return glm::distance(glow.at, on_ground(spawn)); });
    glows_.resize(std::min(glows_.size(), most_glows));
}

// --- light ---

// The light of the moon, of dusk and of everything near that glows. Mist dims what is far away.
Color StudyPicture::light_at(Vec3 point, Vec3 normal, const StudyCamera& camera) const {
    constexpr Vec3 moon{-0.29f, 0.79f, 0.54f}, moonlight{0.25f, 0.28f, 0.38f}, dusk{0.23f, 0.26f, 0.41f};
    constexpr float mist = 0.022f, exposure = 1.7f;
    // `moon` has a length of about 1, and `normal` must have it too, so that their product is the
    // cosine of the angle.
    Vec3 light = dusk + moonlight * std::max(glm::dot(normal, moon), 0.0f);
    for (const Glow& glow : near_glows_) {
        const Vec3 way = glow.at - point;
        const float distance = glm::length(way);
        if (distance >= glow.range) continue;
        // Squared below, so the glow reaches zero at its range without a visible edge; halfway
        // there, a quarter is left.
        const float left = 1 - distance / glow.range;
        // The lower limit avoids a division by zero at the glow itself. Faces turned away still
        // get the 0.35 below.
        const float facing = std::max(glm::dot(normal, way / std::max(distance, 0.01f)), 0.0f);
        light += glow.color * left * left * (0.35f + 0.65f * facing);
    }
    // The limit at zero keeps points behind the camera from being brightened by the mist.
    light *= exposure * std::exp(-mist * std::max(camera.depth(point), 0.0f));
    return {light.x, light.y, light.z};
}

// The vertex also tells the shader how far it is in front of the hunter, and where it is on the canvas.
Vertex StudyPicture::corner(const StudyCamera& camera, Vec3 point, Vec3 normal) const {
    // Only the level part of the view direction counts, so a tall rock's top is no farther in
    // front than its foot.
    const Vec3 before = glm::normalize(Vec3(camera.back().x, 0, camera.back().z));
    const Vec2 seen = camera(point);
    return {seen, light_at(point, normal, camera), {}, {glm::dot(point - hunter_, before), seen.x, seen.y}};
}

// The corners are in clockwise order, starting with the upper left one.
void StudyPicture::face(Canvas& canvas, const StudyCamera& camera, const std::array<Vec3, 4>& corners,
                        Vec3 normal, const Picture& picture, Shine light) const {
    // Two triangles that share the edge from the upper left to the lower right.
    constexpr std::array<std::uint16_t, 6> order{0, 1, 2, 0, 2, 3};
    const std::array<Vec2, 4> uv{{{0, 0}, {picture.size.x, 0}, picture.size, {0, picture.size.y}}};
    std::array<Vertex, 4> vertices;
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        vertices[i] = corner(camera, corners[i], normal);
        // The first two corners are the upper ones, so the face shades from `above` to `below`
        // down its height.
        shine(vertices[i], i < 2 ? light.above : light.below);
        vertices[i].uv = uv[i];
    }
    canvas.triangles(vertices, order, picture);
}

// --- the land ---

// An upright ellipse around the hunter, in which nothing hides them.
void StudyPicture::open_before(const StudyCamera& camera, Vec3 hunter) {
    constexpr float height = 0.97f, half_width = 0.99f, half_height = 1.12f;
    const Vec3 center = hunter + height * up;
    // The ellipse's edges are projected one by one, so the opening keeps to the hunter's size in
    // either projection. The values are in canvas pixels.
    const Vec2 middle = camera(center), aside = camera(center + half_width * camera.right());
    const Vec2 above = camera(center + half_height * up), below = camera(center - half_height * up);
    opening_.set("aperture_center", Vec2(middle.x, (above.y + below.y) / 2));
    opening_.set("aperture_radii", Vec2(std::abs(aside.x - middle.x), std::abs(below.y - above.y) / 2));
}

void StudyPicture::draw(Canvas& canvas, const StudyCamera& camera, Vec3 hunter, double time_s) {
    constexpr Color night(0x070b12);
    hunter_ = hunter;
    // The first light is the hunter's own lantern, and moves with them.
    near_glows_ = {{hunter + 1.6f * up, 1.7f * Vec3(1, 0.75f, 0.45f), 8}};
    std::ranges::copy_if(glows_, std::back_inserter(near_glows_), [&](const Glow& glow) {
        // Keeps the glows that can still reach a drawn tile: a mushroom with range 4.5 counts up
        // to 24.5 tiles away.
        return glm::distance(glow.at, hunter) < static_cast<float>(reach) + glow.range;
    });
    open_before(camera, hunter);

    auto scope = canvas.push();
    canvas.depth(depth::ground);
    canvas.rect({{0, 0}, camera.canvas()}, night);
    // The wrap keeps the number small, as a float would lose the fine steps of a long running
    // time.
    draw_ground(canvas, camera, static_cast<float>(std::fmod(time_s, 3600.0)));
    // Set only now, so that the opening cuts into rocks and plants but not into the ground.
    canvas.program(&opening_);
    const Vec2i middle(std::floor(hunter.x), std::floor(hunter.z));
    for (int y = middle.y - reach; y <= middle.y + reach; ++y)
        for (int x = middle.x - reach; x <= middle.x + reach; ++x)
            if (blocks_air(land_.tile_grid({x, y}))) draw_rock(canvas, camera, {x, y});
    for (const Plant& plant : plants_) draw_plant(canvas, camera, plant);
}

// Neighbours share their corners, so each is projected and lit once.
void StudyPicture::draw_ground(Canvas& canvas, const StudyCamera& camera, float time_s) const {
    // One more corner than tiles: 41 tiles in a row need 42.
    constexpr int side = 2 * reach + 2;
    constexpr std::array<std::uint16_t, 6> order{0, 1, 2, 0, 2, 3};
    constexpr float one_tile = 80;  // the largest size of a tile on the canvas
    const Vec2i first = Vec2i(std::floor(hunter_.x), std::floor(hunter_.z)) - reach;
    // The margin keeps tiles that reach into the canvas though a corner lies outside it.
    const Rect in_sight = Rect{{0, 0}, camera.canvas()}.grown(one_tile);
    std::array<std::optional<Vertex>, static_cast<std::size_t>(side * side)> corners;
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const Vec3 point = on_ground(Vec2(first + Vec2i(x, y)));
            // Points close to or behind the camera have no useful projection; they stay empty.
            if (camera.depth(point) > 1 && in_sight.contains(camera(point)))
                corners[static_cast<std::size_t>(y * side + x)] = corner(camera, point, up);
        }
    for (int y = 0; y + 1 < side; ++y)
        for (int x = 0; x + 1 < side; ++x) {
            const auto at = static_cast<std::size_t>(y * side + x);
            const std::array around{corners[at], corners[at + 1], corners[at + side + 1], corners[at + side]};
            // A tile with any corner missing is left out as a whole.
            if (!std::ranges::all_of(around, [](const auto& seen) { return seen.has_value(); })) continue;
            // These are copies, so the glint below doesn't spread to the neighbours that share the
            // corners.
            std::array<Vertex, 4> vertices{*around[0], *around[1], *around[2], *around[3]};
            // Clockwise from the upper left: 1 and 2 are the right corners, 2 and 3 the lower
            // ones. The rest stay at zero.
            vertices[1].uv.x = vertices[2].uv.x = vertices[2].uv.y = vertices[3].uv.y = pixels;
            const Vec2i tile = first + Vec2i(x, y);
            const Tile kind = land_.tile_grid(tile);
            if (kind == Tile::water)
                for (int i = 0; i < 4; ++i)
                    shine(vertices[static_cast<std::size_t>(i)],
                          glint(Vec2(tile) + Vec2(i == 1 || i == 2, i > 1), time_s));
            canvas.triangles(vertices, order, surface(kind, tile));
        }
}

// Draws only the sides that the camera sees and no higher neighbour hides.
void StudyPicture::draw_rock(Canvas& canvas, const StudyCamera& camera, Vec2i tile) const {
    constexpr float highest = 120;  // in pixels on the canvas
    const float high = height_of_rock(tile);
    const Vec3 foot = on_ground(Vec2(tile)), middle = foot + Vec3(0.5f, 0, 0.5f);
    // Tested by the middle of the foot alone, so the margin has to make up for the rock's width
    // and height.
    if (camera.depth(middle) < 1 || !Rect{{0, 0}, camera.canvas()}.grown(highest).contains(camera(middle)))
        return;
    const Vec3 a = foot + high * up, b = a + Vec3(1, 0, 0), c = a + Vec3(1, 0, 1), d = a + Vec3(0, 0, 1);
    const Picture stone = surface(Tile::rock, tile);
    // Plants and figures use the same measure, so a hunter is placed rightly between the rocks
    // before and behind them.
    canvas.depth(depth::bodies, -camera.depth(middle));
    const auto side = [&](Vec3 left, Vec3 right, Vec2i way) {
        const Vec3 normal = on_ground(Vec2(way));
        const Vec2i next = tile + way;
        // A side whose normal points away from the camera can't be seen.
        if (glm::dot(camera.towards(left), normal) <= 0) return;
        // A neighbour of the same height or higher covers this side completely; a lower one leaves
        // a strip of it visible.
        if (blocks_air(land_.tile_grid(next)) && height_of_rock(next) >= high) return;
        face(canvas, camera, {left, right, right - high * up, left - high * up}, normal, stone, {0.8f, 0.4f});
    };
    // The far side, towards -z, has no call, as both cameras look from +z. `left` and `right` are
    // as seen from outside, which keeps the corners clockwise.
    side(c, b, {1, 0});
    side(a, d, {-1, 0});
    side(d, c, {0, 1});
    face(canvas, camera, {a, b, c, d}, up, stone, {1.15f, 1.15f});
}

void StudyPicture::draw_plant(Canvas& canvas, const StudyCamera& camera, const Plant& plant) const {
    if (camera.depth(plant.foot) < 1) return;
    // The picture stands upright in the world, but its width runs along the camera's right, so it
    // faces the camera in both projections.
    const Vec3 tall = plant.picture.size.y / pixels * up,
               half = plant.picture.size.x / (2 * pixels) * camera.right();
    const Vec2 low = camera(plant.foot - half), high = camera(plant.foot + half + tall);
    const Vec2 canvas_size = camera.canvas();
    // `low` is the lower left corner and `high` the upper right one. With y pointing down, `low.y`
    // below 0 means that the whole plant is above the canvas.
    if (high.x < 0 || low.x > canvas_size.x || low.y < 0 || high.y > canvas_size.y) return;
    canvas.depth(depth::bodies, -camera.depth(plant.foot));
    face(canvas, camera,
         {plant.foot - half + tall, plant.foot + half + tall, plant.foot + half, plant.foot - half}, up,
         plant.picture, {plant.shine, plant.shine});
    // The shadow lies on the ground and mustn't be cut by the opening. The program is put back for
    // the plants that follow.
    canvas.program(nullptr);
    draw_shadow(canvas, camera, plant.foot, plant.picture.size.x / (3 * pixels));
    canvas.program(&opening_);
}

void StudyPicture::draw_shadow(Canvas& canvas, const StudyCamera& camera, Vec3 foot, float radius) const {
    constexpr Color dark(0.01f, 0.02f, 0.05f, 0.95f);
    // A circle on the ground, flattened by the camera's slant. In isometric, a radius of 0.95
    // gives about 37 by 21 pixels.
    const Vec2 reach = radius * camera.unit(foot) * Vec2(1, camera.back().y);
    auto scope = canvas.push();
    canvas.depth(depth::body_shadows);
    canvas.soft(true);
    canvas.draw(sprites::glow_picture(), {camera(foot) - reach, 2.0f * reach}, dark);
}

void StudyPicture::draw_standing(Canvas& canvas, const StudyCamera& camera, Vec3 feet,
                                 const std::function<void(Canvas&)>& draw) const {
    constexpr float brightest = 1.12f;  // keeps the hunter's own lantern from turning them white
    // One sample, half a tile above the feet, lights the whole figure.
    const Color light = light_at(feet + 0.5f * up, up, camera);
    const float most = std::max({light.r, light.g, light.b});
    draw_shadow(canvas, camera, feet, 0.95f);
    // Canvas pixels per pixel of the figure, so it shrinks with distance as the land does.
    const float pixel = camera.unit(feet) / pixels;
    auto scope = canvas.push();
    canvas.depth(depth::bodies, -camera.depth(feet));
    // Scaled first and moved afterwards, so the callback draws with the feet at (0, 0). The height
    // is shortened further by the view from above.
    canvas.transform(Transform::move(camera(feet)) * Transform::scale({pixel, pixel * camera.upright()}));
    // Scales all three channels alike, which keeps the hue, and never brightens: a strongest
    // channel of 1.6 gives a factor of 0.7.
    canvas.tint(light * grey(std::min(brightest / most, 1.0f)));
    draw(canvas);
}

}
