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

// Skips invalid seeds and duplicates. If there is no list, `seeds` stays unchanged.
static void read_seeds(const JsonDocument& list, std::vector<HuntSeed>& seeds) {
    if (list.root().kind() != JsonValue::Kind::list) return;
    seeds.clear();
    for (auto [_, entry] : list.root())
        if (const auto seed = parse_hunt_seed(entry.raw()); seed && !holds(seeds, *seed))
            seeds.push_back(*seed);
}

HuntSeeds::HuntSeeds(files::Path file) : file_(std::move(file)) {
    was_broken_ = !read();
    if (was_broken_) write();
}

// Returns false if part of the file was unreadable.
bool HuntSeeds::read() {
    const ConfigFile kept = ConfigFile::read(file_, {"last", "recent", "favorites"});
    read_seeds(kept.get("hunt", "recent"), history_);
    read_seeds(kept.get("hunt", "favorites"), favorites_);
    if (const auto last = parse_hunt_seed(kept.get("hunt", "last").root().raw())) last_ = last;
    if (last_) put_first(history_, *last_);
    return kept.is_whole();
}

bool HuntSeeds::is_favorite(HuntSeed seed) const { return holds(favorites_, seed); }
bool HuntSeeds::can_be_favorite(HuntSeed seed) const { return is_favorite(seed) || holds(history_, seed); }

void HuntSeeds::remember_hunt_seed(HuntSeed seed) {
    if (seed != last_) make({seed, Change::hunted});
}

void HuntSeeds::toggle_favorite_hunt_seed(HuntSeed seed) {
    if (can_be_favorite(seed)) make({seed, is_favorite(seed) ? Change::disliked : Change::liked});
}

void HuntSeeds::apply(const Change& change) {
    if (change.what == Change::hunted) {
        last_ = change.seed;
        put_first(history_, change.seed);
        return;
    }
    std::erase(favorites_, change.seed);
    if (change.what == Change::liked) favorites_.push_back(change.seed);
}

// Applies changes to the current content of the file, since another running game may have changed it, too.
void HuntSeeds::make(Change change) {
    unwritten_.push_back(change);
    read();
    for (const Change& one : unwritten_) apply(one);
    if (write()) unwritten_.clear();
}

bool HuntSeeds::write() const {
    ConfigFile kept;
    kept.set("hunt", "last", last_ ? std::int64_t{*last_} : -1);
    kept.set("hunt", "recent", history_);
    kept.set("hunt", "favorites", favorites_);
    if (files::write(file_, kept.written())) return true;
    log::warning("Could not save Hunt seed history");
    return false;
}

}
