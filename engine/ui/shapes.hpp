#pragma once

#include "engine/ui/control.hpp"

// Controls that only display something.
namespace qf::ui {

// A line between two parts of a page; vertical ones are for rows.
class Separator : public Fluent<Separator> {
public:
    explicit Separator(bool is_vertical = false) : is_vertical_(is_vertical) { use_look("Separator"); }

protected:
    float content_width() const override { return is_vertical_ ? room : 0; }
    float content_height(float) const override { return is_vertical_ ? 0 : room; }
    void draw(Canvas& canvas, Rect at) const override {
        Vec2 middle = glm::floor(at.center());
        Rect line = is_vertical_ ? Rect{{middle.x, at.pos.y}, {1, at.size.y}}
                                 : Rect{{at.pos.x, middle.y}, {at.size.x, 1}};
        canvas.rect(line, look().box[State::normal].fill);
    }

private:
    static constexpr float room = 5;
    bool is_vertical_;
};

class ColorRect : public Fluent<ColorRect> {
public:
    explicit ColorRect(Color fill) : fill_(fill) {}
    ColorRect& fill(Color fill) { return fill_ = fill, *this; }

protected:
    void draw(Canvas& canvas, Rect at) const override { canvas.rect(at, fill_); }

private:
    Color fill_;
};

// A picture in its own size, or scaled to its place in one of several ways.
class TextureRect : public Fluent<TextureRect> {
public:
    enum class Fit { own_size, whole, cover, stretch };
    explicit TextureRect(const Picture& picture, Fit fit = Fit::own_size) : picture_(picture), fit_(fit) {}
    TextureRect& picture(const Picture& picture) { return picture_ = picture, changed(), *this; }
    TextureRect& tint(Color tint) { return tint_ = tint, *this; }

protected:
    float content_width() const override { return fit_ == Fit::own_size ? picture_.size.x : 0; }
    float content_height(float) const override { return fit_ == Fit::own_size ? picture_.size.y : 0; }
    bool clips() const override { return fit_ == Fit::cover; }
    void draw(Canvas& canvas, Rect at) const override;

private:
    Picture picture_;
    Fit fit_;
    Color tint_;
};

// Shows progress, optionally with a text on top.
class ProgressBar : public Fluent<ProgressBar> {
public:
    explicit ProgressBar(float share = 0) : share_(share) { use_look("ProgressBar"); }
    ProgressBar(std::int64_t done, std::int64_t all)
        : ProgressBar(static_cast<float>(done) / static_cast<float>(all)) {}
    ProgressBar& share(float share) { return share_ = share, *this; }
    ProgressBar& text(std::string_view text) { return text_ = text, changed(), *this; }
    std::string_view shown_text() const override { return text_; }
    bool cuts_text() const override;

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void draw(Canvas& canvas, Rect at) const override;

private:
    float share_;
    std::string text_;
};

// Calls a function to draw itself: a chart, a skill tree, a map.
class Drawing : public Fluent<Drawing> {
public:
    explicit Drawing(std::function<void(Canvas& canvas, Rect at)> draw) : draw_(std::move(draw)) {}

protected:
    void draw(Canvas& canvas, Rect at) const override { draw_(canvas, at); }

private:
    std::function<void(Canvas&, Rect)> draw_;
};

}
