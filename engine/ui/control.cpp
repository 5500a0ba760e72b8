/*
 * Implements what all controls share: the tree, handles, highlighting, measuring, placing and
 * drawing. Parents own their children, and a removed control is handed to the Interface, if there
 * is one, to be destroyed later. Changes that affect sizes raise a global version, which outdates
 * every cached minimum size. Placing then runs from parent to child: `place` stores the rectangle
 * and `arrange` passes cells on to the children. Drawing goes down the same tree, adding up the
 * positions relative to each parent.
 */
#include "engine/ui/control.hpp"

#include "engine/ui/interface.hpp"

#include <algorithm>
#include <cmath>
#include <typeinfo>
#include <utility>

namespace qf::ui {

const std::string& Neighbours::of(Way way) const {
    switch (way) {
        case Way::up: return up;
        case Way::down: return down;
        case Way::left: return left;
        default: return right;
    }
}

Anchor Anchor::all(Sides margin) {
    return {{0, 0}, {1, 1}, {margin.left, margin.top}, {-margin.right, -margin.bottom}, {0, 0}};
}

// Both points coincide, so the control gets its minimum size. With `grow` equal to the share it
// extends inwards; a share of {0.5, 0.5} centres it.
Anchor Anchor::point(Vec2 share, Vec2 offset) { return {share, share, offset, offset, share}; }

Control::~Control() {
    if (handle_) *handle_ = nullptr;
}

const std::shared_ptr<Control*>& Control::handle_place() {
    // All handles to a control share this one cell, made on first use, so a single write redirects
    // or clears them all.
    if (!handle_) handle_ = std::make_shared<Control*>(this);
    return handle_;
}

// --- the tree ---

void Control::adopt(std::unique_ptr<Control> child) {
    Control& entering = *child;
    entering.parent_ = this;
    children_.push_back(std::move(child));
    changed();
    // Comes last, so that `attached` already finds the parent and its place among the children.
    entering.attached();
}

void Control::replace(Control& before) {
    // The types must match exactly, since `copy_state` expects a control of its own type.
    if (typeid(*this) != typeid(before)) return;
    copy_state(before);
    opacity_ = before.opacity_;
    // Hover and focus move only together with the handles. If something already refers to the new
    // control, its own cell stays and the old control keeps these.
    if (handle_ || !before.handle_ || !passes_on_handles()) return;
    // Moving the cell empties the old control's pointer, so its destructor won't clear the handles
    // that now lead here.
    handle_ = std::move(before.handle_);
    *handle_ = this;
    hovered_ = before.hovered_;
    focused_ = before.focused_;
    focus_shown_ = before.focus_shown_;
}

// Handles no longer lead to it, though its event handlers may still be running.
void Control::forget() {
    // The flags below are reset directly, so no highlight handler is called for a control that is
    // going away.
    if (handle_) *handle_ = nullptr;
    handle_.reset();
    hovered_ = focused_ = focus_shown_ = false;
    for (const auto& child : children_) child->forget();
}

void Control::uncover(const std::vector<Rect>& areas, float seconds) {
    constexpr float faint = 0.5f, per_second = 4;  // what it says can still be read
    const Rect here = canvas_rect();
    const bool covers = std::ranges::any_of(areas, [&](const Rect& area) { return here.overlaps(area); });
    // Fading between full and faint takes an eighth of a second: a difference of 0.5 at 4 per
    // second.
    opacity_ = std::clamp(opacity_ + (covers ? -per_second : per_second) * seconds, faint, 1.0f);
}

void Control::remove() {
    if (!parent_) return;
    auto& siblings = parent_->children_;
    auto place = std::find_if(siblings.begin(), siblings.end(),
                              [&](const auto& child) { return child.get() == this; });
    if (place == siblings.end()) return;
    // Holds the control while its place in the list is erased. Without an interface it is
    // destroyed when this function returns, so a caller mustn't use it afterwards.
    std::unique_ptr<Control> gone = std::move(*place);
    siblings.erase(place);
    Interface* interface = parent_->interface();
    parent_->changed();
    parent_ = nullptr;
    if (interface) interface->destroy_later(std::move(gone));
}

void Control::clear() {
    while (!children_.empty()) children_.back()->remove();
}

Interface* Control::interface() const {
    const Control* root = this;
    while (root->parent_) root = root->parent_;
    return root->interface_;
}

bool Control::inside(const Control& other) const {
    for (const Control* control = this; control; control = control->parent_)
        if (control == &other) return true;
    return false;
}

// --- state ---

void Control::show(bool visible) {
    if (visible_ == visible) return;
    visible_ = visible;
    changed();
}

void Control::enable(bool enabled) { enabled_ = enabled; }

bool Control::shown() const {
    for (const Control* control = this; control; control = control->parent_)
        if (!control->visible_) return false;
    return true;
}

void Control::focus() {
    if (Interface* interface_above = interface()) interface_above->focus(this);
}

void Control::set_hovered(bool hovered) {
    // A focused control is already highlighted, so the pointer coming or going changes nothing for
    // the handler.
    if (std::exchange(hovered_, hovered) == hovered || focused_) return;
    // Calls a copy, so that the handler may replace on_highlight_ while it is running.
    if (auto tell = on_highlight_) tell(hovered);
}

void Control::set_focused(bool focused, bool shown) {
    focused_ = focused;
    focus_shown_ = shown;
    focus_changed(focused);
    if (hovered_) return;
    if (auto tell = on_highlight_) tell(focused);
}

void Control::use_look(std::string_view name) {
    look_ = &theme().look(name);
    // `look` prefers the control's own copy, which would otherwise hide the new look.
    own_look_.reset();
}

Look& Control::own_look() {
    if (!own_look_) own_look_ = std::make_unique<Look>(*look_);
    return *own_look_;
}

// --- placement ---

// Increases with every change that may affect the layout anywhere. Sizes measured before that are outdated.
static std::uint64_t layout_version = 1;
std::uint64_t current_layout_version() { return layout_version; }
// One counter serves all controls, so a change needn't be reported up the tree. It starts at 1,
// which makes the initial 0 in Measured count as outdated.
void Control::changed() { ++layout_version; }

float Control::min_width() const {
    if (exact_size_) return exact_size_->x;
    if (width_.version != layout_version)
        width_ = {layout_version, 0, std::ceil(std::max(min_size_.x, content_width()))};
    return width_.result;
}

float Control::min_height(float width) const {
    if (exact_size_) return exact_size_->y;
    // Remembers the height for one width only; asking for another measures again.
    if (height_.version != layout_version || height_.width != width)
        height_ = {layout_version, width, std::ceil(std::max(min_size_.y, content_height(width)))};
    return height_.result;
}

// Must choose the same width as `place_in`: a child that needs 50 and doesn't fill its cell of 80
// is measured at 50, or its wrapped text would get the wrong height.
float Control::height_in(const Control& child, float cell_width) {
    bool fills = child.horizontal_ == Placing::fill && !child.exact_size_;
    return child.min_height(fills ? cell_width : std::min(cell_width, child.min_width()));
}

float Control::content_width() const {
    float widest = 0;
    for (const auto& child : children_)
        if (child->visible_) widest = std::max(widest, child->min_width());
    return widest + margins().sum().x;
}

float Control::content_height(float width) const {
    Vec2 around = margins().sum();
    float highest = 0;
    for (const auto& child : children_)
        if (child->visible_) highest = std::max(highest, height_in(*child, width - around.x));
    return highest + around.y;
}

void Control::arrange() {
    Rect inner = margins().inside({{0, 0}, rect_.size});
    for (const auto& child : children_)
        if (child->visible_) place_in(*child, inner);
}

static float start_in(float space, float size, Placing placing) {
    if (placing == Placing::center) return std::floor((space - size) / 2);
    return placing == Placing::end ? space - size : 0;
}

void Control::place_in(Control& child, Rect cell) const {
    Vec2 size = cell.size;
    // An exact size overrides `fill`, but no child gets larger than its cell.
    if (child.exact_size_ || child.horizontal_ != Placing::fill)
        size.x = std::min(cell.size.x, child.min_width());
    // Uses the width chosen just above, as the height depends on it.
    if (child.exact_size_ || child.vertical_ != Placing::fill)
        size.y = std::min(cell.size.y, child.min_height(size.x));
    Vec2 offset{start_in(cell.size.x, size.x, child.horizontal_),
                start_in(cell.size.y, size.y, child.vertical_)};
    child.place({cell.pos + offset, size});
}

void Control::place(Rect rect) {
    rect_ = {glm::floor(rect.pos + 0.5f), glm::floor(rect.size + 0.5f)};
    arrange();
}

Rect Control::canvas_rect() const {
    Rect rect = rect_;
    // An ancestor's shake shifts its content but not itself, so a control's own offset isn't
    // included.
    for (const Control* above = parent_; above; above = above->parent_)
        rect.pos += above->rect_.pos + above->shake_offset();
    return rect;
}

Rect Control::visible_rect() const {
    Rect seen = canvas_rect();
    for (const Control* above = parent_; above; above = above->parent_)
        if (above->clips()) seen = seen.clipped_to(above->canvas_rect());
    return seen;
}

// --- drawing ---

void Control::draw_all(Canvas& canvas, Vec2 origin, Rect view) const {
    Rect at{origin + rect_.pos, rect_.size};
    // Children are skipped along with a parent that is out of view, even if they reach beyond it.
    if (!visible_ || !at.overlaps(view)) return;
    if (opacity_ == 1) return draw_parts(canvas, at, view);
    auto scope = canvas.push();
    canvas.tint({1, 1, 1, opacity_});
    draw_parts(canvas, at, view);
}

void Control::draw_parts(Canvas& canvas, Rect at, Rect view) const {
    draw(canvas, at);
    // Narrowing the view lets children that are clipped away skip their drawing. `draw_over`
    // follows, so it lies above the children and outside their clip.
    draw_children(canvas, at, clips() ? view.clipped_to(at) : view);
    draw_over(canvas, at);
}

void Control::draw_children(Canvas& canvas, Rect at, Rect view) const {
    auto draw_each = [&] {
        for (const auto& child : children_) child->draw_all(canvas, at.pos + shake_offset(), view);
    };
    if (!clips()) return draw_each();
    auto scope = canvas.push();
    canvas.clip(at);
    draw_each();
}

}
