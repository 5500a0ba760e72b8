#include "engine/records/binary.hpp"
#include "paint/bodies/body.hpp"
#include "paint/toolbox/fingerprint.hpp"
#include "paint/toolbox/subject.hpp"

#include <map>

// Passes the actors to the painter, and writes what the rules need to know about their pictures.
namespace qf::paint {

Clip clip(std::string name, int frames, float fps, bool loop) {
    Clip made{std::move(name), fps, loop, {}};
    made.frames.resize(static_cast<std::size_t>(frames));
    return made;
}

Clip clip(std::string name, std::initializer_list<float> durations, float fps, bool loop) {
    Clip made{std::move(name), fps, loop, {}};
    for (float duration : durations) made.frames.push_back({0, duration});
    return made;
}

namespace {

// Bodies that appear in every hunt come first, so that few pages hold them all.
std::vector<Body> all_bodies() {
    std::vector<Body> all;
    for (auto family :
         {hunters, roster, mounts, small_actors, townsfolk, wagons, dressed_hunters, dragons, bosses})
        std::ranges::move(family(), std::back_inserter(all));
    return all;
}

// Calls `visit` with every frame of a body, in the order in which its pictures are painted.
void each_frame(const Body& body, const std::function<void(const Moment&, std::size_t clip)>& visit) {
    for (std::size_t index = 0; index < body.set.clips.size(); ++index) {
        const Clip& clip = body.set.clips[index];
        float whole = 0, before = 0;
        for (const ClipFrame& frame : clip.frames) whole += frame.duration;
        if (!clip.loop) whole -= clip.frames.back().duration;
        for (std::size_t i = 0; i < clip.frames.size(); ++i) {
            visit({clip.name, static_cast<int>(i), whole > 0 ? before / whole : 0}, index);
            before += clip.frames[i].duration;
        }
    }
}

std::vector<Order> plan() {
    std::vector<Order> orders;
    for (const Body& body : all_bodies())
        each_frame(body, [&](const Moment& moment, std::size_t) {
            std::string name =
                body.set.name + "/" + std::string(moment.clip) + "/" + std::to_string(moment.frame);
            if (body.draw) {
                orders.push_back({name,
                                  [draw = body.draw, clip = std::string(moment.clip), frame = moment.frame] {
                                      return draw({clip, frame});
                                  },
                                  "", ""});
                return;
            }
            auto model = std::make_shared<const ClayModel>(body.pose(moment));
            orders.push_back(
                {name, [model, view = body.view] { return paint(*model, view).finish("", view.density); },
                 fingerprint(description(*model, body.view)), "paint/toolbox/clay_paint.cpp"});
        });
    return orders;
}

// --- data for the rules ---

struct Bounds {
    Vec2i from{0, 0}, to{0, 0};  // pixels from the foot
};

Bounds bounds_of(std::span<const Picture> pictures) {
    Bounds all;
    for (const Picture& picture : pictures) {
        all.from = glm::min(all.from, -picture.foot);
        all.to = glm::max(all.to, Vec2i(picture.colors.width(), picture.colors.height()) - picture.foot);
    }
    return all;
}

// The silhouette in rows of one logical pixel, two of the picture.
std::vector<std::uint8_t> strips_of(const Picture& picture, Vec2i root) {
    constexpr int unit = 2;
    auto filled = [&](int x, int y) {  // at least half of the little square
        Vec2i at = Vec2i(x, y) * unit - root + picture.foot;
        return picture.colors.solid(at.x, at.y) + picture.colors.solid(at.x + 1, at.y) +
                   picture.colors.solid(at.x, at.y + 1) + picture.colors.solid(at.x + 1, at.y + 1) >=
               2;
    };
    Vec2i from = glm::max((root - picture.foot) / unit, Vec2i(0));
    Vec2i to =
        glm::min((root - picture.foot + Vec2i(picture.colors.width(), picture.colors.height())) / unit + 1,
                 Vec2i(255));
    std::vector<std::uint8_t> runs;
    Vec2i low(255), high(0);
    for (int y = from.y; y < to.y; ++y)
        for (int x = from.x; x < to.x; ++x) {
            if (!filled(x, y)) continue;
            int start = x;
            while (x < to.x && filled(x, y)) ++x;
            for (int value : {y, start, x}) runs.push_back(static_cast<std::uint8_t>(value));
            low = glm::min(low, Vec2i(start, y));
            high = glm::max(high, Vec2i(x, y + 1));
        }
    if (runs.empty()) return {0, 0, 0, 0};  // nothing visible, so nothing can be hit
    std::vector<std::uint8_t> strips;
    for (int value : {low.x, low.y, high.x, high.y}) strips.push_back(static_cast<std::uint8_t>(value));
    strips.insert(strips.end(), runs.begin(), runs.end());
    return strips;
}

BodyPicture describe(const Body& body, const Moment& moment, const Picture& picture, Vec2i root) {
    BodyPicture described;
    described.name = picture.name.substr(body.set.name.size() + 1);
    if (body.draw || body.view.only_layer >= 0) return described;  // never hit by itself
    described.strips = strips_of(picture, root);
    for (const auto& [name, place] : body.pose(moment).marks) {
        Vec2 point = body.view.project(place);
        BodyPoint at{std::round(point.x * 2) / 2, std::round(point.y * 2) / 2};
        if (name == "hand" || name == "mouth") described.hand = at;  // a dragon strikes with its breath
        if (name == "blade") described.blade = at;
        if (name == "back") described.back = at;
        if (name.starts_with("paw")) described.paws.push_back(at);
    }
    return described;
}

FrameSet described(const Body& body, std::span<const Picture> pictures) {
    FrameSet set = body.set;
    if (!set.root && !body.draw) {
        Bounds room = bounds_of(pictures);
        Vec2i before = (1 - room.from) / 2, after = (room.to + 1) / 2;  // logical, rounded outwards
        int half = std::max(before.x, after.x);  // a body that turns round keeps its feet where they are
        if (body.ridden) before.y = after.y = std::max(before.y, after.y);
        set.root = {static_cast<float>(half), static_cast<float>(before.y)};
        set.width = static_cast<float>(2 * half), set.height = static_cast<float>(before.y + after.y);
    }
    Vec2i root(Vec2(set.root.value_or(BodyPoint{})) * body.view.density);
    // Equal frames share one picture.
    std::map<std::pair<std::string, std::pair<int, int>>, std::uint32_t> known;
    std::size_t next = 0;
    each_frame(body, [&](const Moment& moment, std::size_t clip) {
        const Picture& picture = pictures[next++];
        auto [same, is_new] = known.emplace(
            std::pair(fingerprint(picture), std::pair(picture.foot.x, picture.foot.y)), set.pictures.size());
        if (is_new) set.pictures.push_back(describe(body, moment, picture, root));
        set.clips[clip].frames[static_cast<std::size_t>(moment.frame)].picture = same->second;
        if (moment.is("idle") && moment.frame == 0)
            set.idle_top = static_cast<float>(root.y - picture.foot.y) / 2;
    });
    return set;
}

bool write_frames(const files::Path& art, std::span<const Picture> pictures) {
    std::vector<FrameSet> sets;
    for (const Body& body : all_bodies()) {
        std::size_t frames = 0;
        for (const Clip& clip : body.set.clips) frames += clip.frames.size();
        sets.push_back(described(body, pictures.first(frames)));
        pictures = pictures.subspan(frames);
    }
    return files::write(art / "bodies.frames", to_binary(sets));
}

const Subject bodies{"bodies", plan, write_frames};

}

}
