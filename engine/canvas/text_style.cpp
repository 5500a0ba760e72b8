/*
 * Measures UTF-8 text and breaks or shortens it to a width, working on views into the caller's
 * text and copying only finished lines. Letter advances are summed at the font's own scale and
 * then multiplied by the style's size. Wrapping splits at line feeds first, then takes one line
 * after another from each paragraph. If text remains at the last permitted line, that line goes
 * through the same code that shortens single lines.
 */
#include "engine/canvas/text_style.hpp"

#include "engine/base/utf8.hpp"
#include "engine/canvas/fonts.hpp"

namespace qf {

namespace {

constexpr std::string_view ellipsis = "…";

// The number of bytes at the start of the text that fit into `width`.
std::size_t fitting(std::string_view text, const TextStyle& style, float width) {
    std::string_view rest = text;
    float pen = 0;
    while (!rest.empty()) {
        // Taken before utf8::next removes the letter from rest, so a cut falls in front of the
        // letter that is too wide and never inside its bytes.
        std::size_t before = text.size() - rest.size();
        pen += letter_advance(style.font, utf8::next(rest));
        if (pen * style.size > width) return before;
    }
    return text.size();
}

std::string_view without_last_spaces(std::string_view text) {
    std::size_t last = text.find_last_not_of(' ');
    return text.substr(0, last == std::string_view::npos ? 0 : last + 1);
}

// Removes the first line from a paragraph and returns it.
std::string_view next_line(std::string_view& text, const TextStyle& style, float width) {
    std::size_t end = fitting(text, style, width);
    // A cut inside a word moves back to the last space. If four letters of "ab cd" fit, end goes
    // from 4 to 2: the line is "ab", and "cd" remains. A space at index 0 doesn't count, as the
    // line would be empty.
    if (end < text.size() && text[end] != ' ') {
        std::size_t space = text.substr(0, end).rfind(' ');
        if (space != std::string_view::npos && space > 0) end = space;
    }
    // Taking one letter anyway makes sure that the text gets shorter. Otherwise wrapped would add
    // empty lines until it reached max_lines.
    if (end == 0 && !text.empty()) {  // not even one letter fits
        std::string_view rest = text;
        utf8::next(rest);
        end = text.size() - rest.size();
    }
    std::string_view line = text.substr(0, end);
    text.remove_prefix(end);
    // If only spaces are left, the search returns npos, and std::min turns that into removing them
    // all.
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    return without_last_spaces(line);
}

}

TextMetrics metrics(const TextStyle& style) {
    const FontLines& lines = font_lines(style.font);
    return {lines.ascent * style.size, lines.descent * style.size,
            lines.line_height * style.size + style.line_spacing};
}

float text_width(std::string_view text, const TextStyle& style) {
    float width = 0;
    while (!text.empty()) width += letter_advance(style.font, utf8::next(text));
    return width * style.size;
}

std::string shortened(std::string_view text, const TextStyle& style, float width) {
    if (text_width(text, style) <= width) return std::string(text);
    std::size_t end = fitting(text, style, width - text_width(ellipsis, style));
    return std::string(without_last_spaces(text.substr(0, end))) + std::string(ellipsis);
}

std::vector<std::string> wrapped(std::string_view text, const TextStyle& style, float width, int max_lines) {
    std::vector<std::string> lines;
    // Starts as true so that an empty text still gives one empty line. A line feed at the end adds
    // one, too.
    bool more = true;
    while (more && static_cast<int>(lines.size()) < max_lines) {
        std::size_t end = text.find('\n');
        std::string_view paragraph = text.substr(0, end);
        more = end != std::string_view::npos;
        text.remove_prefix(more ? end + 1 : text.size());
        do {
            bool last = static_cast<int>(lines.size()) + 1 == max_lines;
            std::string_view rest = paragraph, line = next_line(rest, style, width);
            // A paragraph with more to come is passed on whole, so the cut may fall inside a word
            // instead of at the last space. If only later paragraphs are lost, the line itself may
            // fit, so the ellipsis is added by hand.
            if (last && (!rest.empty() || more)) {
                // The rest is cut off, so the line ends in an ellipsis.
                std::string cut =
                    rest.empty() ? std::string(line) + std::string(ellipsis) : std::string(paragraph);
                lines.push_back(shortened(cut, style, width));
                return lines;
            }
            lines.emplace_back(line);
            paragraph = rest;
        } while (!paragraph.empty());
    }
    return lines;
}

}
