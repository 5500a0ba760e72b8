/*
 * Finds the shader programs by listing the .frag files, so a new one is covered without being
 * registered. The check compiles each program with and without its own picture and reports what
 * was logged meanwhile, and the command prints the same variants as JSON.
 */
#include "engine/base/log.hpp"
#include "engine/bench/bench.hpp"
#include "engine/canvas/gpu.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/shader_source.hpp"
#include "engine/records/json.hpp"

#include <fmt/format.h>

#include <filesystem>

// Compiles every shader of the game, including rarely used ones.
namespace qf {

namespace {

std::vector<std::string> all_programs() {
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(files::content("shaders")))
        if (entry.path().extension() == ".frag") names.push_back(entry.path().stem().string());
    return names;
}

void check_shaders(const bench::Report& report) {
    Offscreen offscreen;
    // A machine without a context gets a report too, so that skipped shaders don't look like a
    // success.
    if (!offscreen) return report("shaders", "", "could not be checked without OpenGL ES 3.0");
    Gpu gpu;
    for (const std::string& name : all_programs()) {
        // Captured anew for each program, so that every logged line is reported under the program
        // that caused it.
        log::Captured said;
        for (bool own_picture : {false, true}) gpu.programs.use(Program(name).values().get(), own_picture);
        for (const std::string& fault : said.lines()) report("shaders/" + name + ".frag", "", fault);
    }
}

// For tests that compile them elsewhere, as a browser does.
struct SourcesOfProgram {
    std::string name, vertex, fragment;
    FIELDS(name, vertex, fragment)
};

int write_sources(const Arguments&) {
    std::vector<SourcesOfProgram> all;
    // Each name appears twice in a row, first without its own picture and then with it.
    for (const std::string& name : all_programs())
        for (bool own_picture : {false, true})
            all.push_back({name, ShaderSource::vertex(name, own_picture).text,
                           ShaderSource::fragment(name, own_picture).text});
    fmt::print("{}\n", to_json(all));
    return 0;
}

const bench::Check check{"shaders", check_shaders};
const bench::Command sources{"shader_sources", "  prints all shaders as JSON, as drivers get them",
                             write_sources};

}

}
