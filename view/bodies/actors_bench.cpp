/*
 * Draws sheets of actors in still poses, to check their foot points, armour and hit shapes by eye.
 * `draw_actors` reads the options and picks a sheet: all clips of one actor, or a single pose of
 * each. Both sheets ask `Shelves` for a free spot and leave the actor itself to `show`, which
 * draws body, armour, strips and the foot's cross in that order, so that the marks stay on top.
 */
#include "engine/canvas/scene.hpp"
#include "game/frames/actor_frames.hpp"
#include "view/bodies/body_pictures.hpp"

#include <algorithm>
#include <sstream>

// Every actor with its foot point; `--strips` adds the silhouettes that shots hit. `--body fen_boar` shows
// all clips of one, and `--worn mirebound_boots,gloamhide_vest` dresses a hunter.
using namespace qf;

namespace {

constexpr Color mark(0xff6a5c), hit(0x7fe7ff, 0.35f);
constexpr float margin = 6, caption = 9;

struct ActorDetails {
    bool strips = false;
    std::vector<std::string> worn;  // pieces of armour
};

void show(Canvas& canvas, AnimState anim, Vec2 foot, const ActorDetails& shown) {
    BodyPlace place;
    align_root(place, anim.set(), 0);
    const FrameSet* whole = anim.set();
    // `whole` was taken before this, because the armour below is looked up by the full frames and
    // not by the body that replaces them.
    if (!shown.worn.empty()) anim.wear(hunter_body_frames(whole, whole->hunter_seated, true));
    draw_body(canvas, anim, place, foot);
    for (const std::string& piece : shown.worn) {
        // Each piece is put on a copy, so all share the pose of `anim` and don't replace one
        // another.
        AnimState armor = anim;
        armor.wear(armor_frames(whole, piece));
        draw_body(canvas, armor, place, foot);
    }
    const BodyPicture* body = anim.body();
    Vec2 corner = foot + place.offset - anim.set()->size() * 0.5f;
    // After four leading entries, strips come in threes: row, left and right. The check on `run +
    // 2` skips an incomplete one: with 10 entries, runs start at 4 and 7.
    for (std::size_t run = 4; shown.strips && body && run + 2 < body->strips.size(); run += 3) {
        float row = body->strips[run], left = body->strips[run + 1], right = body->strips[run + 2];
        canvas.rect({corner + Vec2(left, row), {right - left, 1}}, hit);
    }
    canvas.line(foot - Vec2(2, 0), foot + Vec2(2, 0), mark);
    canvas.line(foot - Vec2(0, 2), foot + Vec2(0, 2), mark);
}

// Fills rows from the left; each row is as high as its tallest item.
class Shelves {
public:
    explicit Shelves(float width) : width_(width) {}
    Vec2 place(Vec2 size) {
        // An item wider than the sheet is still placed, at the start of a row, and juts out.
        if (at_.x + size.x > width_) next_row();
        Vec2 placed = at_;
        at_.x += size.x + margin;
        height_ = std::max(height_, size.y);
        return placed;
    }
    // The old height has to be added before it is reset for the new row.
    void next_row() { at_ = {margin, at_.y + height_ + margin}, height_ = 0; }

private:
    float width_, height_ = 0;
    Vec2 at_{margin, margin};
};

void all_actors(Canvas& canvas, const ActorDetails& shown) {
    std::vector<const FrameSet*> sets;
    // Sets with a slash in their name are left out of this sheet.
    for (const FrameSet& set : frame_sets())
        if (set.name.find('/') == std::string::npos) sets.push_back(&set);
    // Similar heights end up side by side, which wastes little room in the rows.
    std::ranges::stable_sort(sets, {}, [](const FrameSet* set) { return set->height; });
    Shelves shelves(canvas.size().x - margin);
    for (const FrameSet* set : sets) {
        AnimState anim(set);
        // An estimate of 3.7 pixels a letter keeps captions apart: a name of 20 letters reserves
        // 74, even if its actor is narrower.
        float name_width = 3.7f * static_cast<float>(set->name.size());
        Vec2 at = shelves.place({std::max(set->width, name_width), set->height + caption});
        // A set without a root is placed by its middle.
        show(canvas, anim, at + (set->root ? Vec2(*set->root) : set->size() * 0.5f), shown);
        canvas.text(set->name, at + Vec2(0, set->height + caption - 2), {.size = 7, .color = bench::pale});
    }
}

void all_clips(Canvas& canvas, const FrameSet& set, const ActorDetails& shown) {
    Shelves shelves(canvas.size().x - margin);
    for (const Clip& clip : set.clips) {
        for (std::size_t i = 0; i < clip.frames.size(); ++i) {
            // A fresh state for each frame, held at index `i`, shows the clip as a row of stills.
            AnimState anim(&set);
            anim.play(clip.name);
            anim.hold(static_cast<int>(i));
            Vec2 at = shelves.place(set.size() + Vec2(0, caption));
            show(canvas, anim, at + (set.root ? Vec2(*set.root) : set.size() * 0.5f), shown);
            if (i == 0)
                canvas.text(clip.name, at + Vec2(0, set.height + caption - 2),
                            {.size = 7, .color = bench::pale});
        }
        shelves.next_row();
    }
}

void draw_actors(Canvas& canvas, const Arguments& arguments) {
    canvas.rect({{0, 0}, canvas.size()}, bench::ground);
    ActorDetails shown{.strips = arguments.has("strips")};
    std::istringstream worn(arguments.option("worn"));
    // Pieces are drawn in the order given, so a later one covers those before it.
    for (std::string piece; std::getline(worn, piece, ',');) shown.worn.push_back(piece);
    // If no set is found, the sheet of all actors is drawn instead.
    if (const FrameSet* one = frame_set(arguments.option("body"))) return all_clips(canvas, *one, shown);
    all_actors(canvas, shown);
}

const bench::Scene actors{"actors", draw_actors};

}
