#include "engine/atlas/atlas.hpp"

#include "engine/atlas/page_file.hpp"
#include "engine/files/fetched.hpp"
#include "engine/jobs/parallel_for.hpp"
#include "engine/records/binary.hpp"

#include <atomic>
#include <thread>

namespace qf {

namespace {

files::Path index_path(const files::Path& folder, std::string_view name) {
    return folder / (std::string(name) + ".atlas");
}
files::Path pages_folder(const files::Path& folder, std::string_view name) {
    return folder / (std::string(name) + ".pages");
}
files::Path page_path(const files::Path& folder, std::string_view name, int page) {
    return pages_folder(folder, name) / std::to_string(page);
}

}

files::Path art_folder() { return files::program_folder() / "art"; }

std::optional<Atlas> read_atlas(const files::Path& folder, std::string_view name) {
    auto bytes = files::read(index_path(folder, name));
    return bytes ? from_binary<Atlas>(*bytes) : std::nullopt;
}

bool is_page_fetched(const files::Path& folder, std::string_view name, int page) {
    return files::is_fetched(page_path(folder, name, page));
}

std::optional<AtlasPage> read_page(const files::Path& folder, std::string_view name, const Atlas& atlas,
                                   int page) {
    const auto file = files::read(page_path(folder, name, page));
    return file ? unpacked(*file, atlas) : std::nullopt;
}

bool write_atlas(const files::Path& folder, std::string_view name, const Atlas& atlas,
                 const std::function<AtlasPage(int page)>& painted) {
    std::error_code ignored;
    // An older version may have had more pages.
    std::filesystem::remove_all(pages_folder(folder, name), ignored);
    std::atomic<bool> whole = true;
    parallel_for(static_cast<std::size_t>(atlas.pages), static_cast<int>(std::thread::hardware_concurrency()),
                 [&](std::size_t i) {
                     const int page = static_cast<int>(i);
                     const std::string file = packed(painted(page), atlas.page_size);
                     if (!files::write(page_path(folder, name, page), file)) whole = false;
                 });
    return whole && files::write(index_path(folder, name), to_binary(atlas));
}

}
