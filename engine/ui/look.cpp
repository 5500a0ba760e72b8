/*
 * Draws the plates behind controls and keeps the named looks that they are drawn from. A Box
 * paints its fill in bands, then its edges, then the diagonals at its corners, unless a paint
 * function replaces all of this. The theme is made once, by the function that a ThemeMaker has
 * stored in maker, and stays constant from then on.
 */
#include "engine/ui/look.hpp"

namespace qf::ui {

// Calls `each` with rectangles that fill the box. Rows near a cut corner are shorter.
template <class Each>
static void for_bands(Rect at, int cut, Each&& each) {
    // With a cut of 3, the rows are inset by 3, 2 and 1 pixels from the outer edge inwards. The
    // last rectangle fills the rows between.
    for (int row = 0; row < cut; ++row) {
        float inset = static_cast<float>(cut - row);
        each(Rect{at.pos + Vec2(inset, row), {at.size.x - 2 * inset, 1}});
        each(Rect{{at.pos.x + inset, at.end().y - static_cast<float>(row) - 1}, {at.size.x - 2 * inset, 1}});
    }
    float cut_rows = static_cast<float>(cut);
    each(Rect{at.pos + Vec2(0, cut_rows), {at.size.x, at.size.y - 2 * cut_rows}});
}

void Box::draw(Canvas& canvas, Rect at) const {
    if (paint) return paint(canvas, at);
    // A radius of 4 cuts 3 pixels; 0 and 1 both leave the corners square.
    const int cut = std::max(radius - 1, 0);
    if (fill.a > 0) for_bands(at, cut, [&](Rect band) { canvas.rect(band, fill); });
    if (edge.a <= 0) return;

    const float inset = static_cast<float>(cut);
    const Vec2 end = at.end();
    auto level = [&](float y, float width) {
        if (width > 0) canvas.rect({{at.pos.x + inset, y}, {at.size.x - 2 * inset, width}}, edge);
    };
    auto upright = [&](float x, float width) {
        // Starts below the cut corner or the upper edge, whichever reaches further, so that no
        // corner pixel is painted twice when the edge is translucent.
        float top = std::max(inset, border.top), bottom = std::max(inset, border.bottom);
        if (width > 0) canvas.rect({{x, at.pos.y + top}, {width, at.size.y - top - bottom}}, edge);
    };
    level(at.pos.y, border.top);
    level(end.y - border.bottom, border.bottom);
    upright(at.pos.x, border.left);
    upright(end.x - border.right, border.right);

    // Each dot lies on the first or last pixel of a band: with a cut of 3, they are at 1, 2 and 2,
    // 1 from the corner. They are drawn just where both adjoining edges have a width.
    for (int step = 1; step < cut; ++step) {  // the diagonal between two edges
        float x = static_cast<float>(step), y = static_cast<float>(cut - step);
        auto dot = [&](float left, float top, bool meet) {
            if (meet) canvas.rect({{left, top}, {1, 1}}, edge);
        };
        dot(at.pos.x + x, at.pos.y + y, border.left > 0 && border.top > 0);
        dot(end.x - x - 1, at.pos.y + y, border.right > 0 && border.top > 0);
        dot(at.pos.x + x, end.y - y - 1, border.left > 0 && border.bottom > 0);
        dot(end.x - x - 1, end.y - y - 1, border.right > 0 && border.bottom > 0);
    }
}

TextStyle Look::text_style(State state) const {
    return {.font = font, .size = text_size, .color = text[state]};
}

void Look::all_boxes(const Box& same) {
    // fill overwrites every state, so the focus box is saved and put back.
    Box focus = box[State::focus];
    box.fill(same);
    box[State::focus] = focus;
}

void Look::all_texts(Color color) { text.fill(color); }

Look& Theme::add(std::string_view name, std::string_view like) {
    // A copy, so later changes to `like` don't carry over. An unknown name there starts from the
    // plain look, and adding an existing name replaces its look.
    Look start = like.empty() ? Look{} : look(like);
    return looks_.insert_or_assign(std::string(name), start).first->second;
}

const Look& Theme::look(std::string_view name) const {
    static const Look plain;
    auto found = looks_.find(name);
    return found == looks_.end() ? plain : found->second;
}

static std::function<Theme()>& maker() {
    // Being local to a function, it is created on first use, so a ThemeMaker in any file can
    // register during static initialisation, whatever the order of the files.
    static std::function<Theme()> make = [] { return Theme(); };
    return make;
}

const Theme& theme() {
    // A ThemeMaker constructed after this has run no longer has an effect.
    static const Theme made = maker()();
    return made;
}

ThemeMaker::ThemeMaker(std::function<Theme()> make) { maker() = std::move(make); }

}
