#include "engine/atlas/atlas.hpp"

#include "engine/atlas/page_file.hpp"
#include "engine/records/binary.hpp"

#include <algorithm>
#include <atomic>
#include <future>
#include <thread>

namespace qf {

namespace {

files::Path index_path(const files::Path& folder, std::string_view name) {
    return folder / (std::string(name) + ".atlas");
}
files::Path pages_folder(const files::Path& folder, std::string_view name) {
    return folder / (std::string(name) + ".pages");
}

}

files::Path art_folder() { return files::program_folder() / "art"; }

std::optional<Atlas> read_atlas(const files::Path& folder, std::string_view name) {
    auto bytes = files::read(index_path(folder, name));
    return bytes ? from_binary<Atlas>(*bytes) : std::nullopt;
}

std::optional<AtlasPage> read_page(const files::Path& folder, std::string_view name, const Atlas& atlas,
                                   int page) {
    const auto file = files::read(pages_folder(folder, name) / std::to_string(page));
    return file ? unpacked(*file, atlas) : std::nullopt;
}

bool write_atlas(const files::Path& folder, std::string_view name, const Atlas& atlas,
                 const std::function<AtlasPage(int page)>& painted) {
    const files::Path own = pages_folder(folder, name);
    std::error_code ignored;
    std::filesystem::remove_all(own, ignored);  // there may have been more pages
    std::atomic<int> next = 0;
    const auto write_some = [&] {
        bool whole = true;
        for (int page; (page = next++) < atlas.pages;)
            whole &= files::write(own / std::to_string(page), packed(painted(page), atlas.page_size));
        return whole;
    };
    std::vector<std::future<bool>> hands;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        hands.push_back(std::async(std::launch::async, write_some));
    bool whole = true;
    for (std::future<bool>& hand : hands) whole &= hand.get();
    return whole && files::write(index_path(folder, name), to_binary(atlas));
}

}
