#include "engine/canvas/scene.hpp"

#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "engine/text/lang.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>

namespace qf::bench {

namespace {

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
    std::string out = arguments.option("out");
    Stretch stretch;
    bool sized = std::sscanf(arguments.option("size", "1280x720").c_str(), "%dx%d", &stretch.window.x, &stretch.window.y) == 2;
    if (scene == all().end() || out.empty() || !sized || std::min(stretch.window.x, stretch.window.y) < 1) {
        fmt::print(stderr, "workbench shot SCENE [--lang en|pt] [--size 1280x720] [--seed N] --out F.png\n"
                           "workbench shot --list\n");
        return 2;
    }
    Offscreen offscreen;
    if (!offscreen) return 1;
    ProtoLang::set_lang(arguments.option("lang", "en"));
    Renderer renderer;
    (*scene)->draw(renderer.begin(stretch), arguments);
    renderer.end();
    return write_png(out, renderer.read()) ? 0 : 1;
}

const Command shot{"shot", "SCENE [--lang en|pt] [--size 1280x720] [--seed N] --out F.png, or --list: a picture of a scene",
                   take_picture};

}

Scene::Scene(std::string name_, std::function<void(Canvas&, const Arguments&)> draw_)
    : name(std::move(name_)), draw(std::move(draw_)) {
    all().insert(std::ranges::upper_bound(all(), name, {}, &Scene::name), this);
}

std::span<const Scene* const> scenes() { return all(); }

}
