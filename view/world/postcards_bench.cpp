#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/png.hpp"
#include "engine/canvas/renderer.hpp"
#include "engine/canvas/scene.hpp"
#include "game/world/day_cycle.hpp"
#include "game/world/world_streamer.hpp"
#include "view/world/places_bench.hpp"
#include "view/world/world_view.hpp"

#include <fmt/format.h>

#include <algorithm>

// Every sight at noon, dusk and night, and all of them side by side: does each country look like itself, does
// the light suit it, are paths and dangers easy to see?
//
//     workbench postcards --seed 7 --out FOLDER
namespace qf {

namespace {

struct Hour {
    const char* name;
    double hour;
};
constexpr Hour hours[] = {{"noon", 12}, {"dusk", 17.6}, {"night", 23.5}};

// All cards in rows, two sights to each, at a quarter of their size.
class Sheet {
public:
    explicit Sheet(std::size_t sights) {
        pixels_.size = {6 * card.x, static_cast<int>(sights + 1) / 2 * card.y};
        pixels_.rgba.resize(static_cast<std::size_t>(pixels_.size.x * pixels_.size.y) * 4);
    }
    void put(const Pixels& picture, std::size_t sight, std::size_t hour) {
        Vec2i corner = Vec2i(sight % 2 * 3 + hour, sight / 2) * card;
        for (int y = 0; y < card.y; ++y)
            for (int x = 0; x < card.x; ++x)
                for (int channel = 0; channel < 4; ++channel)
                    at(corner + Vec2i{x, y}, channel) = mean(picture, {x, y}, channel);
    }
    const Pixels& pixels() const { return pixels_; }

private:
    static constexpr int shrunk = 4;
    static constexpr Vec2i card{1280 / shrunk, 720 / shrunk};

    std::uint8_t& at(Vec2i place, int channel) {
        return pixels_.rgba[static_cast<std::size_t>((place.y * pixels_.size.x + place.x) * 4 + channel)];
    }
    static std::uint8_t mean(const Pixels& picture, Vec2i place, int channel) {
        int sum = 0;
        for (int y = 0; y < shrunk; ++y)
            for (int x = 0; x < shrunk; ++x) {
                Vec2i from = place * shrunk + Vec2i{x, y};
                sum +=
                    picture.rgba[static_cast<std::size_t>((from.y * picture.size.x + from.x) * 4 + channel)];
            }
        return static_cast<std::uint8_t>(sum / (shrunk * shrunk));
    }

    Pixels pixels_;
};

// A place with its world around it.
struct Visit {
    WorldStreamer streamer;
    std::optional<WorldView> view;
    Vec2 place;
    float zoom = 0.8f;

    Visit(Jobs& jobs, const std::string& name, std::uint32_t seed)
        : streamer(jobs, {.forced_seed = seed, .boot_position = bench::place_of_sight(name, seed)}),
          place(bench::place_of_sight(name, seed)) {
        streamer.boot_now();
        view.emplace(streamer.world());
        view->step(3, std::nullopt);
    }
    void enter_house() {
        const HousePlan* house = bench::nearest_house(streamer.world(), place);
        view->scenery().open(house);
        place = house->bounds.center();
        zoom = 1.3f;
    }
    Pixels picture(Renderer& renderer, double hour) {
        Canvas& canvas = renderer.begin({});
        Camera camera{place, zoom, canvas.size(), canvas.window_scale()};
        camera.snap();
        view->draw(canvas, camera, day_s_at_hour(hour));
        renderer.end();
        return renderer.read();
    }
};

int write_postcards(const Arguments& given) {
    files::Path folder = given.option("out");
    if (folder.empty()) {
        fmt::print(stderr, "--out FOLDER is missing\n");
        return 2;
    }
    Offscreen offscreen;
    if (!offscreen) return 1;
    std::vector<std::string> names(bench::sights().begin(), bench::sights().end());
    names.push_back("indoors");
    Sheet sheet(names.size());
    Jobs jobs;
    Renderer renderer;
    bool written = true;
    for (std::size_t i = 0; i < names.size(); ++i) {
        bool indoors = names[i] == "indoors";
        Visit visit(jobs, indoors ? "hamlet" : names[i], given.seed());
        if (indoors) visit.enter_house();
        for (std::size_t hour = 0; hour < std::size(hours); ++hour) {
            Pixels picture = visit.picture(renderer, hours[hour].hour);
            sheet.put(picture, i, hour);
            written &= write_png(folder / fmt::format("{}_{}.png", names[i], hours[hour].name), picture);
        }
    }
    return written && write_png(folder / "sheet.png", sheet.pixels()) ? 0 : 1;
}

const bench::Command postcards{
    "postcards", "[--seed N] --out FOLDER  takes pictures of all sights at noon, dusk and night",
    write_postcards};

}

}
