/*
 * Checks how text is broken into lines, shortened and placed on the canvas. The first tests call
 * the layout functions directly and derive their limits from text_width(), so they hold for any
 * font metrics. The others draw through frame() and look at the pixels, either at the rectangle
 * that shown() finds or at the whole image.
 */
#include "engine/canvas/text_style.hpp"
#include "tests/engine/canvas/frame.hpp"

using namespace qf;

using Lines = std::vector<std::string>;

TEST(Text, breaks_at_spaces_and_where_it_must) {
    const TextStyle style{.size = 10};
    auto width = [&](std::string_view text) { return text_width(text, style); };
    struct Case {
        std::string text;
        float width;
        int max_lines;
        Lines lines;
    };
    // A limit 0.1 below the width of "one two" forces a break that the exact width does not.
    // Spaces at a break disappear, while an empty line stays. Words that are too long break
    // between characters, not bytes, and even width 0 leaves one character on each line. The last
    // permitted line ends in "…" whenever text was left out, even if its own words fit.
    const Case cases[] = {
        {"", 50, 9, {""}},
        {"one two three", width("one two"), 9, {"one two", "three"}},
        {"one two three", width("one two") - 0.1f, 9, {"one", "two", "three"}},
        {"one  two", width("one "), 9, {"one", "two"}},
        {"first\n\nthird", 500, 9, {"first", "", "third"}},
        {"Não", width("Nã") + 0.1f, 9, {"Nã", "o"}},
        {"abc", 0, 9, {"a", "b", "c"}},
        {"one two three", width("two…") + 0.1f, 2, {"one", "two…"}},
        {"one\ntwo", 500, 1, {"one…"}},
        {"exactly enough", width("exactly enough"), 1, {"exactly enough"}},
    };
    for (const Case& one : cases)
        EXPECT_EQ(wrapped(one.text, style, one.width, one.max_lines), one.lines) << one.text;
}

TEST(Text, is_shortened_to_its_width) {
    const TextStyle style{.font = Font::heading, .size = 12};
    EXPECT_EQ(shortened("Short", style, 200), "Short");
    std::string cut = shortened("A long name of a hunter", style, 60);
    EXPECT_TRUE(cut.ends_with("…"));
    EXPECT_LE(text_width(cut, style), 60);
    // The ellipsis stays even where the width is too small for it, so the result can be wider than
    // asked.
    EXPECT_EQ(shortened("Anything", style, 1), "…");
}

using TextFrameTest = FrameTest;

// The rectangle covered by a text's pixels.
static Rect shown(const Pixels& pixels) {
    // These start values lie beyond the opposite ends, so the first bright pixel replaces both.
    Vec2 from(1e6f), to(-1);
    for (int y = 0; y < pixels.size.y; ++y)
        for (int x = 0; x < pixels.size.x; ++x) {
            if (pixels.at(x, y).r < 0.3f) continue;
            from = glm::min(from, Vec2(x, y));
            // The far edge of a pixel is one further than its index. A single bright pixel
            // therefore gives a size of 1 by 1.
            to = glm::max(to, Vec2(x + 1, y + 1));
        }
    return {from, to - from};
}

TEST_F(TextFrameTest, stands_on_its_base_line_at_any_window_scale) {
    // The window grows with the scale while the canvas stays 64 by 36, so one canvas unit covers
    // as many pixels as the scale says.
    for (int scale : {1, 2, 3}) {
        for (Align align : {Align::left, Align::center, Align::right}) {
            Pixels seen =
                frame([&](Canvas& canvas) { canvas.text("HIH", {32, 20}, {.size = 8, .align = align}); },
                      {{64 * scale, 36 * scale}, {64, 36}});
            Rect place = shown(seen);
            auto factor = static_cast<float>(scale);
            float width = text_width("HIH", {.size = 8});
            // The given x is the start, middle or end of the text. For a width of 20 the left edge
            // would be at 32, 22 or 12.
            float left = align == Align::left ? 32 : align == Align::center ? 32 - width / 2 : 32 - width;
            // No letter of "HIH" reaches below the base line, so the lowest bright row ends
            // exactly there, for example at 60 for scale 3.
            EXPECT_EQ(place.end().y, 20 * factor);
            EXPECT_NEAR(place.size.y, 0.7f * 8 * factor, 1.5f);  // aligned to whole pixels
            EXPECT_NEAR(place.center().x, (left + width / 2) * factor, 1.0f);
        }
    }
}

// We draw characters that the fonts lack. Each must differ from the box for unknown letters.
TEST_F(TextFrameTest, shows_characters_that_the_fonts_lack) {
    auto look = [&](std::string_view sign) {
        return frame([&](Canvas& canvas) { canvas.text(sign, {10, 28}, {.size = 24}); }).rgba;
    };
    // Place and size are the same for all signs, so two images can only differ by the character
    // drawn.
    const auto unknown = look("\u4e00");
    for (const char* sign :
         {"→", "←", "↑", "↓", "↔", "⇄", "✓", "✗", "★", "✦", "◆", "◇", "◈", "⟡", "▸", "⚔", "⚗", "⚠", "≤", "≥"})
        EXPECT_NE(look(sign), unknown) << sign;
    EXPECT_NE(look(" "), unknown);
}
