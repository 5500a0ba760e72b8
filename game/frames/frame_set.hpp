#pragma once

#include "engine/base/geometry.hpp"
#include "engine/records/fields.hpp"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What a body looks like, as far as rules must know it: clips, sizes, the point where it stands, silhouettes
// that shots hit. The painter writes these records beside its pictures; a host without a display reads them
// just the same.
//
// All lengths are logical pixels. A frame set never changes and lives as long as the program, so bodies keep
// its address, and two bodies of one kind hold the same one.
namespace qf {

// A point of a body that faces right, counted from the point where it stands.
struct BodyPoint {
    float x = 0, y = 0;

    operator Vec2() const { return {x, y}; }
    FIELDS(x, y)
};

// One painted picture. Several frames may show it.
struct BodyPicture {
    std::string name;  // "walk/3": the atlas calls it "bodies/SET/walk/3"
    // The silhouette in rows of one logical pixel: left, top, right, bottom, then row, left, right for each
    // run, from the frame's upper left corner. No bytes at all: the body is hit as a circle.
    std::vector<std::uint8_t> strips;
    std::vector<BodyPoint> paws;  // where it presses the ground, for shadows under a large body
    BodyPoint hand, blade, back;  // of a hunter: what it holds, and what hangs on it

    FIELDS(name, strips, paws, hand, blade, back)
};

struct ClipFrame {
    std::uint32_t picture = 0;
    float duration = 1;  // a weight: the frame shows for duration / fps seconds

    FIELDS(picture, duration)
};

struct Clip {
    std::string name;
    float fps = 8;
    bool loop = true;
    std::vector<ClipFrame> frames;

    float weight() const;  // of all frames together
    float seconds() const { return weight() / fps; }
    FIELDS(name, fps, loop, frames)
};

// Which skeleton a hunter's worn things are fitted to.
enum class HunterRig { none, baseline, lumen };
template <>
inline constexpr std::array<std::string_view, 3> words<HunterRig>{"", "baseline", "lumen"};

struct FrameSet {
    std::string name;
    float width = 0, height = 0;  // of every frame
    std::vector<Clip> clips;
    std::vector<BodyPicture> pictures;

    // --- placement ---
    std::optional<BodyPoint> root;  // the point that stands on the ground, from the frame's upper left corner
    float idle_top = 0;             // rows above the art in the first idle frame
    std::optional<float> contact_span;  // a large body is scaled until this width fills its radius twice
    float contact_lift = 0;
    // Stretches a creature upwards; it also moves by its pictures alone.
    std::optional<float> roster_height_scale;
    float roster_hover = 0;
    bool capture_ground_root = false;  // a captured one stands on its feet as the wild one does

    // --- colour ---
    bool authored_palette = false;               // never tinted
    std::optional<float> species_tint_strength;  // tinted this far towards its species
    bool baked_spirit_motion = false;            // floats by its pictures alone

    // --- hunters ---
    HunterRig armor_hunter_rig = HunterRig::none;
    bool archer_hunter = false, hunter_seated = false;

    const Clip* find(std::string_view clip) const;
    bool has(std::string_view clip) const { return find(clip) != nullptr; }
    // The clip, or the one that stands in for it: walk, fly,
    // idle, else the first by name. Null only without any frame.
    const Clip* clip_or_donor(std::string_view clip) const;
    Vec2 size() const { return {width, height}; }
    // From the standing point to the frame's middle.
    std::optional<Vec2> root_offset() const;

    FIELDS(name, width, height, clips, pictures, root, idle_top, contact_span, contact_lift,
           roster_height_scale, roster_hover, capture_ground_root, authored_palette, species_tint_strength,
           baked_spirit_motion, armor_hunter_rig, archer_hunter, hunter_seated)
};

// A painted body by name ("fen_boar"); null when there is
// none. Names from a save or a peer may be asked for safely.
const FrameSet* frame_set(std::string_view name);
std::span<const FrameSet> frame_sets();

}
