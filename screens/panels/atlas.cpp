/*
 * Fills a panel with the worlds that the hunter has visited: a choice of world, its map, and the
 * number of chunks seen. Each build first checks the remembered world and region against what is
 * known now, and the controls and handlers made after that rely on the result. Picking a world
 * refreshes the page, whereas picking a region only stores its id until the button for tracking is
 * pressed. The map reads the hunter's travels anew at each draw, but the line below it keeps its
 * numbers until the next build.
 */
#include "screens/panels/atlas.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/popup.hpp"
#include "engine/ui/shapes.hpp"
#include "game/content/hunt_biomes.hpp"
#include "game/hunt/journal.hpp"
#include "view/kit/canvas_geometry.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace theme;
using lang::pick;
using lang::t;

namespace {

constexpr Color sea(0x121a20), edge(0x46595d);

// The world in which the hunter would continue comes first. The others are sorted by their seeds as text.
std::vector<HuntSeed> seeds_of(const Travels& travels) {
    std::vector<HuntSeed> seeds;
    for (const auto& [seed, entry] : travels.hunt_atlas) seeds.push_back(seed);
    // False sorts before true, so the seed to resume leads the list. The rest compare as text,
    // which puts 10 before 9.
    std::ranges::sort(seeds, {}, [&](HuntSeed seed) {
        return std::pair(std::int64_t(seed) != travels.hunt_resume.seed, std::to_string(seed));
    });
    return seeds;
}

// Scales the seen chunks so that they fit into a rectangle.
struct Sheet {
    Vec2 corner, first;  // first: the upper left chunk; corner: its place on the canvas
    float pitch;

    // Centres the map at the largest pitch that fits both ways, up to a limit. Chunks from (3, 2)
    // to (7, 3) span 5 by 2. In a place of 200 by 94, 36.8 and 39 would fit, so the pitch is 22
    // and the map takes 110 by 44.
    Sheet(const HuntAtlasEntry& seen, Rect at) {
        constexpr float largest = 22, margin = 8;
        Vec2 from(std::numeric_limits<float>::max()), to(std::numeric_limits<float>::lowest());
        for (const auto& [chunk, biome] : seen.visited) {
            from = glm::min(from, Vec2(Vec2i(chunk)));
            to = glm::max(to, Vec2(Vec2i(chunk)));
        }
        // The added 1 counts the last chunk's own extent. It also keeps the span of a single chunk
        // from being zero, by which the next step would divide.
        const Vec2 span = to - from + Vec2(1), fits = (at.size - Vec2(2 * margin)) / span;
        pitch = std::min({largest, fits.x, fits.y});
        corner = at.pos + (at.size - span * pitch) * 0.5f;
        first = from;
    }
    // Takes fractions too, so a mark lands inside its chunk's cell and not just at the corner.
    Vec2 operator()(Vec2 chunk) const { return corner + (chunk - first) * pitch; }
    // One pixel less than the pitch leaves a gap between neighbours, but a cell never shrinks
    // below one pixel.
    Rect cell(GridKey chunk) const { return {(*this)(Vec2(Vec2i(chunk))), Vec2(std::max(pitch - 1, 1.0f))}; }
};

void draw_marks(Canvas& canvas, const Sheet& sheet, const HuntAtlasEntry& seen, const WaypointEntry& marks) {
    // Gives no place to a mark whose position is unknown or whose chunk the hunter hasn't seen,
    // since that could lie outside the map.
    auto place_of = [&](int index) -> std::optional<Vec2> {
        const std::optional<Vec2> at = waypoints::position(marks, index);
        if (!at || !seen.biome_at(chunk_of(*at))) return std::nullopt;
        return glm::round(sheet(*at / static_cast<float>(chunk_size)));
    };
    if (const auto at = place_of(waypoints::spawn_target)) {
        canvas.disk(*at, 4, sea);
        canvas.ring(*at, 2.5f, lumen);
    }
    const Color color = Color::from_hex(waypoints::color, {});
    for (int pin = 0; pin < std::ssize(marks.pins); ++pin)
        if (const auto at = place_of(pin))
            canvas.polygon(diamond(*at, Vec2(pin == marks.target ? 4 : 3)), color);
}

void draw_map(Canvas& canvas, Rect at, const Travels& travels, HuntSeed seed, bool marked) {
    const HuntAtlasEntry& seen = recorded(travels.hunt_atlas, seed);
    canvas.rect(at, sea);
    const Sheet sheet(seen, at);
    for (const auto& [chunk, biome] : seen.visited)
        canvas.rect(sheet.cell(chunk), lightened(biomes::profile(biome).ground, 0.3f));
    // Comes after all cells, so that no neighbour is painted over the outline.
    canvas.outline(sheet.cell(seen.last), lumen);
    if (marked) draw_marks(canvas, sheet, seen, recorded(travels.hunt_waypoints, seed));
    canvas.outline(at, edge);
}

}

void WorldAtlas::build(ui::Control& rows) {
    const Session& session = host_.session;
    const std::vector<HuntSeed> seeds = seeds_of(session.hunter().travels);
    if (seeds.empty()) return;
    // Keeps the chosen world across rebuilds, and falls back to the first if it is no longer
    // recorded. From here on, shown_ has a value.
    auto shown = std::ranges::find(seeds, shown_.value_or(seeds.front()));
    if (shown == seeds.end()) shown = seeds.begin();
    shown_ = *shown;

    auto& head = rows.add<ui::Row>(6);
    head.add<ui::Label>(t("hunt_atlas_title")).variation("Title").color(lumen).wide();
    std::vector<ui::Option> titles;
    for (HuntSeed seed : seeds) titles.emplace_back(t("hunt_atlas_seed", seed));
    // The handler keeps its own copy of the seeds, because it runs long after this method has
    // returned. Its index counts in the same order as the titles.
    head.add<ui::DropDown>()
        .options(std::move(titles), static_cast<int>(shown - seeds.begin()))
        .on_pick([this, seeds](int index) {
            shown_ = seeds[static_cast<std::size_t>(index)];
            page_.refresh();
        })
        .named("AtlasSeed")
        .min_size(0, 22);
    if (host_.journal() || session.plays_alone()) marks_.build(rows, *shown_);
    // The journal has to be tested first, since shows_running_world() dereferences it.
    if (host_.journal() && shows_running_world()) add_routes(rows);

    constexpr float height = 94, height_in_a_hunt = 56;
    rows.add<ui::Drawing>([&session, seed = *shown_](Canvas& canvas, Rect at) {
            draw_map(canvas, at, session.hunter().travels, seed, session.plays_alone());
        })
        .min_size(0, host_.journal() ? height_in_a_hunt : height);
    const HuntAtlasEntry& seen = recorded(session.hunter().travels.hunt_atlas, *shown_);
    rows.add<ui::Label>(t("hunt_atlas_count", seen.visited.size(), seen.last.x, seen.last.y))
        .wrapped()
        .color(dim);
}

bool WorldAtlas::shows_running_world() const { return host_.journal()->seed() == shown_; }

// --- the way to distant regions ---

void WorldAtlas::add_routes(ui::Control& rows) {
    std::vector<ui::Option> titles;
    std::vector<std::string> regions;
    for (const BiomeUnlockEntry& region : biomes::biome_definitions()) {
        // Regions without a matching biome or a known way are left out. Titles and ids are added
        // together, so one index serves both lists.
        const auto biome = from_word<Biome>(region.id);
        const std::string way = biome ? host_.journal()->way_to(*biome) : "";
        if (way.empty()) continue;
        titles.emplace_back(t("hunt_atlas_region_choice", pick(region.name), way));
        regions.push_back(region.id);
    }
    if (regions.empty()) return;
    auto chosen = std::ranges::find(regions, region_);
    if (chosen == regions.end()) chosen = regions.begin();
    region_ = *chosen;
    auto& row = rows.add<ui::Row>(4);
    row.add<ui::DropDown>()
        .options(std::move(titles), static_cast<int>(chosen - regions.begin()))
        .on_pick([this, regions](int index) { region_ = regions[static_cast<std::size_t>(index)]; })
        .shortened()
        .tooltip(t("hunt_atlas_region"))
        .named("RegionalRoute")
        .min_size(0, 22)
        .wide();
    row.add<ui::Button>(t("hunt_waypoint_track"))
        .named("TrackRegionalRoute")
        .min_size(0, 22)
        .on_press([this] { track(region_); });
}

// Needs a journal and an id from the list in add_routes(), which holds only ids that name a biome.
// That is why the result of from_word can be dereferenced here without a test.
void WorldAtlas::track(const std::string& id) {
    const std::string_view problem =
        host_.journal()->track_hunt_region(*from_word<Biome>(id), biomes::biome_name(id));
    // An empty problem means that the region is now tracked.
    marks_.say(problem.empty() ? "hunt_waypoint_marked" : problem);
}

}
