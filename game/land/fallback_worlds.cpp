#include "game/land/fallback_worlds.hpp"

#include "engine/base/rng.hpp"
#include "engine/files/files.hpp"
#include "engine/records/json.hpp"
#include "game/land/generated_world.hpp"

#include <fmt/format.h>

#include <future>

namespace qf {

namespace {

constexpr int numbered_worlds = 6;
constexpr Vec2i low{-4, -4}, high{4, 4};
constexpr std::string_view last_resort = "chunks.json", presentation_file = "presentation_biomes.json";

files::Path folder() { return files::program_folder() / "worlds"; }
std::string numbered(int number) { return fmt::format("world_{}.json", number); }
std::string key_text(Vec2i key) { return fmt::format("{},{}", key.x, key.y); }

// How to show a ready-made world.
struct Presentation {
    std::string file;
    std::map<std::string, Biome> locked_chunks;  // for chunks whose biome the hunter has not opened
    FIELDS(file, locked_chunks)
};
using Presentations = std::map<std::string, Presentation>;  // by the seed from which the world was made

// Returns the first of these that can be read: the one made for the seed, a numbered one, the last resort.
std::optional<WorldWindow> read_world(std::optional<std::uint32_t> seed, const Presentations& presentations) {
    std::vector<files::Path> tries;
    if (seed)
        if (auto found = presentations.find(std::to_string(*seed)); found != presentations.end())
            // Only known file names are opened, never one from the file that was read.
            for (int i = 0; i < numbered_worlds; ++i)
                if (found->second.file == numbered(i)) tries.push_back(folder() / numbered(i));

    std::vector<files::Path> present;
    for (int i = 0; i < numbered_worlds; ++i)
        if (files::Path path = folder() / numbered(i); std::filesystem::exists(path)) present.push_back(path);
    if (!present.empty()) {
        std::uint32_t choice = seed ? *seed : Rng::from_entropy().next();
        tries.push_back(present[choice % present.size()]);
    }
    tries.push_back(folder() / last_resort);
    for (const files::Path& path : tries)
        if (auto window = read_window(files::read(path).value_or("")); window && !window->chunks.empty())
            return window;
    return std::nullopt;
}

bool opens(std::string_view pool, Biome biome) {
    return pool.empty() ||
           ("," + std::string(pool) + ",").find("," + std::string(word_of(biome)) + ",") != std::string::npos;
}

}

std::optional<WorldWindow> load_fallback_world(std::optional<std::uint32_t> seed,
                                               std::string_view biome_pool) {
    auto presentations = from_json<Presentations>(files::read(folder() / presentation_file).value_or(""));
    std::optional<WorldWindow> world = read_world(seed, presentations);
    if (!world) return std::nullopt;
    const Presentation& shown = presentations[std::to_string(world->seed)];
    for (WorldChunkRecord& chunk : world->chunks) {
        if (opens(biome_pool, chunk.biome)) continue;
        auto locked = shown.locked_chunks.find(key_text(chunk.key));
        bool fits = locked != shown.locked_chunks.end() && opens(biome_pool, locked->second);
        chunk.biome = fits ? locked->second : biomes::default_biome;
    }
    world->regional_routes.clear();
    world->palecrown_trail.reset();
    return world;
}

bool write_fallback_worlds(const std::string& into) {
    constexpr std::uint32_t first_seed = 2024;
    auto write = [&](std::string_view name, std::string_view text) {
        return files::write(files::Path(into) / name, text);
    };
    struct World {
        std::string document;
        Presentation shown;
    };
    std::vector<std::future<World>> worlds;
    for (int i = 0; i < numbered_worlds; ++i)
        worlds.push_back(std::async(std::launch::async, [i] {
            std::uint32_t seed = first_seed + static_cast<std::uint32_t>(i);
            World world{to_document(*GeneratedWorld(seed).window(low, high)), {numbered(i), {}}};
            auto gentle =
                GeneratedWorld(seed, "core.biome.everbloom_wilds,core.biome.gloamfen").window(low, high);
            for (const WorldChunkRecord& chunk : gentle->chunks)
                world.shown.locked_chunks[key_text(chunk.key)] = chunk.biome;
            return world;
        }));

    Presentations presentations;
    bool kept = true;
    for (int i = 0; i < numbered_worlds; ++i) {
        World world = worlds[static_cast<std::size_t>(i)].get();
        kept &= write(world.shown.file, world.document);
        if (i == 0) kept &= write(last_resort, world.document);
        presentations[std::to_string(first_seed + static_cast<std::uint32_t>(i))] = std::move(world.shown);
    }
    return kept && write(presentation_file, to_json(presentations));
}

}
