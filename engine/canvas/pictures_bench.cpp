/*
 * Draws a sheet of all pictures of one atlas whose names start with the given word, in rows from
 * left to right. It reads the atlas file itself to get the list of names, then fetches each
 * picture through picture(), as other drawing code would.
 */
#include "engine/atlas/atlas.hpp"
#include "engine/canvas/scene.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

// `workbench shot pictures bodies/fen_boar` shows all painted pictures whose names start with that.
namespace qf {

namespace {

void draw_pictures(Canvas& canvas, const Arguments& arguments) {
    canvas.rect({{0, 0}, canvas.size()}, bench::ground);
    // "bodies/fen_boar" gives the atlas "bodies". Without a slash, the word is the atlas name and
    // all its pictures match.
    std::string wanted = arguments.word(1), atlas_name = wanted.substr(0, wanted.find('/'));
    auto atlas = read_atlas(art_folder(), atlas_name);
    if (!atlas) {
        canvas.text(fmt::format("There is no atlas \"{}\"", atlas_name), {20, 30}, {.color = bench::pale});
        return;
    }
    auto zoom = static_cast<float>(std::max(arguments.number("zoom", 1), 0.1));
    Vec2 pen(6, 6);
    float row = 0;
    for (const AtlasPicture& entry : atlas->pictures) {
        std::string name = atlas_name + "/" + entry.name;
        if (!name.starts_with(wanted)) continue;
        Picture shown = picture(name);
        Vec2 size = shown.size * zoom;
        // Starts a new row, 4 below the tallest picture of the last one, and resets the row
        // height. A picture wider than the canvas stays where it is if it is the first in its row,
        // since a new row wouldn't help.
        if (pen.x + size.x > canvas.size().x && pen.x > 6) pen = {6, pen.y + std::exchange(row, 0.0f) + 4};
        Vec2 foot = pen + shown.root * zoom;
        // Marks the ground at the height of the picture's root, which shows whether the root is
        // set well.
        canvas.line({pen.x, foot.y}, {pen.x + size.x, foot.y}, bench::line);
        canvas.sprite(shown, foot, {.scale = Vec2(zoom)});
        pen.x += size.x + 4;
        row = std::max(row, size.y);
    }
}

const bench::Scene painted{"pictures", draw_pictures};

}

}
