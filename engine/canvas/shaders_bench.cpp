#include "engine/base/log.hpp"
#include "engine/bench/bench.hpp"
#include "engine/canvas/gpu.hpp"
#include "engine/canvas/offscreen.hpp"

#include <filesystem>

// Compiles every shader of the game, also those that are seldom seen.
namespace qf {

namespace {

void check_shaders(const bench::Report& report) {
    Offscreen offscreen;
    if (!offscreen) return report("shaders", "", "could not be checked without OpenGL ES 3.0");
    Gpu gpu;
    for (const auto& entry : std::filesystem::directory_iterator(files::content("shaders"))) {
        if (entry.path().extension() != ".frag") continue;
        log::Captured said;
        for (bool own_picture : {false, true})
            gpu.programs.use(Program(entry.path().stem().string()).values().get(), own_picture);
        for (const std::string& fault : said.lines())
            report("shaders/" + entry.path().filename().string(), "", fault);
    }
}

const bench::Check check{"shaders", check_shaders};

}

}
