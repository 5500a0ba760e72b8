#include "engine/text/turns.hpp"

#include "engine/base/text_map.hpp"
#include "engine/text/lang.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <mutex>

namespace qf::lang {

std::size_t told_longest_ago(const std::vector<std::string_view>& texts) {
    static std::mutex guard;  // other threads have hunts, too
    static TextMap<std::uint64_t> told_at;
    static std::uint64_t now = 0;
    const std::lock_guard lock(guard);
    const auto oldest =
        std::ranges::min_element(texts, {}, [](std::string_view text) { return told_at[std::string(text)]; });
    told_at[std::string(*oldest)] = ++now;
    return static_cast<std::size_t>(oldest - texts.begin());
}

std::string in_turn(std::string_view key) {
    std::vector<std::string> keys{std::string(key)};
    for (int next = 2; has(fmt::format("{}_{}", key, next)); ++next)
        keys.push_back(fmt::format("{}_{}", key, next));
    return keys[told_longest_ago({keys.begin(), keys.end()})];
}

}
