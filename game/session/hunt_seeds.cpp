#include "game/session/hunt_seeds.hpp"

#include "engine/base/log.hpp"
#include "engine/base/utf8.hpp"
#include "engine/files/config_file.hpp"

#include <algorithm>
#include <charconv>

namespace qf {

bool hunt_seed_valid(std::string_view text) {
    return utf8::trimmed(text).empty() || parse_hunt_seed(text).has_value();
}

std::optional<HuntSeed> parse_hunt_seed(std::string_view text) {
    text = utf8::trimmed(text);
    HuntSeed seed = 0;
    const char* end = text.data() + text.size();
    const auto [last, error] = std::from_chars(text.data(), end, seed);
    return error == std::errc() && last == end ? std::optional(seed) : std::nullopt;
}

static bool holds(const std::vector<HuntSeed>& seeds, HuntSeed seed) {
    return std::ranges::find(seeds, seed) != seeds.end();
}

static void put_first(std::vector<HuntSeed>& seeds, HuntSeed seed) {
    std::erase(seeds, seed);
    seeds.insert(seeds.begin(), seed);
}

// What is no seed is left out, and so is what stands there already.
static std::vector<HuntSeed> seeds_in(const JsonDocument& list) {
    std::vector<HuntSeed> seeds;
    if (list.root().kind() != JsonValue::Kind::list) return seeds;
    for (auto [_, entry] : list.root())
        if (const auto seed = parse_hunt_seed(entry.raw()); seed && !holds(seeds, *seed))
            seeds.push_back(*seed);
    return seeds;
}

HuntSeeds::HuntSeeds(files::Path file) : file_(std::move(file)) {
    const auto text = files::read(file_);
    const auto kept = text ? ConfigFile::parse(*text) : std::nullopt;
    if (!kept) return;
    history_ = seeds_in(kept->get("hunt", "recent"));
    favorites_ = seeds_in(kept->get("hunt", "favorites"));
    last_ = parse_hunt_seed(kept->get("hunt", "last").root().raw());
    if (last_) put_first(history_, *last_);
}

bool HuntSeeds::is_favorite(HuntSeed seed) const { return holds(favorites_, seed); }
bool HuntSeeds::can_be_favorite(HuntSeed seed) const { return is_favorite(seed) || holds(history_, seed); }

void HuntSeeds::remember_hunt_seed(HuntSeed seed) {
    if (seed == last_) return;
    last_ = seed;
    put_first(history_, seed);
    save();
}

void HuntSeeds::toggle_favorite_hunt_seed(HuntSeed seed) {
    if (!can_be_favorite(seed)) return;
    if (std::erase(favorites_, seed) == 0) favorites_.push_back(seed);
    save();
}

void HuntSeeds::save() const {
    ConfigFile kept;
    kept.set("hunt", "last", last_ ? std::int64_t{*last_} : -1);
    kept.set("hunt", "recent", history_);
    kept.set("hunt", "favorites", favorites_);
    if (!files::write(file_, kept.written())) log::warning("Could not save Hunt seed history");
}

}
