/*
 * Measures and places the visible children of each kind of container. Rows, columns and grids
 * describe their children as Needs and let `distributed` divide the length between them; the
 * others place children straight from their minimum sizes or anchors. Heights depend on widths, so
 * widths are settled first. Arranging repeats the computation used for measuring, now with the
 * final size in rect_, so both must stay in step. Hidden children take neither room nor a gap.
 */
#include "engine/ui/containers.hpp"

#include <algorithm>
#include <cmath>

namespace qf::ui {

std::vector<float> distributed(float length, std::span<const Need> needs) {
    std::vector<float> parts(needs.size());
    std::vector<bool> sharing(needs.size());
    float shares = 0, free = length;
    for (std::size_t i = 0; i < needs.size(); ++i) {
        sharing[i] = needs[i].share > 0;
        if (sharing[i])
            shares += needs[i].share;
        else
            free -= parts[i] = needs[i].least;
    }
    // A control that needs more than its part gets what it needs, and the others share the rest again.
    for (bool settled = false; !settled;) {
        // Fixing one control at its minimum leaves less per share for the others, so one that
        // passed earlier may now fall short. The loop ends because each further pass needs at
        // least one more control to be fixed.
        settled = true;
        for (std::size_t i = 0; i < needs.size(); ++i) {
            // Example: length 100 and needs {30, 0}, {50, 1}, {10, 1} leave 70 free, 35 per share.
            // The second needs 50 and is fixed, the third gets the remaining 20. If the length is
            // too short, all end at their minimum and the sum exceeds the length.
            if (!sharing[i] || free * needs[i].share / shares >= needs[i].least) continue;
            sharing[i] = settled = false;
            shares -= needs[i].share;
            free -= parts[i] = needs[i].least;
        }
    }
    float so_far = 0, given = 0;
    for (std::size_t i = 0; i < needs.size(); ++i) {
        if (!sharing[i]) continue;
        so_far += free * needs[i].share / shares;
        // Rounds the running end, not each part, so that errors don't add up: 10 pixels in three
        // equal shares end at 3, 7 and 10, which gives parts of 3, 4 and 3.
        parts[i] = std::floor(so_far + 0.5f) - given;
        given += parts[i];
    }
    return parts;
}

// Keeps the order of the children, so callers can match the results of `distributed` to them by
// counting. The container still owns them.
static std::vector<Control*> visible_children(const Control& container) {
    std::vector<Control*> visible;
    for (const auto& child : container.children())
        if (child->visible()) visible.push_back(child.get());
    return visible;
}

// Three children with a gap of 4 need 8. The test also keeps the unsigned `count - 1` from
// wrapping around when there are none.
static float gaps(std::size_t count, float gap) {
    return count > 1 ? gap * static_cast<float>(count - 1) : 0;
}

// --- Row ---

float Row::content_width() const {
    float width = 0;
    auto row = visible_children(*this);
    for (const Control* child : row) width += child->min_width();
    return width + gaps(row.size(), gap_);
}

std::vector<float> Row::widths(float width) const {
    std::vector<Need> needs;
    for (const Control* child : visible_children(*this))
        needs.push_back({child->min_width(), child->wide_share()});
    return distributed(width - gaps(needs.size(), gap_), needs);
}

// Wrapped text gets higher in a narrow part, so the width must be divided before any height is
// measured.
float Row::content_height(float width) const {
    std::vector<float> parts = widths(width);
    float highest = 0;
    std::size_t index = 0;
    for (const Control* child : visible_children(*this))
        highest = std::max(highest, height_in(*child, parts[index++]));
    return highest;
}

void Row::arrange() {
    std::vector<float> parts = widths(rect_.size.x);
    float x = 0;
    std::size_t index = 0;
    for (Control* child : visible_children(*this)) {
        float width = parts[index++];
        place_in(*child, {{x, 0}, {width, rect_.size.y}});
        x += width + gap_;
    }
}

// --- Column ---

float Column::content_height(float width) const {
    // Only the height is summed here; the width is the base class's, that of the widest child.
    float height = 0;
    auto column = visible_children(*this);
    for (const Control* child : column) height += height_in(*child, width);
    return height + gaps(column.size(), gap_);
}

// For a height of 100, a gap of 4 and two children that need 20 each, the second one tall: 96 is
// left after the gap, the first gets 20 and the second 76, starting at 24.
void Column::arrange() {
    std::vector<Need> needs;
    auto column = visible_children(*this);
    for (const Control* child : column)
        needs.push_back({height_in(*child, rect_.size.x), child->tall_share()});
    std::vector<float> parts = distributed(rect_.size.y - gaps(needs.size(), gap_), needs);
    float y = 0;
    for (std::size_t i = 0; i < column.size(); ++i) {
        place_in(*column[i], {{0, y}, {rect_.size.x, parts[i]}});
        y += parts[i] + gap_;
    }
}

// --- Grid ---

std::vector<Control*> Grid::cells() const { return visible_children(*this); }

std::vector<Need> Grid::column_needs() const {
    std::vector<Need> needs(columns_);
    std::size_t index = 0;
    for (const Control* cell : cells()) {
        // Cells are counted without the hidden ones, so hiding one moves all later cells forward.
        // The count is divided by columns_, which must therefore be at least 1.
        Need& column = needs[index++ % columns_];
        column.least = std::max(column.least, cell->min_width());
        column.share = std::max(column.share, cell->wide_share());
    }
    return needs;
}

float Grid::content_width() const {
    // Counts the gaps of all columns, even of those that no cell reaches.
    float width = gaps(columns_, gap_.x);
    for (const Need& column : column_needs()) width += column.least;
    return width;
}

std::vector<float> Grid::widths(float width) const {
    return distributed(width - gaps(columns_, gap_.x), column_needs());
}

std::vector<Need> Grid::row_needs(std::span<const float> widths) const {
    std::vector<Need> rows;
    std::size_t index = 0;
    for (const Control* cell : cells()) {
        // The first cell of each row adds its entry, so `rows.back()` always exists below.
        if (index % columns_ == 0) rows.emplace_back();
        rows.back().least = std::max(rows.back().least, height_in(*cell, widths[index % columns_]));
        rows.back().share = std::max(rows.back().share, cell->tall_share());
        ++index;
    }
    return rows;
}

float Grid::content_height(float width) const {
    std::vector<Need> rows = row_needs(widths(width));
    float height = gaps(rows.size(), gap_.y);
    for (const Need& row : rows) height += row.least;
    return height;
}

void Grid::arrange() {
    std::vector<float> horizontal = widths(rect_.size.x);
    std::vector<Need> rows = row_needs(horizontal);
    std::vector<float> vertical = distributed(rect_.size.y - gaps(rows.size(), gap_.y), rows);
    Vec2 at{0, 0};
    std::size_t index = 0;
    for (Control* cell : cells()) {
        std::size_t column = index % columns_, row = index / columns_;
        place_in(*cell, {at, {horizontal[column], vertical[row]}});
        at.x += horizontal[column] + gap_.x;
        // `row` was computed before the index advanced, so this still adds the height of the row
        // just finished.
        if (++index % columns_ == 0) at = {0, at.y + vertical[row] + gap_.y};
    }
}

// --- Flow ---

template <class Each>
float Flow::walk(float width, Each&& each) const {
    // Measuring and arranging both use this walk, with different callbacks, so that they break
    // lines at the same places.
    Vec2 at{0, 0};
    float line_height = 0;
    for (Control* child : visible_children(*this)) {
        Vec2 size{std::min(child->min_width(), width), 0};
        size.y = child->min_height(size.x);
        // The first child of a line never wraps, or one as wide as the line would leave an empty
        // line above it. With a width of 100, a gap of 4 and children of 40, 40 and 30, the third
        // would reach from 88 to 118 and starts a new line.
        if (at.x > 0 && at.x + size.x > width) at = {0, at.y + line_height + gap_.y}, line_height = 0;
        each(*child, Rect{at, size});
        at.x += size.x + gap_.x;
        line_height = std::max(line_height, size.y);
    }
    // The height of the last line hasn't been added to `at.y` yet.
    return at.y + line_height;
}

float Flow::content_height(float width) const {
    return walk(width, [](Control&, Rect) {});
}

void Flow::arrange() {
    walk(rect_.size.x, [](Control& child, Rect rect) { child.place(rect); });
}

// --- containers without a line or grid ---

void Center::arrange() {
    for (Control* child : visible_children(*this)) {
        float width = std::min(child->min_width(), rect_.size.x);
        Vec2 size{width, std::min(child->min_height(width), rect_.size.y)};
        // An odd remainder goes to the right and bottom: 51 free pixels give an offset of 25.
        child->place({glm::floor((rect_.size - size) * 0.5f), size});
    }
}

void Layer::arrange() {
    for (Control* child : visible_children(*this)) {
        const Anchor& anchor = child->anchor();
        Vec2 from = anchor.from * rect_.size + anchor.from_offset;
        Vec2 to = anchor.to * rect_.size + anchor.to_offset;
        Vec2 size = glm::max(to - from, Vec2(0));
        size.x = std::max(size.x, child->min_width());
        size.y = std::max(size.y, child->min_height(size.x));
        // Moves the control back by the part of its growth that `grow` asks for. At the upper
        // right corner of a layer 200 wide, a control that needs 50 grows from 0 to 50 with a
        // `grow` of 1, so it starts at 150.
        child->place({from - (size - (to - from)) * anchor.grow, size});
    }
}

}
