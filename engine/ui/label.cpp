/*
 * Measures a text, breaks it into lines for a given width and draws them. content_width tells how
 * much room the text asks for; content_height, cuts_text and draw all get their lines from
 * `lines`, which keeps its last result in broken_. Setters that can alter the size call changed,
 * while alignment and outline affect just the drawing.
 */
#include "engine/ui/label.hpp"

#include <algorithm>
#include <cmath>

namespace qf::ui {

Label& Label::text(std::string_view text) {
    if (text_ == text) return *this;
    text_ = text;
    changed();
    return *this;
}

Label& Label::wrapped(float widest) {
    wraps_ = true;
    widest_ = widest;
    // Without a limit, content_width asks for no more than the widest word, so the label needs
    // wide_ to get the free width. A value set earlier stays.
    if (widest == 0 && wide_ == 0) wide_ = 1;
    changed();
    return *this;
}

Label& Label::max_lines(int lines) { return max_lines_ = lines, changed(), *this; }
Label& Label::shortened() { return shortens_ = true, changed(), *this; }
Label& Label::align_text(Align align) { return align_ = align, *this; }
Label& Label::size(float canvas_pixels) { return own_look().text_size = canvas_pixels, changed(), *this; }
Label& Label::outlined(float width, Color color) { return outline_ = width, outline_color_ = color, *this; }
Label& Label::line_spacing(float more) { return spacing_ = more, changed(), *this; }

TextStyle Label::style() const {
    TextStyle style = look().text_style(enabled() ? State::normal : State::disabled);
    style.outline = outline_;
    style.outline_color = outline_color_;
    style.align = align_;
    style.line_spacing = spacing_;
    return style;
}

template <class Each>
static void for_each_paragraph(std::string_view text, Each&& each) {
    // The <= gives an empty text one empty paragraph, and "a\n" two: "a" and "".
    for (std::size_t from = 0; from <= text.size();) {
        std::size_t to = std::min(text.find('\n', from), text.size());
        each(text.substr(from, to - from));
        from = to + 1;
    }
}

const std::vector<std::string>& Label::lines(float width) const {
    TextStyle with = style();
    // The result is a reference into broken_, so a later call with another width overwrites it.
    if (broken_.text == text_ && broken_.width == width && broken_.size == with.size &&
        !broken_.lines.empty())
        return broken_.lines;
    broken_ = {text_, width, with.size, {}};
    for_each_paragraph(text_, [&](std::string_view paragraph) {
        // Paragraphs share max_lines_: with 3 allowed and 2 used, the next one gets 1 and those
        // after it are dropped.
        int left = max_lines_ - static_cast<int>(broken_.lines.size());
        if (left <= 0) return;
        if (!wraps_)
            return broken_.lines.push_back(shortens_ ? qf::shortened(paragraph, with, width)
                                                     : std::string(paragraph));
        auto more = qf::wrapped(paragraph, with, width, left);
        // An empty paragraph still takes up a line, so blank lines keep their height.
        if (more.empty()) more.emplace_back();
        broken_.lines.insert(broken_.lines.end(), more.begin(), more.end());
    });
    return broken_.lines;
}

static float widest_word(std::string_view text, const TextStyle& style) {
    float widest = 0;
    for (std::size_t from = 0; from < text.size();) {
        std::size_t to = std::min(text.find_first_of(" \n", from), text.size());
        widest = std::max(widest, text_width(text.substr(from, to - from), style));
        from = to + 1;
    }
    return widest;
}

float Label::content_width() const {
    // A shortened label claims no width, since it can be cut to whatever it gets.
    if (shortens_) return 0;
    TextStyle with = style();
    if (wraps_ && widest_ == 0) return widest_word(text_, with);
    float widest = 0;
    for_each_paragraph(text_,
                       [&](std::string_view line) { widest = std::max(widest, text_width(line, with)); });
    // Rounding up keeps a text that fits from being wrapped for a fraction of a pixel: 120.3 with
    // a limit of 300 asks for 121, with a limit of 100 for 100.
    return wraps_ ? std::min(std::ceil(widest), widest_) : widest;
}

float Label::content_height(float width) const {
    return metrics(style()).line_height * static_cast<float>(lines(width).size());
}

bool Label::cuts_text() const {
    float width = rect().size.x;
    TextStyle with = style();
    constexpr float hair = 0.6f;  // letters may exceed the width by this much
    for (const std::string& line : lines(width))
        if (text_width(line, with) > width + hair) return true;
    // Leaves room for rounding: in a box 19 high, a text of 20.9 passes and one of 21 counts as
    // cut.
    return std::floor(content_height(width)) > rect().size.y + 1;
}

bool Label::shows_whole_text() const {
    const float width = rect().size.x;
    // Lines that were shortened to the width pass cuts_text, so the full text is measured here.
    return !cuts_text() && (!shortens_ || text_width(text_, style()) <= width);
}

void Label::draw(Canvas& canvas, Rect at) const {
    if (text_.empty()) return;
    TextStyle with = style();
    TextMetrics font = metrics(with);
    const auto& shown = lines(at.size.x);
    float height = font.line_height * static_cast<float>(shown.size());
    float x = align_ == Align::left ? at.pos.x : align_ == Align::center ? at.center().x : at.end().x;
    float y = at.pos.y + (wraps_ ? 0 : (at.size.y - height) / 2) + font.ascent;
    for (const std::string& line : shown) {
        canvas.text(line, {x, y}, with);
        y += font.line_height;
    }
}

}
