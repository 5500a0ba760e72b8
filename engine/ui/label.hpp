#pragma once

#include "engine/ui/control.hpp"

namespace qf::ui {

// A text. It is as wide as its line, unless it may be wrapped or shortened.
class Label : public Fluent<Label> {
public:
    explicit Label(std::string_view text = "") : text_(text) { use_look("Label"); }

    Label& text(std::string_view text);
    const std::string& text() const { return text_; }

    Label& wrapped(float widest = 0);  // between words; `widest` 0: uses the free width
    Label& max_lines(int lines);       // ends in an ellipsis after that
    Label& shortened();                // ends in an ellipsis if it doesn't fit
    Label& align_text(Align align);
    Label& size(float canvas_pixels);
    Label& outlined(float width, Color color);
    Label& line_spacing(float more);

    std::string_view shown_text() const override { return text_; }
    bool cuts_text() const override;
    bool shows_whole_text() const override;

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void draw(Canvas& canvas, Rect at) const override;

private:
    TextStyle style() const;
    const std::vector<std::string>& lines(float width) const;

    std::string text_;
    bool wraps_ = false, shortens_ = false;
    int max_lines_ = 1000;
    float widest_ = 0, outline_ = 0, spacing_ = 0;
    Color outline_color_;
    Align align_ = Align::left;

    struct Broken {
        std::string text;
        float width = -1, size = 0;
        std::vector<std::string> lines;
    };
    mutable Broken broken_;  // the lines from the last time it was wrapped
};

}
