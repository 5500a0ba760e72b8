#include "game/session/user_folder_move.hpp"

#include "engine/base/log.hpp"

#include <fmt/format.h>

namespace qf::user_folder_move {

namespace {

namespace fs = std::filesystem;

struct Copied {
    int files = 0;
    bool complete = true;
};

// Never overwrites files in the new folder.
void copy_tree(const fs::path& from, const fs::path& to, Copied& copied) {
    std::error_code error;
    fs::directory_iterator entries(from, error);
    if (!error) fs::create_directories(to, error);
    if (error) copied.complete = false;
    if (error) return;

    for (; entries != fs::directory_iterator(); entries.increment(error)) {
        const fs::path target = to / entries->path().filename();
        std::error_code ignored;
        if (entries->is_directory(ignored) && !entries->is_symlink(ignored)) {
            copy_tree(entries->path(), target, copied);
        } else if (!fs::exists(target, ignored)) {
            const auto text = files::read(entries->path());
            const bool kept = text && files::write(target, *text);
            copied.files += kept;
            copied.complete &= kept;
        }
    }
    copied.complete &= !error;
}

}

int migrate(const files::Path& folder) {
    const fs::path current = fs::absolute(folder), marker = current / ".user-dir-migrated";
    const fs::path old = current.parent_path() / "Quillfane Codex";
    std::error_code error;
    if (fs::exists(marker, error) || current.filename() != "Quillfane" || !fs::is_directory(old, error))
        return -1;

    Copied copied;
    copy_tree(old, current, copied);
    // Without the marker, the next start copies what failed this time.
    const std::string what = fmt::format("{} file(s) from {}\n", copied.files, old.string());
    if (copied.complete) files::write(marker, "migrated " + what);
    fmt::print("USER DIR MIGRATION: copied {}", what);
    return copied.files;
}

}
