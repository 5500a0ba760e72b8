#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Where the game keeps things, and the safe ways to read and write them.
namespace qf::files {

using Path = std::filesystem::path;

Path program_folder();  // holds the program, content/, fonts/ and art/
// "data/biomes.json" -> the packaged file; names come from code, not from players.
Path content(std::string_view name);

Path user_folder();  // saves, settings; made when first needed
void set_user_folder(const Path& folder);
bool user_folder_keeps_files();  // false: nothing that is written there would last

std::optional<std::string> read(const Path& path);

// The file is either the old one or the whole new one, whatever happens meanwhile. The old one stays as
// `former`, if that is given.
enum class Written { whole, not_opened, not_replaced };
Written try_write(const Path& path, std::string_view text, const Path& former = {});
inline bool write(const Path& path, std::string_view text) { return try_write(path, text) == Written::whole; }

// Nobody else's while it lives: of all programs one holds it at a time. It is free again when that program
// ends, however it ends, and whatever it leaves behind. Where nothing can be locked, nobody is kept out.
// Whoever only writes a file has done so in a moment: with some patience the next one gets their turn.
class Lock {
public:
    explicit Lock(const Path& path, std::chrono::milliseconds timeout = {});
    ~Lock();
    Lock(const Lock&) = delete;
    const Path& path() const { return path_; }
    bool is_taken() const { return taken_; }  // by somebody else

private:
    Path path_;
    int file_ = -1;
    bool taken_ = false;
};

// Removes what programs left behind that died while they wrote.
void remove_leftovers(const Path& folder);

// Gives an unreadable file another name, so that nothing is written over it, and answers that. The original
// stays where something else is about to take its place: so there is a file at any moment.
enum class Original { goes, stays };
std::optional<Path> keep_aside(const Path& path, Original original = Original::goes);

}
