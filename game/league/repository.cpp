#include "game/league/repository.hpp"

#include <cstdlib>

namespace qf {

bool is_repository(const files::Path& folder) {
    return !folder.empty() && std::filesystem::exists(folder / "docs/architecture.md") &&
           std::filesystem::exists(folder / "content/data/arena/builds.json");
}

files::Path find_repository() {
    constexpr int most_climbed = 8;
    const char* named = std::getenv("QF_REPO");
    if (named && is_repository(named)) return std::filesystem::weakly_canonical(named);
    std::error_code missing;
    const files::Path content = std::filesystem::canonical(files::content(""), missing);
    for (files::Path folder : {content, files::program_folder()})
        for (int i = 0; i < most_climbed; ++i, folder = folder.parent_path())
            if (is_repository(folder)) return folder;
    return {};
}

std::string missing_repository_note() {
    return "no Quillfane repository above " + files::program_folder().string() +
           " — run this console from the repo, or set QF_REPO=/path/to/Quillfane";
}

}
