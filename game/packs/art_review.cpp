#include "game/packs/art_review.hpp"

#include "engine/records/json.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace qf {

void ArtReview::close(std::string_view why) {
    atlas_ = {};
    note_ = why;
    has_sheet_ = false;
    choose(0);
}

void ArtReview::open(const files::Path& bundle, const std::string& art_id) {
    const std::string name = short_id(art_id);
    const files::Path folder = bundle / "art" / (is_plain_name(name) ? name : "-"),
                      file = folder / "atlas.json";
    const std::string text = files::read(file).value_or("");
    if (text.empty())
        return close(fmt::format("no atlas at {} — the build did not bake this entry", file.string()));
    const JsonDocument document = JsonDocument::parse(text);
    PackArtAtlas atlas;
    if (document.root().kind() != JsonValue::Kind::object || !read_json(document.root(), atlas))
        return close("atlas.json is not readable JSON");
    atlas_ = std::move(atlas);
    has_sheet_ = is_plain_name(atlas_.albedo) && show_sheet_(folder / atlas_.albedo);
    note_ = fmt::format("{} · {} clip(s) · {} blocker(s)", name, atlas_.clips.size(), atlas_.blockers.size());
    if (!atlas_.anchor.empty()) note_ += fmt::format(" · anchor {}", atlas_.anchor);
    choose(0);
}

void ArtReview::choose(std::size_t clip) {
    clip_ = clip, frame_ = 0, frame_s_ = 0;
    show_frame();
}

const PackArtAtlas::Clip* ArtReview::clip() const {
    return clip_ < atlas_.clips.size() ? &atlas_.clips[clip_] : nullptr;
}

std::vector<std::string> ArtReview::clip_lines() const {
    std::vector<std::string> lines;
    for (const PackArtAtlas::Clip& clip : atlas_.clips)
        lines.push_back(fmt::format("{} — {} frame(s) @ {} fps{}", clip.name, clip.frames.size(),
                                    clip.fps ? fmt::format("{}", *clip.fps) : "?",
                                    clip.loop.value_or(false) ? " · loops" : ""));
    return lines;
}

void ArtReview::show_frame() {
    const PackArtAtlas::Clip* clip = this->clip();
    if (!has_sheet_ || !clip || clip->rects.empty()) {
        part_ = {}, frame_note_ = "no frames";
        return;
    }
    frame_ %= clip->rects.size();
    const std::vector<double>& rect = clip->rects[frame_];
    if (rect.size() < 4) return;
    part_ = {Vec2(rect[0], rect[1]), Vec2(rect[2], rect[3])};
    frame_note_ =
        fmt::format("{}  {}/{}  {:.0f}x{:.0f}", clip->name, frame_ + 1, clip->rects.size(), rect[2], rect[3]);
}

void ArtReview::step(double seconds) {
    const PackArtAtlas::Clip* clip = this->clip();
    if (!playing || !has_sheet_ || !clip || clip->rects.size() < 2) return;
    const double periods = frame_ < clip->frame_ticks.size() ? std::max(clip->frame_ticks[frame_], 1.0) : 1;
    frame_s_ += seconds;
    constexpr double rounding = 1e-9;  // so that 3 x 0.1 counts as 0.3
    if (frame_s_ + rounding < periods / std::max(clip->fps.value_or(10), 1.0)) return;
    frame_s_ = 0;
    if (++frame_ == clip->rects.size() && !clip->loop.value_or(true)) --frame_;
    show_frame();
}

}
