#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// The game's folders, and safe ways to read and write files.
namespace qf::files {

using Path = std::filesystem::path;

Path program_folder();  // contains the program, content/, fonts/ and art/
// A file of the game, such as "data/biomes.json". Names must come from code, never from players.
Path content(std::string_view name);

Path user_folder();  // for saves and settings; created when first needed
void set_user_folder(const Path& folder);
bool user_folder_keeps_files();  // false: it can't be written, or its files are soon deleted

std::optional<std::string> read(const Path& path);

// Replaces a file safely: at any time, it has either its old or its new content. The old file stays as
// `former`, if that is given.
enum class Written { whole, not_opened, not_replaced };
Written try_write(const Path& path, std::string_view text, const Path& former = {});
inline bool write(const Path& path, std::string_view text) { return try_write(path, text) == Written::whole; }

// A lock that only one program can hold at a time. It is released when that program ends, for whatever
// reason. If the file system has no locks, it never counts as taken. With a timeout, the constructor waits
// for the lock: enough when others hold it only while they write a file.
class Lock {
public:
    explicit Lock(const Path& path, std::chrono::milliseconds timeout = {});
    ~Lock();
    Lock(const Lock&) = delete;
    const Path& path() const { return path_; }
    bool is_taken() const { return taken_; }  // by another program

private:
    Path path_;
    int file_ = -1;
    bool taken_ = false;
};

// Removes temporary files of programs that crashed while writing.
void remove_leftovers(const Path& folder);

// Renames an unreadable file so that it isn't overwritten, and returns its new name. Original::stays keeps
// the old name as well, for callers that replace the file next: this way, there always is one.
enum class Original { goes, stays };
std::optional<Path> keep_aside(const Path& path, Original original = Original::goes);

}
