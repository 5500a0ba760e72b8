/*
 * Keeps byte strings as files in a folder of the user, under names made from their keys. A picture
 * is stored as a plain header followed by its colours and normals, compressed together. find
 * returns nothing for a missing, short or damaged file, so the caller paints the picture again.
 * Reading a file renews its time, and remove_old goes by that time.
 */
#include "paint/studio/cache.hpp"

#include <unistd.h>
#include <zstd.h>

#include <cstdlib>
#include <cstring>
#include <fstream>

namespace qf::paint::cache {

namespace fs = std::filesystem;

// Determined once, on first use. An empty XDG_CACHE_HOME counts as unset; without HOME too, the
// folder for temporary files serves.
static const fs::path& folder() {
    static const fs::path path = [] {
        const char *cache = std::getenv("XDG_CACHE_HOME"), *home = std::getenv("HOME");
        fs::path user = cache && *cache ? fs::path(cache)
                        : home          ? fs::path(home) / ".cache"
                                        : fs::temp_directory_path();
        return user / "quillfane" / "paint";
    }();
    return path;
}

// The first two characters of the key name a subfolder: abcd lies in ab/abcd.
static fs::path path_of(const std::string& key) { return folder() / key.substr(0, 2) / key; }

// The start of a file. The compressed colours and normals follow.
struct Header {
    // Copied to and from the file as raw bytes, so a change of these fields changes the meaning of
    // the files already stored.
    std::int32_t width = 0, height = 0, foot_x = 0, foot_y = 0;
    float scale = 1;
};

static std::size_t layer_size(const Header& header) {
    return static_cast<std::size_t>(header.width) * static_cast<std::size_t>(header.height) *
           sizeof(std::uint32_t);
}

std::optional<std::string> find_file(const std::string& key) {
    auto bytes = files::read(path_of(key));
    std::error_code ignored;
    if (bytes) fs::last_write_time(path_of(key), fs::file_time_type::clock::now(), ignored);
    return bytes;
}

void store_file(const std::string& key, std::string_view bytes) { files::write(path_of(key), bytes); }

std::optional<Picture> find(const std::string& key) {
    const auto bytes = find_file(key);
    Header header;
    if (!bytes || bytes->size() < sizeof header) return std::nullopt;
    std::memcpy(&header, bytes->data(), sizeof header);
    // Checked before the layers are allocated: a damaged header can ask for at most 2 * 4096 *
    // 4096 * 4 bytes, which is 128 MiB.
    if (header.width <= 0 || header.height <= 0 || header.width > 4096 || header.height > 4096)
        return std::nullopt;
    std::string layers(2 * layer_size(header), 0);
    // Zstd reports an error, such as a wrong checksum, as a huge size, so this one comparison also
    // catches failures.
    if (ZSTD_decompress(layers.data(), layers.size(), bytes->data() + sizeof header,
                        bytes->size() - sizeof header) != layers.size())
        return std::nullopt;
    Picture picture{"",
                    Image(header.width, header.height),
                    Image(header.width, header.height),
                    {header.foot_x, header.foot_y},
                    header.scale};
    std::memcpy(picture.colors.pixels().data(), layers.data(), layer_size(header));
    std::memcpy(picture.normals.pixels().data(), layers.data() + layer_size(header), layer_size(header));
    return picture;
}

// Unlike files::write, this doesn't wait for the disk: a file damaged by a power cut is painted again.
static void write(const fs::path& path, const std::string& bytes) {
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);
    // The process number keeps programs that store the same key at once from writing into each
    // other's unfinished file. Renaming then shows readers a complete file.
    const fs::path unfinished = path.string() + "." + std::to_string(::getpid()) + ".tmp";
    std::ofstream file(unfinished, std::ios::binary);
    file << bytes;
    // Closing writes out what is still buffered, so the test below also notices a full disk.
    file.close();
    if (file)
        fs::rename(unfinished, path, ignored);
    else
        fs::remove(unfinished, ignored);
}

void store(const std::string& key, const Picture& picture) {
    Header header{picture.colors.width(), picture.colors.height(), picture.foot.x, picture.foot.y,
                  picture.scale};
    std::string layers;
    for (const Image* layer : {&picture.colors, &picture.normals})
        layers.append(reinterpret_cast<const char*>(layer->pixels().data()), layer_size(header));
    std::string packed(ZSTD_compressBound(layers.size()), 0);
    std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> packer(ZSTD_createCCtx(), ZSTD_freeCCtx);
    ZSTD_CCtx_setParameter(packer.get(), ZSTD_c_checksumFlag, 1);  // detects files damaged by a power cut
    packed.resize(ZSTD_compress2(packer.get(), packed.data(), packed.size(), layers.data(), layers.size()));
    write(path_of(key), std::string(reinterpret_cast<const char*>(&header), sizeof header) + packed);
}

void remove_old() {
    constexpr auto month = std::chrono::hours(24 * 30);
    std::error_code ignored;
    // If the folder doesn't exist, the iterator is at its end at once. Unfinished files left
    // behind also go after 30 days.
    for (auto entry = fs::recursive_directory_iterator(folder(), ignored);
         entry != fs::recursive_directory_iterator(); entry.increment(ignored))
        if (entry->is_regular_file(ignored) &&
            fs::file_time_type::clock::now() - entry->last_write_time(ignored) > month)
            fs::remove(entry->path(), ignored);
}

}
