#include "engine/atlas/atlas.hpp"
#include "engine/bench/bench.hpp"
#include "game/frames/frame_set.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <set>

// Checks every painted body for what rules and views rely on.
using namespace qf;

namespace {

using Fault = std::function<void(std::string)>;

std::set<std::uint32_t> pictures_of(const Clip& clip) {
    std::set<std::uint32_t> used;
    for (const ClipFrame& frame : clip.frames) used.insert(frame.picture);
    return used;
}

void check_frames(const FrameSet& set, const Fault& fault) {
    if (set.width <= 0 || set.height <= 0) fault("has no size");
    if (set.root &&
        (set.root->x < 0 || set.root->x > set.width || set.root->y < 0 || set.root->y > set.height))
        fault("has its standing point outside of its frame");
    if (set.contact_span.value_or(1) <= 0 || set.roster_height_scale.value_or(1) <= 0 || set.roster_hover < 0)
        fault("has an invalid size or height");
    for (const Clip& clip : set.clips) {
        if (clip.frames.empty() || clip.fps <= 0)
            fault(fmt::format("{} has no frames or no speed", clip.name));
        for (const ClipFrame& frame : clip.frames)
            if (frame.duration <= 0 || frame.picture >= set.pictures.size())
                fault(fmt::format("{} has a broken frame", clip.name));
    }
    for (const BodyPicture& picture : set.pictures) {
        if (picture.strips.empty()) continue;
        std::uint8_t row = 0;
        for (std::size_t run = 4; run + 2 < picture.strips.size(); run += 3) {
            bool sorted = picture.strips[run] >= row && picture.strips[run + 1] < picture.strips[run + 2];
            if (!sorted) fault(fmt::format("{} has a broken silhouette", picture.name));
            row = picture.strips[run];
        }
        if (picture.strips.size() <= 4) fault(fmt::format("{} is empty", picture.name));
    }
}

// Creatures that announce their strikes need clips in whole ticks of 1/60 s, and a windup that begins in the
// idle pose.
void check_roster(const FrameSet& set, const Fault& fault) {
    const Clip *idle = set.find("idle"), *windup = set.find("windup"), *attack = set.find("attack"),
               *lunge = set.find("lunge");
    if (!idle || !windup || !attack || !lunge || !set.has("walk"))
        return fault("lacks a clip that the roster needs");
    for (std::string_view name : {"idle", "walk", "windup", "attack"}) {
        const Clip& clip = *set.find(name);
        bool whole = std::ranges::all_of(
            clip.frames, [](const ClipFrame& f) { return f.duration == std::floor(f.duration); });
        if (clip.fps != 60 || !whole) fault(fmt::format("{} isn't timed in ticks of 1/60 s", name));
        if (pictures_of(clip).size() < 7)
            fault(fmt::format("{} has only {} pictures", name, pictures_of(clip).size()));
    }
    if (idle->weight() < 120 || idle->weight() > 192) fault("idle doesn't take two to three seconds");
    if (windup->weight() != 36 || attack->weight() != 48)
        fault("windup or attack differs in length from those of other bodies");
    if (windup->frames[0].picture != idle->frames[0].picture)
        fault("windup doesn't begin with the idle picture");
    if (attack->frames[0].picture == windup->frames.back().picture)
        fault("attack begins with the last picture of windup");
    if (lunge->frames[0].picture == idle->frames[0].picture) fault("lunge begins with the idle picture");
}

// Where a hunter's back is in each frame, relative to the picture's centre. All classes share these points,
// so that everything attached there moves in the same way.
struct Backs {
    std::string_view clip;
    std::array<Vec2, 4> frames;
};
constexpr std::array<Backs, 8> backs{{{"idle", {{{-3, 7}, {-3.5f, 7}, {-4, 7.5f}, {-3, 7}}}},
                                      {"walk", {{{3.5f, 8.5f}, {2.5f, 7.5f}, {1.5f, 8}, {2, 7.5f}}}},
                                      {"attack", {{{-4.5f, 10.5f}, {-5, 10.5f}, {-3, 11}, {-3, 7.5f}}}},
                                      {"cast", {{{-4, 7.5f}, {-5, 7.5f}, {-6.5f, 9}, {-3, 8}}}},
                                      {"call", {{{-4, 9.5f}, {-4, 7}, {-5, 6.5f}, {-3, 7.5f}}}},
                                      {"heavy", {{{-5, 11}, {-4, 10}, {-5, 12}, {-3, 7.5f}}}},
                                      {"spin", {{{-2, 10.5f}, {-3, 9.5f}, {1, 11}, {-3, 9.5f}}}},
                                      {"dodge", {{{0.5f, 12.5f}, {2.5f, 15}, {-2, 15}, {-1.5f, 12.5f}}}}}};

void check_hunter(const FrameSet& set, const Fault& fault) {
    constexpr float loose = 1.5f;
    auto has_four = [&](std::string_view name) {
        const Clip* clip = set.find(name);
        if (clip && clip->frames.size() == 4) return true;
        fault(fmt::format("{} doesn't have four frames", name));
        return false;
    };
    has_four("death");
    for (const Backs& expected : backs) {
        if (!has_four(expected.clip)) continue;
        const std::vector<ClipFrame>& frames = set.find(expected.clip)->frames;
        for (std::size_t i = 0; i < frames.size(); ++i) {
            const Vec2 painted = set.pictures[frames[i].picture].back;
            const Vec2 off = expected.frames[i] + set.root_offset().value_or(Vec2(0)) - painted;
            if (glm::length(off) > loose)
                fault(fmt::format("{}/{}: the back is {:.1f}, {:.1f} from its anchor", expected.clip, i,
                                  off.x, off.y));
        }
    }
}

void check_all(const std::function<void(std::string_view set, std::string fault)>& report) {
    for (const FrameSet& set : frame_sets()) {
        Fault fault = [&](std::string text) { report(set.name, std::move(text)); };
        check_frames(set, fault);
        bool whole_hunter = set.name.find('/') == std::string::npos || set.name.ends_with("no_cape");
        if (set.armor_hunter_rig == HunterRig::lumen && !set.hunter_seated && whole_hunter)
            check_hunter(set, fault);
    }
    for (std::string_view name :
         {"fen_boar", "serpent", "golem", "gloamfen_stalker", "gloamfen_wisp", "shade", "marsh_drake",
          "wreck_crab", "storm_heron", "star_jelly", "frostwisp", "vitriolmoth"}) {
        for (const char* animal : {"", "_2", "_3"}) {
            std::string of_rig = std::string(name) + animal;
            Fault fault = [&](std::string text) { report(of_rig, std::move(text)); };
            if (const FrameSet* set = frame_set(of_rig))
                check_roster(*set, fault);
            else
                fault("is missing");
        }
    }
    for (std::string_view name : {"vesper_motion", "ember_drake", "gloam_eagle", "gloam_strider"})
        if (!frame_set(name)) report(name, "is missing");
}

// The atlas pages with a body's pictures: each takes a texture layer while the body is visible.
std::set<int> pages_of(const FrameSet& set, const Atlas& atlas) {
    std::set<int> pages;
    const std::string family = set.name + "/";
    for (const AtlasPicture& picture : atlas.pictures)
        if (picture.name.starts_with(family)) pages.insert(picture.page);
    return pages;
}

int show_bundles(const Arguments&) {
    const Atlas atlas = read_atlas(art_folder(), "bodies").value_or(Atlas());
    for (const FrameSet& set : frame_sets()) {
        fmt::print("{} ({} x {}, {} pictures on {} pages):", set.name, set.width, set.height,
                   set.pictures.size(), pages_of(set, atlas).size());
        for (const Clip& clip : set.clips) fmt::print(" {} {}", clip.name, clip.frames.size());
        fmt::print("\n");
    }
    int faults = 0;
    check_all([&](std::string_view set, const std::string& fault) {
        ++faults;
        fmt::print("{}: {}\n", set, fault);
    });
    fmt::print("{} bodies on {} pages, {} faults\n", frame_sets().size(), atlas.pages, faults);
    return faults > 0 ? 1 : 0;
}

void report_all(const bench::Report& report) {
    check_all(
        [&](std::string_view set, const std::string& fault) { report("art/bodies.frames", set, fault); });
}

const bench::Command bundles{"bundles", "loads every painted body and prints its clips and faults",
                             show_bundles};
const bench::Check bodies{"bodies", report_all};

}
