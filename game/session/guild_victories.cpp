#include "game/session/guild_victories.hpp"

#include "game/session/character_file.hpp"

#include <cmath>
#include <limits>

namespace qf::guild_victories {

namespace {

constexpr double most = std::numeric_limits<int>::max() - 1;  // leaves room for one more

struct Record {
    double victories = 0;
    FIELDS(victories)
};

}

// Worlds of different hunters may have files with the same name, so they are in different folders.
files::Path file_of(const files::Path& character) {
    const files::Path folder = character.parent_path(), all = files::user_folder() / "guild-battles";
    const bool is_main = folder == files::user_folder() / "saves";
    return (is_main ? all : all / folder.filename()) / character.filename();
}

int count(const Session& session) {
    if (!session.plays_alone()) return 0;
    const auto text = files::read(file_of(session.save_path()));
    const double found = text ? from_json<Record>(*text).victories : 0;
    return std::isfinite(found) ? static_cast<int>(std::clamp(found, 0.0, most)) : 0;
}

bool add(const Session& session) {
    if (!session.plays_alone()) return false;
    const Record record{static_cast<double>(count(session)) + 1};
    return character_file::write(file_of(session.save_path()), to_json(record));
}

}
