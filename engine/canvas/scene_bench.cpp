/*
 * Keeps the list of scenes and turns one of them into a PNG file. Scenes enter the list from their
 * constructor, and the command finds one by name, draws it between begin() and end() of a Renderer
 * and writes what read() returns. The options for sizes are parsed in one place, so that other
 * commands can share them.
 */
#include "engine/canvas/png.hpp"
#include "engine/canvas/scene.hpp"

#include "engine/canvas/gpu.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <optional>

namespace qf::bench {

namespace {

// A static inside the function exists as soon as the first Scene asks for it, whatever order the
// source files' globals are constructed in.
std::vector<const Scene*>& all() {
    static std::vector<const Scene*> scenes;
    return scenes;
}

int list_scenes() {
    for (const Scene* scene : all()) fmt::print("{}\n", scene->name);
    return 0;
}

int take_picture(const Arguments& arguments) {
    if (arguments.has("list")) return list_scenes();
    auto scene = std::ranges::find(all(), arguments.word(0), &Scene::name);
    auto stretch = stretch_of(arguments);
    std::string out = arguments.option("out");
    if (scene == all().end() || !stretch || out.empty()) {
        fmt::print(stderr,
                   "workbench shot SCENE [--lang en|pt] [--size 1280x720] [--seed N] --out F.png\n"
                   "    --canvas 1440x810  a larger canvas than the game's 640x360\n"
                   "    --enlarged         draws at the canvas's size, then enlarges the picture\n"
                   "workbench shot --list\n");
        // Wrong usage returns 2, while a missing graphics context or a failed write returns 1.
        return 2;
    }
    Offscreen offscreen;
    if (!offscreen) return 1;
    Renderer renderer;
    (*scene)->draw(renderer.begin(*stretch), arguments);
    renderer.end();
    return write_png(out, renderer.read()) ? 0 : 1;
}

const Command shot{"shot", "SCENE [--size 1280x720] --out F.png, or --list: takes a picture of a scene",
                   take_picture};

}

Scene::Scene(std::string name_, std::function<void(Canvas&, const Arguments&)> draw_)
    : name(std::move(name_)), draw(std::move(draw_)) {
    // Inserting at the upper bound keeps the list sorted by name. It stores the address of this
    // object, so a Scene has to stay where it was constructed for as long as the list is used.
    all().insert(std::ranges::upper_bound(all(), name, {}, &Scene::name), this);
}

std::span<const Scene* const> scenes() { return all(); }

double recording_milliseconds(const std::function<void(Canvas&)>& draw) {
    Gpu gpu;
    Recording recording(gpu);
    return milliseconds([&] {
        // Each run starts empty, and sorting belongs to the measured time.
        recording.clear();
        Canvas canvas(recording, {640, 360}, 2);
        draw(canvas);
        recording.sorted();
    });
}

std::optional<Stretch> stretch_of(const Arguments& arguments) {
    auto window = arguments.size("size", {1280, 720}), canvas = arguments.size("canvas", {640, 360});
    if (!window || !canvas) return std::nullopt;
    return Stretch{*window, Vec2(*canvas), false, arguments.has("enlarged")};
}

}
