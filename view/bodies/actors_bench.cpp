#include "engine/canvas/scene.hpp"
#include "view/bodies/body_pictures.hpp"

#include <algorithm>

// Every actor with its foot point and the silhouette that
// shots hit. `--body fen_boar` shows all clips of one.
using namespace qf;

namespace {

constexpr Color ground(0x323d55), pale(0xd8d2c4), mark(0xff6a5c), hit(0x7fe7ff, 0.35f);
constexpr float margin = 6, caption = 9;

void show(Canvas& canvas, const AnimState& anim, Vec2 foot, bool strips) {
    BodyPlace place;
    align_root(place, anim.set(), 0);
    draw_body(canvas, anim, place, foot);
    const BodyPicture* body = anim.body();
    Vec2 corner = foot + place.offset - anim.set()->size() * 0.5f;
    for (std::size_t run = 4; strips && body && run + 2 < body->strips.size(); run += 3) {
        float row = body->strips[run], left = body->strips[run + 1], right = body->strips[run + 2];
        canvas.rect({corner + Vec2(left, row), {right - left, 1}}, hit);
    }
    canvas.line(foot - Vec2(2, 0), foot + Vec2(2, 0), mark);
    canvas.line(foot - Vec2(0, 2), foot + Vec2(0, 2), mark);
}

// Fills rows from the left, each as high as its tallest.
class Shelves {
public:
    explicit Shelves(float width) : width_(width) {}
    Vec2 place(Vec2 size) {
        if (at_.x + size.x > width_) next_row();
        Vec2 placed = at_;
        at_.x += size.x + margin;
        height_ = std::max(height_, size.y);
        return placed;
    }
    void next_row() { at_ = {margin, at_.y + height_ + margin}, height_ = 0; }

private:
    float width_, height_ = 0;
    Vec2 at_{margin, margin};
};

void all_actors(Canvas& canvas, bool strips) {
    std::vector<const FrameSet*> sets;
    for (const FrameSet& set : frame_sets())
        if (set.name.find('/') == std::string::npos) sets.push_back(&set);
    std::ranges::stable_sort(sets, {}, [](const FrameSet* set) { return set->height; });
    Shelves shelves(canvas.size().x - margin);
    for (const FrameSet* set : sets) {
        AnimState anim(set);
        Vec2 at = shelves.place(set->size() + Vec2(0, caption));
        show(canvas, anim, at + (set->root ? Vec2(*set->root) : set->size() * 0.5f), strips);
        canvas.text(set->name, at + Vec2(0, set->height + caption - 2), {.size = 7, .color = pale});
    }
}

void all_clips(Canvas& canvas, const FrameSet& set, bool strips) {
    Shelves shelves(canvas.size().x - margin);
    for (const Clip& clip : set.clips) {
        for (std::size_t i = 0; i < clip.frames.size(); ++i) {
            AnimState anim(&set);
            anim.play(clip.name);
            anim.hold(static_cast<int>(i));
            Vec2 at = shelves.place(set.size() + Vec2(0, caption));
            show(canvas, anim, at + (set.root ? Vec2(*set.root) : set.size() * 0.5f), strips);
            if (i == 0)
                canvas.text(clip.name, at + Vec2(0, set.height + caption - 2), {.size = 7, .color = pale});
        }
        shelves.next_row();
    }
}

const bench::Scene actors{"actors", [](Canvas& canvas, const bench::Arguments& arguments) {
                              canvas.rect({{0, 0}, canvas.size()}, ground);
                              bool strips = arguments.has("strips");
                              if (const FrameSet* one = frame_set(arguments.option("body")))
                                  all_clips(canvas, *one, strips);
                              else
                                  all_actors(canvas, strips);
                          }};

}
