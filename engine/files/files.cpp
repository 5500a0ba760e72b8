#include "engine/files/files.hpp"

#include "engine/base/log.hpp"
#include "engine/base/platform.hpp"
#include "engine/files/fetched.hpp"

#include <fcntl.h>
#include <fmt/format.h>
#include <pthread.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <mutex>
#include <set>
#include <thread>

namespace qf::files {

namespace {

// A relative XDG_DATA_HOME leads to another folder whenever the game starts elsewhere. So it only counts
// where an older version has saved hunters.
Path default_user_folder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) {
        const Path folder = Path(data) / "Quillfane";
        std::error_code error;
        if (folder.is_absolute() || std::filesystem::is_directory(folder / "saves", error)) return folder;
    }
    if (const char* home = std::getenv("HOME"); home && *home) return Path(home) / ".local/share/Quillfane";
    return program_folder() / "user";
}

std::mutex user_folder_guard;
Path chosen_user_folder;

bool write_all(int file, std::string_view text) {
    while (!text.empty()) {
        ssize_t written = ::write(file, text.data(), text.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        text.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

Path temporary_name(const Path& path) { return path.string() + fmt::format(".{}.tmp", ::getpid()); }

// Makes sure that a rename survives a power cut, too.
void flush_folder(const Path& folder) {
    int handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) return;
    ::fsync(handle);
    ::close(handle);
}

}

Path program_folder() {
    static const Path folder = [] {
        std::error_code error;
        Path program = std::filesystem::read_symlink("/proc/self/exe", error);
        return error ? std::filesystem::current_path() : program.parent_path();
    }();
    return folder;
}

Path content(std::string_view name) { return program_folder() / "content" / name; }

Path user_folder() {
    std::lock_guard lock(user_folder_guard);
    if (chosen_user_folder.empty()) chosen_user_folder = default_user_folder();
    std::error_code ignored;  // writing there will fail and be reported
    std::filesystem::create_directories(chosen_user_folder, ignored);
    return chosen_user_folder;
}

void set_user_folder(const Path& folder) {
    std::lock_guard lock(user_folder_guard);
    chosen_user_folder = folder;
}

// The folder of the saves may be a link to another disk. In a browser, the first file there would make it ask
// the player for permission.
bool user_folder_keeps_files() {
    Path probe = user_folder() / (in_browser ? "probe" : "saves/probe");
    bool kept = write(probe, "") && are_persistent();
    std::error_code ignored;
    std::filesystem::remove(probe, ignored);
    return kept;
}

std::optional<std::string> read(const Path& path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    const std::streamoff size = file ? std::streamoff(file.tellg()) : -1;
    if (size < 0) return std::nullopt;
    std::string text(static_cast<std::size_t>(size), '\0');
    file.seekg(0);
    if (!file.read(text.data(), static_cast<std::streamsize>(text.size()))) return std::nullopt;
    return text;
}

// For file systems without hard links. On a full disk, `copy_file` may cut the copy without an error.
static bool copy_whole(const Path& from, const Path& to) {
    std::error_code error;
    std::filesystem::copy_file(from, to, error);
    return !error && std::filesystem::file_size(to, error) == std::filesystem::file_size(from, error);
}

// Replaces `path` by `by`. The old file stays as `former`, if given. `path` and `former` are never hard links
// to the same file, so damage to one can't harm the other.
static bool replace(const Path& path, const Path& by, const Path& former) {
    std::error_code error, ignored;
    // A browser's storage keeps the file at `path` until it has the new one, so copying would only take time.
    if (in_browser && !former.empty()) std::filesystem::rename(path, former, ignored);
    if (in_browser || former.empty()) return std::filesystem::rename(by, path, error), !error;
    const Path before = temporary_name(former);
    std::filesystem::create_hard_link(path, before, error);
    const bool is_kept = !error || copy_whole(path, before);
    std::filesystem::rename(by, path, error);
    if (!error && is_kept) std::filesystem::rename(before, former, ignored);
    std::filesystem::remove(before, ignored);
    return !error;
}

Written try_write(const Path& path, std::string_view text, const Path& former) {
    std::error_code error;
    std::filesystem::create_directories(path.parent_path(), error);
    const Path temporary = temporary_name(path);

    int file = ::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) return Written::not_opened;
    bool kept = write_all(file, text) && ::fsync(file) == 0;
    kept = ::close(file) == 0 && kept;
    if (!kept || !replace(path, temporary, former)) {
        std::filesystem::remove(temporary, error);
        return Written::not_replaced;
    }
    flush_folder(path.parent_path());
    return Written::whole;
}

// Child processes, such as message boxes of the desktop, may outlive the program and must not keep its locks.
namespace {

std::mutex locks_guard;
std::set<int> lock_files;

void leave_locks_to_the_parent() {
    static const int once = ::pthread_atfork([] { locks_guard.lock(); }, [] { locks_guard.unlock(); },
                                             [] {
                                                 for (int file : lock_files) ::close(file);
                                                 locks_guard.unlock();
                                             });
    static_cast<void>(once);
}

}

Lock::Lock(const Path& path, std::chrono::milliseconds timeout) : path_(path) {
    leave_locks_to_the_parent();
    std::error_code error;
    std::filesystem::create_directories(path.parent_path(), error);
    {
        std::lock_guard guard(locks_guard);
        file_ = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
        // The file may belong to root after a backup was restored. Some network disks only lock what can be
        // written, so this comes second.
        if (file_ < 0) file_ = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
        if (file_ < 0) return;
        lock_files.insert(file_);
    }
    const auto until = std::chrono::steady_clock::now() + timeout;
    auto is_held = [this] { return ::flock(file_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; };
    while ((taken_ = is_held()) && std::chrono::steady_clock::now() < until)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
}

Lock::~Lock() {
    if (file_ < 0) return;
    std::lock_guard guard(locks_guard);
    lock_files.erase(file_);
    ::close(file_);
}

void remove_leftovers(const Path& folder) {
    using namespace std::filesystem;
    const file_time_type long_ago = file_time_type::clock::now() - std::chrono::hours(1);
    std::error_code error;
    for (recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        std::error_code gone;
        if (entry->path().extension() == ".tmp" && entry->last_write_time(gone) < long_ago && !gone)
            remove(entry->path(), gone);
    }
}

std::optional<Path> keep_aside(const Path& path, Original original) {
    std::error_code error;
    for (int number = 1; number < 1000; ++number) {
        Path aside = path;
        aside += number == 1 ? ".bad" : fmt::format(".bad{}", number);
        if (std::filesystem::exists(aside, error)) continue;
        if (original == Original::stays) {
            std::filesystem::create_hard_link(path, aside, error);
            // Some file systems have no hard links. `write` ends with a rename, after which browsers store a
            // file.
            if (const auto text = error ? read(path) : std::nullopt; text && write(aside, *text))
                error.clear();
        }
        if (original == Original::goes || error) std::filesystem::rename(path, aside, error);
        if (error) return std::nullopt;
        log::warning(fmt::format("{} is kept as {}", path.string(), aside.filename().string()));
        return aside;
    }
    return std::nullopt;
}

}
