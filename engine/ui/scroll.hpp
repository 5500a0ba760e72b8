#pragma once

#include "engine/ui/control.hpp"

namespace qf::ui {

// Shows a part of content that is higher than itself. It follows the focus, and has a bar if not everything
// fits. As long as nothing visible in it can have the focus, it takes that itself, and keys scroll it.
class Scroll : public Fluent<Scroll> {
public:
    Scroll() { stops_pointer_ = true; }

    Scroll& key_step(float step) { return step_ = step, *this; }

    // Makes it as high as its content, but at most this high.
    Scroll& grows_to(float height) { return highest_ = height, *this; }

    float offset() const { return offset_; }
    float range() const;           // the largest offset
    void scroll_to(float offset);  // also works before the first layout
    bool move(Way way);            // by one step; false at the end, and for left and right
    void reveal(Rect canvas_rect);
    void pull(Vec2 moved);  // by a finger on the content

    bool takes_drags() const override { return dragging_; }  // on its bar
    bool takes_focus() const override;
    bool press(Vec2 at) override;
    void drag(Vec2 at) override;
    void release(Vec2, bool) override { dragging_ = false; }
    void pointer_moved_to(Vec2 at) override { pointer_ = at; }
    bool wheel(Vec2 at, float notches) override;
    bool command(Command command, bool repeated) override;

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void arrange() override;
    void copy_state(const Control& before) override;
    void draw_over(Canvas& canvas, Rect at) const override;
    bool clips() const override { return true; }

private:
    Rect bar(Rect at) const;
    Rect thumb(Rect at) const;

    bool dragging_ = false;
    float step_ = 20, highest_ = 0, offset_ = 0, whole_height_ = 0, grabbed_at_ = 0;
    Vec2 pointer_{0, 0};
};

}
