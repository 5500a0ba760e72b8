#include "engine/atlas/atlas.hpp"

#include "engine/records/binary.hpp"

#include <zstd.h>

#include <fstream>

namespace qf {

namespace {

// NAME.pages begins with a table of layer, page, start and size for each page. Each is packed by itself, so
// that one can be read alone.
constexpr std::size_t table_entry_size = 4 * sizeof(std::uint64_t);

files::Path index_path(const files::Path& folder, std::string_view name) {
    return folder / (std::string(name) + ".atlas");
}
files::Path pages_path(const files::Path& folder, std::string_view name) {
    return folder / (std::string(name) + ".pages");
}

std::size_t table_size(const Atlas& atlas) {
    return static_cast<std::size_t>(atlas.pages) * (1u + atlas.normals + atlas.emission) * table_entry_size;
}

}

files::Path art_folder() { return files::program_folder() / "art"; }

std::optional<Atlas> read_atlas(const files::Path& folder, std::string_view name) {
    auto bytes = files::read(index_path(folder, name));
    return bytes ? from_binary<Atlas>(*bytes) : std::nullopt;
}

std::optional<AtlasPage> read_page(const files::Path& folder, std::string_view name, const Atlas& atlas,
                                   PageLayer layer, int page) {
    std::ifstream file(pages_path(folder, name), std::ios::binary);
    std::vector<std::uint64_t> table(table_size(atlas) / sizeof(std::uint64_t));
    file.read(reinterpret_cast<char*>(table.data()), static_cast<std::streamsize>(table_size(atlas)));
    for (std::size_t i = 0; file && i + 3 < table.size(); i += 4) {
        if (table[i] != static_cast<std::uint64_t>(layer) || table[i + 1] != static_cast<std::uint64_t>(page))
            continue;
        std::size_t pixels =
            static_cast<std::size_t>(atlas.page_size) * static_cast<std::size_t>(atlas.page_size) * 4;
        if (table[i + 3] > ZSTD_compressBound(pixels)) return std::nullopt;
        std::string packed(table[i + 3], 0);
        file.seekg(static_cast<std::streamoff>(table[i + 2]));
        file.read(packed.data(), static_cast<std::streamsize>(packed.size()));
        AtlasPage read{layer, page, std::vector<std::uint8_t>(pixels)};
        if (!file || ZSTD_decompress(read.rgba.data(), pixels, packed.data(), packed.size()) != pixels)
            return std::nullopt;
        return read;
    }
    return std::nullopt;
}

bool write_atlas(const files::Path& folder, std::string_view name, const Atlas& atlas,
                 const std::vector<AtlasPage>& pages) {
    std::vector<std::uint64_t> table;
    std::string packed_pages;
    for (const AtlasPage& page : pages) {
        std::string packed(ZSTD_compressBound(page.rgba.size()), 0);
        packed.resize(ZSTD_compress(packed.data(), packed.size(), page.rgba.data(), page.rgba.size(), 6));
        table.insert(table.end(),
                     {static_cast<std::uint64_t>(page.layer), static_cast<std::uint64_t>(page.page),
                      table_size(atlas) + packed_pages.size(), packed.size()});
        packed_pages += packed;
    }
    std::string whole(reinterpret_cast<const char*>(table.data()), table.size() * sizeof(std::uint64_t));
    return whole.size() == table_size(atlas) &&
           files::write(pages_path(folder, name), whole + packed_pages) &&
           files::write(index_path(folder, name), to_binary(atlas));
}

}
