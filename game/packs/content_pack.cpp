#include "game/packs/content_pack.hpp"

#include "engine/base/utf8.hpp"
#include "engine/files/digest.hpp"
#include "engine/records/json.hpp"

#include <algorithm>

namespace qf {

constexpr std::string_view approval_file = "approval.json";

bool is_plain_name(std::string_view name) {
    return !name.empty() && !name.starts_with('.') && name.find_first_of("/\\") == name.npos &&
           utf8::printable(name) == name;
}

std::string short_id(std::string_view id) { return std::string(id.substr(id.rfind('.') + 1)); }

std::optional<Vec2i> size_of_png(std::string_view png) {
    constexpr std::string_view beginning("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16);
    if (!png.starts_with(beginning) || png.size() < beginning.size() + 8) return std::nullopt;
    auto number = [&](std::size_t at) {
        std::uint32_t value = 0;
        for (std::size_t i = 0; i < 4; ++i) value = value << 8 | static_cast<unsigned char>(png[at + i]);
        return static_cast<int>(std::min(value, 1u << 30));
    };
    return Vec2i(number(16), number(20));
}

ContentPack::ContentPack(files::Path repository, std::string_view name)
    : repository_(std::move(repository)), name_(name) {}

bool ContentPack::may_be_called(std::string_view name) {
    constexpr std::size_t longest = 48;
    return !name.empty() && name.size() <= longest && name.front() >= 'a' && name.front() <= 'z' &&
           name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") == name.npos;
}

std::vector<ContentPack> ContentPack::all(const files::Path& repository) {
    std::vector<ContentPack> packs;
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(repository / "packsmith/releases", missing))
        if (ContentPack pack(repository, entry.path().filename().string()); pack.exists())
            packs.push_back(pack);
    std::ranges::sort(packs, {}, &ContentPack::name);
    return packs;
}

bool ContentPack::exists() const {
    return may_be_called(name_) && std::filesystem::is_regular_file(folder() / "pack.json");
}

std::optional<std::string> ContentPack::read(std::string_view file) const {
    const files::Path path = folder() / file;
    std::error_code missing;
    // A symbolic link could lead anywhere.
    if (!is_plain_name(file) ||
        !std::filesystem::is_regular_file(std::filesystem::symlink_status(path, missing)))
        return std::nullopt;
    return files::read(path);
}

std::optional<PackPlan> ContentPack::plan() const {
    const JsonDocument document = JsonDocument::parse(read("pack.json").value_or(""));
    PackPlan plan;
    if (document.root().kind() != JsonValue::Kind::object || !read_json(document.root(), plan))
        return std::nullopt;
    return plan;
}

std::vector<std::string> ContentPack::files() const {
    std::vector<std::string> all;
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(folder(), missing)) {
        const std::string file = entry.path().filename().string();
        if (is_plain_name(file) && file != approval_file &&
            entry.symlink_status().type() == std::filesystem::file_type::regular)
            all.push_back(file);
    }
    std::ranges::sort(all);
    return all;
}

std::string ContentPack::digest() const {
    std::string sums;
    for (const std::string& file : files()) sums += sha256(read(file).value_or("")) + "  " + file + "\n";
    return sha256(sums);
}

std::optional<PackApproval> ContentPack::approval() const {
    const auto text = read(approval_file);
    if (!text) return std::nullopt;
    return from_json<PackApproval>(*text);
}

}
