/*
 * Computes fingerprints of the painter's sources, so that cached pictures expire when the code
 * behind them changes. collect follows the includes from one file and notes the newest time it
 * meets; source_fingerprint joins the stripped texts in the sorted order of their paths.
 * is_outdated compares that time with the program, so it must be called after the fingerprints
 * were requested.
 */
#include "paint/studio/sources.hpp"

#include "engine/files/files.hpp"
#include "paint/toolbox/fingerprint.hpp"

#include <map>
#include <mutex>
#include <set>
#include <sstream>

namespace qf::paint {

namespace fs = std::filesystem;

static const fs::path root = QF_SOURCE_FOLDER;

static fs::file_time_type newest_source = fs::file_time_type::min();

// Returns the part of a source that can change a picture: everything but comments and spaces.
static std::string without_comments(const std::string& source) {
    std::istringstream text(source);
    std::string kept;
    for (std::string line; std::getline(text, line);)
        for (char letter : line.substr(0, line.find("//")))
            if (!std::isspace(static_cast<unsigned char>(letter))) kept += letter;
    return kept;
}

// Adds a file, everything that it includes, and for a header also its source.
static void collect(const std::string& path, std::set<std::string>& found) {
    // A path that was already found ends the recursion, so headers may include each other. A
    // header without a source is fine too, as missing files are skipped.
    if (!fs::is_regular_file(root / path) || !found.insert(path).second) return;
    newest_source = std::max(newest_source, fs::last_write_time(root / path));
    // Cutting three letters keeps the dot: clay.hpp becomes clay.cpp.
    if (path.ends_with(".hpp")) collect(path.substr(0, path.size() - 3) + "cpp", found);
    std::istringstream text(files::read(root / path).value_or(""));
    constexpr std::string_view include = "#include \"";
    for (std::string line; std::getline(text, line);) {
        if (!line.starts_with(std::string(include).append("paint/"))) continue;
        collect(line.substr(include.size(), line.rfind('"') - include.size()), found);
    }
}

std::string source_fingerprint(const std::string& path) {
    // Kept for the whole run, so a later change of a source isn't noticed. The lock also covers
    // newest_source while collect updates it.
    static std::map<std::string, std::string> known;
    static std::mutex guard;
    std::lock_guard lock(guard);
    if (auto found = known.find(path); found != known.end()) return found->second;

    std::set<std::string> sources;
    collect(path, sources);
    // For a folder, the call above finds no regular file and adds nothing. Here its files count
    // whether or not something includes them.
    if (fs::is_directory(root / path))
        for (const auto& entry : fs::recursive_directory_iterator(root / path))
            collect(entry.path().lexically_relative(root).generic_string(), sources);
    std::string all;
    for (const std::string& source : sources)
        all += source + "\n" + without_comments(files::read(root / source).value_or(""));
    return known[path] = fingerprint(all);
}

bool is_outdated() { return fs::last_write_time(files::program_folder() / "paint") < newest_source; }

}
