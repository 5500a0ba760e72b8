#pragma once

#include "engine/base/geometry.hpp"
#include "engine/records/fields.hpp"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What rules must know about a body's look: clips, sizes, the point where it stands, and the silhouettes that
// shots hit. The painter writes these records beside its pictures; a host without a display reads them, too.
//
// All lengths are logical pixels. A frame set never changes and exists until the program ends, so bodies keep
// a pointer to it, and two bodies of one kind share the same set.
namespace qf {

// A point of a body that faces right, relative to the point where it stands.
struct BodyPoint {
    float x = 0, y = 0;

    operator Vec2() const { return {x, y}; }
    FIELDS(x, y)
};

// One painted picture. Several frames may show it.
struct BodyPicture {
    std::string name;  // "walk/3": the atlas calls it "bodies/SET/walk/3"
    // The silhouette in rows of one logical pixel: left, top, right, bottom, then row, left, right for each
    // run, relative to the frame's upper left corner. Without any bytes, the body is hit as a circle.
    std::vector<std::uint8_t> strips;
    std::vector<BodyPoint> paws;  // where it touches the ground, for shadows under a large body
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

// The skeleton to which a hunter's equipment is fitted.
WORDS(HunterRig, (none, ""), baseline, lumen);

struct FrameSet {
    std::string name;
    float width = 0, height = 0;  // of every frame
    std::vector<Clip> clips;
    std::vector<BodyPicture> pictures;

    // --- placement ---
    std::optional<BodyPoint> root;  // the point on the ground, relative to the frame's upper left corner
    float idle_top = 0;             // rows above the art in the first idle frame
    // A large body is scaled until this width is twice its radius.
    std::optional<float> contact_span;
    float contact_lift = 0;
    // Stretches a creature upwards. Its movements are all in its pictures.
    std::optional<float> roster_height_scale;
    float roster_hover = 0;
    bool capture_ground_root = false;  // when captured, it stands on its feet like the wild one

    // --- colour ---
    bool authored_palette = false;               // never tinted
    std::optional<float> species_tint_strength;  // tinted this far towards its species
    bool baked_spirit_motion = false;            // its floating is part of its pictures

    // --- hunters ---
    HunterRig armor_hunter_rig = HunterRig::none;
    bool archer_hunter = false, hunter_seated = false;

    const Clip* find(std::string_view clip) const;
    bool has(std::string_view clip) const { return find(clip) != nullptr; }
    // The clip, or the one that replaces it: walk, fly, idle, otherwise the first by name. Null only if there
    // are no frames.
    const Clip* clip_or_donor(std::string_view clip) const;
    Vec2 size() const { return {width, height}; }
    // Returns the way from the body's foot to the frame's centre.
    std::optional<Vec2> root_offset() const;

    FIELDS(name, width, height, clips, pictures, root, idle_top, contact_span, contact_lift,
           roster_height_scale, roster_hover, capture_ground_root, authored_palette, species_tint_strength,
           baked_spirit_motion, armor_hunter_rig, archer_hunter, hunter_seated)
};

// Returns a painted body by name ("fen_boar"), or null if there is none. Names from saves and peers are safe.
const FrameSet* frame_set(std::string_view name);
std::span<const FrameSet> frame_sets();

}
