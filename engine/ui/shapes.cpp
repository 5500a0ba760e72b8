#include "engine/ui/shapes.hpp"

#include <algorithm>
#include <cmath>

namespace qf::ui {

void TextureRect::draw(Canvas& canvas, Rect at) const {
    if (!picture_) return;
    if (fit_ == Fit::stretch) return canvas.draw(picture_, at, tint_);
    Vec2 scales = at.size / picture_.size;
    float scale = 1;
    if (fit_ == Fit::whole) scale = std::min(scales.x, scales.y);
    if (fit_ == Fit::cover) scale = std::max(scales.x, scales.y);
    Vec2 size = picture_.size * scale;
    auto scope = canvas.push();
    if (fit_ == Fit::cover) canvas.clip(at);
    canvas.draw(picture_, {glm::floor(at.pos + (at.size - size) * 0.5f), size}, tint_);
}

float ProgressBar::content_width() const {
    return text_width(text_, look().text_style()) + look().box[State::normal].margin.sum().x;
}

float ProgressBar::content_height(float) const {
    float text = text_.empty() ? 0 : metrics(look().text_style()).line_height;
    return text + look().box[State::normal].margin.sum().y;
}

bool ProgressBar::cuts_text() const { return content_width() > rect().size.x + 1; }

void ProgressBar::draw(Canvas& canvas, Rect at) const {
    const Box& track = look().box[State::normal];
    track.draw(canvas, at);
    Rect inner = track.border.inside(at);
    inner.size.x = std::floor(inner.size.x * std::clamp(share_, 0.0f, 1.0f) + 0.5f);
    if (inner.size.x > 0) theme().look("ProgressFill").box[State::normal].draw(canvas, inner);
    if (text_.empty()) return;
    TextStyle style = look().text_style();
    style.align = Align::center;
    TextMetrics font = metrics(style);
    canvas.text(text_, {at.center().x, at.center().y - font.line_height / 2 + font.ascent}, style);
}

}
