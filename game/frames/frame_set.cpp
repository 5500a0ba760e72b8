#include "game/frames/frame_set.hpp"

#include "engine/atlas/atlas.hpp"
#include "engine/base/log.hpp"
#include "engine/records/binary.hpp"

#include <unordered_map>

namespace qf {

float Clip::weight() const {
    float sum = 0;
    for (const ClipFrame& frame : frames) sum += frame.duration;
    return sum;
}

const Clip* FrameSet::find(std::string_view clip) const {
    for (const Clip& known : clips)
        if (known.name == clip) return &known;
    return nullptr;
}

const Clip* FrameSet::clip_or_donor(std::string_view clip) const {
    if (const Clip* own = find(clip)) return own;
    for (std::string_view name : {"walk", "fly", "idle"})
        if (const Clip* donor = find(name); donor && !donor->frames.empty()) return donor;
    const Clip* first = nullptr;
    for (const Clip& other : clips)
        if (!other.frames.empty() && (!first || other.name < first->name)) first = &other;
    return first;
}

std::optional<Vec2> FrameSet::root_offset() const {
    if (!root) return std::nullopt;
    return size() * 0.5f - Vec2(*root);
}

std::span<const FrameSet> frame_sets() {
    static const std::vector<FrameSet> sets = [] {
        files::Path path = art_folder() / "bodies.frames";
        auto read = from_binary<std::vector<FrameSet>>(files::read(path).value_or(""));
        if (!read) log::error(path.string() + ": cannot be read; bodies will be invisible");
        return read.value_or(std::vector<FrameSet>());
    }();
    return sets;
}

const FrameSet* frame_set(std::string_view name) {
    static const auto sets = [] {
        std::unordered_map<std::string_view, const FrameSet*> found;
        for (const FrameSet& set : frame_sets()) found.emplace(set.name, &set);
        return found;
    }();
    auto found = sets.find(name);
    return found == sets.end() ? nullptr : found->second;
}

}
