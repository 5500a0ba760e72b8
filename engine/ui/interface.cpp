/*
 * Routes input events to a tree of controls and keeps focus, hover, the current press and typing
 * state in step with it. Each control event passes through control_input(), which settles the tree
 * before and after handling it, so that handlers can ask for changes without pulling controls from
 * under the running code. Keys, pad buttons and sticks end up in command(), which offers the
 * command to controls or moves the focus; pointer events find their control with at(). Both kinds
 * of press write last_press_, from which is_stray() judges the next one. frame_step() advances the
 * clock for this and drives repeats, holds and tooltips.
 */
#include "engine/ui/interface.hpp"

#include "engine/input/event.hpp"
#include "engine/ui/nearest.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/text_field.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

namespace qf::ui {

// Only compared for being different from laid_out_; a new value makes settle() place the whole
// tree again.
std::uint64_t current_layout_version();

// For the focus, while a stick is held in one direction.
constexpr double first_move_s = 0.4, next_move_s = 0.11;
// Also the greatest distance between two presses that is_stray() still counts as the same place.
constexpr float finger_slip = 6;  // a finger that moves further scrolls instead of pressing
// Used twice: to find a control near a touch, and to let the finger leave the pressed control a
// little before lifting.
constexpr float finger_reach = 8;

// The overlay is added after the root, so it is drawn later and at(), which searches children
// backwards, hits it first. Both pointers refer to layers that canvas_root_ owns.
Interface::Interface(Vec2 size) : canvas_root_(std::make_unique<Layer>()) {
    canvas_root_->interface_ = this;
    root_ = &canvas_root_->add<Layer>();
    overlay_ = &canvas_root_->add<Layer>();
    canvas_root_->place({{0, 0}, size});
}

// canvas_root_ is the first member and so is destroyed last, when focus_, scopes_ and the rest are
// already gone. Without the back pointer, dying controls can't reach them through it.
Interface::~Interface() { canvas_root_->interface_ = nullptr; }

Control* Interface::find(std::string_view name) const { return canvas_root_->find(name); }

// --- deferred work ---

void Interface::defer(std::function<void()> work) { deferred_.push_back(std::move(work)); }

// Keeps the control alive until settle(), because command() and pointer_down() still use a control
// after its handler has returned.
void Interface::destroy_later(std::unique_ptr<Control> control) {
    control->forget();
    removed_.push_back(std::move(control));
}

// The order matters: deferred work may change the tree, then removed controls are destroyed, then
// the layout is brought up to date, and only then is the focus checked against the result.
void Interface::settle() {
    while (!deferred_.empty()) {
        // The work is moved out first, since it may call defer() and grow the list during the
        // loop. What it adds runs in the next round, before anything below.
        auto now = std::move(deferred_);
        deferred_.clear();
        for (const auto& work : now) work();
    }
    // Removes popups whose owner is gone; those that never had one stay. Runs backwards so that a
    // removal doesn't shift the entries still to be visited.
    for (std::size_t i = overlay_->children().size(); i-- > 0;) {
        Control& open = *overlay_->children()[i];
        if (open.owner_ && !*open.owner_) open.remove();
    }
    removed_.clear();
    if (laid_out_ != current_layout_version()) {
        // Stored before placing: if placing changes the version again, the next settle() notices.
        laid_out_ = current_layout_version();
        canvas_root_->place(canvas_root_->rect());
        point_at(pointer_, finger_);  // another control may be there now
    }
    follow_scopes();
}

// --- the focus ---

Control* Interface::top() const {
    // Controls are visited in drawing order, so the last modal one found lies on top. Hidden ones
    // aren't visited and don't count as open.
    Control* top = root_;
    for_each([&](Control& control) {
        if (control.modal_) top = &control;
    });
    return top;
}

// The ancestors count too: a control may itself be visible on a page that is hidden or closed to
// the focus.
bool Interface::may_focus(const Control& control) {
    for (const Control* above = &control; above; above = above->parent())
        if (!above->visible_ || !above->subtree_focusable_) return false;
    return control.takes_focus();
}

// Lists parents before their children, in tree order, which is also the order of step_focus().
// `within` itself may be in the result, but its ancestors aren't checked.
std::vector<Control*> Interface::focusable_in(const Control& within) const {
    std::vector<Control*> found;
    auto collect = [&](auto& self, const Control& control) -> void {
        if (!control.visible_ || !control.subtree_focusable_) return;
        if (control.takes_focus()) found.push_back(const_cast<Control*>(&control));
        for (const auto& child : control.children()) self(self, *child);
    };
    collect(collect, within);
    return found;
}

void Interface::focus(Control* control) {
    Control* before = focus_.get();
    // Focusing the same control again lets typing resume after it was over, but doesn't lower
    // `begun` to `possible`; this relies on the order of the enum's values.
    if (before == control && control) {
        typing_ = std::max(typing_, Typing::possible);
        return;
    }
    if (control && !may_focus(*control)) return;
    // Must come before focus_ changes. If a new dialog focuses one of its own controls at once,
    // the control that had the focus before would otherwise be forgotten.
    remember_opened();
    focus_ = Handle<>(control);
    typing_ = Typing::possible;
    // Without a place, follow_scopes() doesn't take the missing focus for a lost one and won't
    // pick a neighbour.
    if (!control) focus_place_.reset();
    if (before) before->set_focused(false, false);
    if (!control) return;
    control->set_focused(true, focus_shown_);
    scroll_into_view(*control);
}

bool Interface::focus(std::string_view name) {
    Control* control = find(name);
    if (!control) return false;
    const bool may = may_focus(*control);
    if (may) focus(control);
    scroll_into_view(*control);  // even if it already has the focus, or is a disabled button
    return may;
}

void Interface::show_focus(bool shown) {
    focus_shown_ = shown;
    if (Control* control = focus_.get()) control->focus_shown_ = shown;
}

void Interface::scroll_into_view(const Control& control) {
    // Scrolling now would move the content away under the pointer that holds it.
    if (pressed_) return;
    for (Control* above = control.parent(); above; above = above->parent()) {
        auto* scroll = dynamic_cast<Scroll*>(above);
        if (!scroll) continue;
        // The rectangles below must be current. laid_out_ stays as it is, so settle() still does
        // its own pass and looks again at what is under the pointer.
        if (laid_out_ != current_layout_version()) canvas_root_->place(canvas_root_->rect());
        // Goes from the innermost scroll outwards and reads the rectangle anew for each, as an
        // inner scroll may just have moved the control.
        scroll->reveal(control.canvas_rect());
    }
}

// Tries, in this order, a neighbour set by name, the scrolls around the focus, and the nearest
// visible control. Returns true also if a scroll moved and the focus stayed.
bool Interface::move_focus(Way way) {
    Control* scope = top();
    Control* from = focus_.get();
    std::vector<Control*> all = focusable_in(*scope);
    if (all.empty()) return false;
    // Without a focus, or with one outside the topmost modal control, any direction leads to the
    // first control.
    if (!from || !from->inside(*scope)) return focus(all.front()), true;

    // A name that isn't found in the scope, or whose control can't take the focus now, falls
    // through to the search by position.
    if (const std::string& name = from->neighbours().of(way); !name.empty())
        if (Control* named = scope->find(name); named && may_focus(*named)) return focus(named), true;

    // Inside a scroll, moves to the next control in it, or scrolls by a step if there is only text, until its
    // end is reached.
    for (Control* above = from; above && above->inside(*scope); above = above->parent()) {
        auto* scroll = dynamic_cast<Scroll*>(above);
        if (!scroll) continue;
        // Compares whole rectangles, not visible parts, so controls scrolled out of view can be
        // reached; focus() then scrolls to them. The scroll itself may be focusable and must not
        // be its own target.
        std::vector<Control*> within = focusable_in(*scroll);
        std::erase(within, scroll);
        if (Control* next = nearest(from->canvas_rect(), way, within)) return focus(next), true;
        if (scroll->move(way)) return true;
    }
    // Hidden parts of a scroll are reached through that scroll.
    std::erase_if(all, [](const Control* control) {
        Vec2 seen = control->visible_rect().size;
        return seen.x <= 0 || seen.y <= 0;
    });
    Control* next = nearest(from->visible_rect(), way, all);
    if (next) focus(next);
    return next != nullptr;
}

void Interface::step_focus(int by) {
    std::vector<Control*> all = focusable_in(*top());
    if (all.empty()) return;
    auto here = std::find(all.begin(), all.end(), focus_.get());
    int count = static_cast<int>(all.size());
    // Without a focus, the index starts just outside the list. With 5 controls, a step of 1 gives
    // (-1 + 1 + 5) % 5 = 0, the first, and a step of -1 gives (5 - 1 + 5) % 5 = 4, the last. From
    // index 0, -1 wraps to 4 as well.
    int index = here == all.end() ? (by > 0 ? -1 : count) : static_cast<int>(here - all.begin());
    focus(all[static_cast<std::size_t>((index + by + count) % count)]);
}

std::vector<Control*> Interface::open_scopes() const {
    std::vector<Control*> open;
    for_each([&](Control& control) {
        if (control.modal_) open.push_back(&control);
    });
    return open;
}

// Remembers what had the focus when a modal control opened. Returns false if none has opened.
bool Interface::remember_opened() {
    const std::size_t before = scopes_.size();
    for (Control* scope : open_scopes()) {
        auto known = [&](const Scope& other) { return other.control.get() == scope; };
        if (std::any_of(scopes_.begin(), scopes_.end(), known)) continue;
        Control* focused = focus_.get();
        // The name is kept beside the handle, so that follow_scopes() can find a successor of the
        // same name if the control is gone by then. Modal controls that opened together all store
        // the same focus.
        scopes_.push_back({Handle<>(scope), Handle<>(focused), focused ? focused->name() : ""});
    }
    return scopes_.size() > before;
}

// Moves the focus into a modal control that has opened, and back when it closes. If the control with the
// focus was removed or disabled, the closest one gets it.
void Interface::follow_scopes() {
    const bool opened = remember_opened();
    std::vector<Control*> open = open_scopes();
    std::optional<Scope> closed;
    // Runs from the topmost down, so `closed` ends as the lowest one that closed. If dialog A
    // opened B and both close, the focus returns to what had it before A, not to a control in A.
    for (std::size_t i = scopes_.size(); i-- > 0;) {
        if (std::find(open.begin(), open.end(), scopes_[i].control.get()) != open.end()) continue;
        closed = scopes_[i];
        scopes_.erase(scopes_.begin() + static_cast<std::ptrdiff_t>(i));
    }

    Control* top = this->top();
    Control* here = focus_.get();
    if (here && here->inside(*top) && may_focus(*here)) {
        // Noted at every settle() while the focus is valid, because a control that has been
        // removed can no longer tell where it was.
        focus_place_ = here->canvas_rect().center();
        return;
    }
    if (closed) {
        Control* back = closed->focus_before.get();
        if (!back && !closed->focus_name.empty()) back = find(closed->focus_name);
        // If the former control is gone for good, can't take the focus or lies outside the current
        // scope, there is no focus at all rather than a guess.
        return focus(back && back->inside(*top) && may_focus(*back) ? back : nullptr);
    }
    std::vector<Control*> inside = focusable_in(*top);
    // A lost focus means that there was one, no modal control has just opened, and its control is
    // gone or can't have it any more.
    bool lost = !opened && focus_place_ && (!here || !may_focus(*here));
    if (lost) return focus(closest(*focus_place_, inside));
    // The screen itself starts without a focus, while a modal control gives it to its first
    // control that can take it.
    focus(top == root_ || inside.empty() ? nullptr : inside.front());
}

// --- keys and gamepads ---

bool Interface::command(Command command, bool repeated) {
    show_focus(true);
    tooltip_.hide();
    auto way = way_of(command);
    if (way) {
        last_press_ = {};  // after moving on, the next press is meant for another control
        // The focused control may use the direction itself; only if it doesn't does the focus
        // move.
        if (Control* control = focus_.get(); control && control->command(command, repeated)) return true;
        return move_focus(*way);
    }
    if (command == Command::next || command == Command::previous) {
        step_focus(command == Command::next ? 1 : -1);
        return focus_.get() != nullptr;
    }
    for (Control* control : receivers_of(command)) {
        const bool presses = command == Command::accept && !repeated;
        // A stray press counts as handled, so that no ancestor gets it instead.
        if (presses && is_stray(*control, {})) return true;
        // A disabled control is passed over and the next receiver is asked.
        if (!control->enabled() || !control->command(command, repeated)) continue;
        if (presses) {
            // If the control has left the interface while handling the command, an empty handle is
            // stored, and no hold or release will be sent to it.
            held_by_key_ = Handle<>(control->interface() ? control : nullptr);
            last_press_ = {held_by_key_, {}, time_s_};
        }
        return true;
    }
    return false;
}

// The controls that are offered a command: the one with the focus, then its ancestors. All controls, the
// topmost first, are offered to switch tabs and, without a focus, to cancel.
std::vector<Control*> Interface::receivers_of(Command command) const {
    std::vector<Control*> asked;
    Control* scope = top();
    // Depends on the tab commands being the last values of Command.
    const bool turns = command >= Command::previous_tab;
    // Stops at the scope, so that nothing behind a modal control is asked.
    for (Control* control = turns ? nullptr : focus_.get(); control;
         control = control == scope ? nullptr : control->parent())
        asked.push_back(control);
    if (!asked.empty() || (command != Command::cancel && !turns)) return asked;
    walk(*scope, [&](Control& control) { asked.push_back(&control); });
    std::reverse(asked.begin(), asked.end());
    return asked;
}

void Interface::key_event(InputEvent& event) {
    auto meant = command_of(event);
    if (!meant) return;
    if (event.kind == InputEvent::Kind::pad_button) end_typing();
    if (event.pressed) {
        event.taken = command(*meant, event.repeat);
        // Keys repeat by themselves.
        bool must_repeat = event.kind == InputEvent::Kind::pad_button && way_of(*meant);
        // A held direction on the pad's cross shares stick_ with the stick, so repeat_stick()
        // serves both.
        if (event.taken && must_repeat) stick_ = meant, stick_wait_s_ = first_move_s;
        return;
    }
    if (stick_ == meant) stick_.reset();
    if (meant != Command::accept) return;
    // The release goes to the control that took the press, even if the focus has moved since.
    if (Control* held = held_by_key_.get()) held->command_released();
    held_by_key_ = {};
}

// The gap prevents flutter: after a press at 0.6, a value of 0.5 still counts as held, and only
// one below 0.4 lets go.
constexpr float pushed = 0.6f, let_go = 0.4f;  // how far a stick or trigger must move to press and to release

// One trigger counts at a time; the other is ignored until the first is let go. The trigger is
// marked as held even if nobody takes the command, so each pull sends just one.
void Interface::trigger_event(InputEvent& event) {
    if (trigger_ == event.axis && event.amount < let_go) trigger_.reset();
    if (trigger_ || event.amount < pushed) return;
    trigger_ = event.axis;
    event.taken =
        command(event.axis == PadAxis::left_trigger ? Command::previous_subtab : Command::next_subtab, false);
}

void Interface::stick_event(InputEvent& event) {
    if (event.axis == PadAxis::left_trigger || event.axis == PadAxis::right_trigger)
        return trigger_event(event);
    if (event.axis != PadAxis::left_x && event.axis != PadAxis::left_y) return;
    bool level = event.axis == PadAxis::left_x;
    Command back = level ? Command::left : Command::up, on = level ? Command::right : Command::down;
    // Only the axis of the held direction can release it. While left is held, a vertical value
    // near 0 changes nothing.
    if ((stick_ == back || stick_ == on) && std::abs(event.amount) < let_go) stick_.reset();
    if (stick_ || std::abs(event.amount) < pushed) return;
    Command way = event.amount < 0 ? back : on;
    event.taken = command(way, false);
    // Unlike a trigger, a direction that nobody took isn't held, so the next event beyond the
    // threshold tries again.
    if (event.taken) stick_ = way, stick_wait_s_ = first_move_s;
}

void Interface::repeat_stick(double real_seconds) {
    if (!stick_) return;
    stick_wait_s_ -= real_seconds;
    if (stick_wait_s_ > 0) return;
    // The wait is set anew rather than added up, so a long frame causes one move, not a burst.
    // With short frames, moves come about 0.4, 0.51 and 0.62 s after the first.
    stick_wait_s_ = next_move_s;
    command(*stick_, true);
}

// --- the pointer ---

Control* Interface::at(Vec2 place, bool with_tooltip) const {
    // Searches depth first with the topmost child first, so a child wins over its parent. Children
    // may stick out of a parent, so a miss ends the search of a branch only if that parent clips.
    Control* scope = top();
    auto search = [&](auto& self, Control& control) -> Control* {
        if (!control.visible_) return nullptr;
        bool here = control.canvas_rect().contains(place);
        if (!here && control.clips()) return nullptr;
        for (auto child = control.children_.rbegin(); child != control.children_.rend(); ++child)
            if (Control* found = self(self, **child)) return found;
        bool tells = with_tooltip && control.has_tooltip();
        return here && (control.takes_pointer() || tells) ? &control : nullptr;
    };
    // Without a modal control the search starts at the canvas root, as popups in the overlay
    // aren't below root_.
    return search(search, scope == root_ ? *canvas_root_ : *scope);
}

void Interface::point_at(Vec2 place, bool finger) {
    pointer_ = place;
    finger_ = finger;
    // A finger hovers over something only while it presses; once lifted, it points at nothing.
    Control* now = finger && !pressed_ ? nullptr : at(place);
    Control* before = hover_.get();
    if (now) now->pointer_moved_to(place);
    if (now == before) return;
    hover_ = Handle<>(now);
    if (before) before->set_hovered(false);
    if (now) now->set_hovered(true);
}

static float distance(Vec2 place, Rect rect) {
    return glm::distance(place, glm::clamp(place, rect.pos, rect.end()));
}

// If a finger doesn't hit anything pressable, returns the nearest pressable control within reach.
Control* Interface::control_at(Vec2 place) const {
    // Returns the control that was hit even if only an ancestor is pressable, since pointer_down()
    // walks up from it anyway.
    Control* there = at(place);
    for (const Control* above = there; above; above = above->parent())
        if (above->pressable()) return there;
    if (!finger_) return there;
    Control* nearest = nullptr;
    float reach = finger_reach;
    walk(*top(), [&](Control& control) {
        const Rect seen = control.visible_rect();
        const float away = distance(place, seen);
        const bool free = control.pressable() && control.enabled() && away < reach;
        // Tests the control's point closest to the finger, kept off the far edges, to leave out
        // controls that are covered there. `reach` then shrinks to the best distance so far, so
        // only a closer one can replace it.
        if (!free || at(glm::clamp(place, seen.pos, seen.end() - 1.0f)) != &control) return;
        nearest = &control;
        reach = away;
    });
    return nearest ? nearest : there;
}

void Interface::pointer_down(InputEvent& event) {
    show_focus(false);
    tooltip_.hide();
    // Must precede control_at(), which depends on finger_.
    point_at(event.place, event.device == InputEvent::emulated);
    pressed_at_ = event.place;
    scrolling_ = false;
    Control* scope = top();
    Control* meant = control_at(event.place);
    // Pressing anything else takes the focus from a text field, even if what was pressed doesn't
    // want it.
    if (Control* typing = focus_.get(); typing && typing->takes_text() && meant != typing) focus(nullptr);
    for (Control* control = meant; control; control = control->parent()) {
        if (control->takes_pointer()) event.taken = true;
        if (control->takes_pointer() && is_stray(*control, event.place)) return;
        // A control that refuses the press passes it to its parent, but the event stays taken, so
        // it doesn't reach what lies behind this interface.
        if (control->takes_pointer() && control->press(event.place)) {
            pressed_ = Handle<>(control->interface() ? control : nullptr);
            control->was_pressed_ = true;
            last_press_ = {pressed_, event.place, time_s_};
            // A finger that presses a field may be about to scroll.
            if (control->interface() && !(finger_ && control->takes_text())) focus(control);
            return;
        }
        if (control == scope) return;
    }
}

// Whether a press is the second one of a double-click, and not meant for this control. It is meant for the
// control hit by the first one, not for another one that is there by now: after a sale, a button may keep its
// name and place, but sell the next item. Buttons that cost something never accept it, even if the keyboard
// focus moved there by itself.
bool Interface::is_stray(const Control& control, std::optional<Vec2> place) const {
    using SecondPress = Control::SecondPress;
    const SecondPress second = control.second_press();
    // Time advances only in frame_step(). last_press_ starts at -100 s, so the very first press
    // isn't stray.
    if (second == SecondPress::any || time_s_ - last_press_.at_s >= double_press_s) return false;
    // If either press came from a key there are no two places to compare, and `here` is true.
    const bool by_keys = !place || !last_press_.place, same = last_press_.control.get() == &control;
    const bool here = by_keys || glm::length(*place - *last_press_.place) <= finger_slip;
    // The strictest kind refuses a second press on the same control, near the same place, or by
    // key. Others refuse only a pointer press near the first one that now hits a different control
    // or one not marked as pressed: 0.2 s later and 4 units away is stray, 10 units away is not.
    if (second == SecondPress::nothing) return same || here;
    return here && !by_keys && !(same && control.was_pressed_);
}

// The scroll that a finger moves when it slides from there.
Scroll* Interface::scroll_at(Vec2 place) const {
    // A scroll whose content fits has no range and is skipped, so an outer one can move instead.
    for (Control* control = at(place); control; control = control->parent())
        if (auto* scroll = dynamic_cast<Scroll*>(control); scroll && scroll->range() > 0) return scroll;
    return nullptr;
}

void Interface::pointer_moved(InputEvent& event) {
    if (event.place != pointer_) show_focus(false);  // the player now uses the pointer
    point_at(event.place, event.device == InputEvent::emulated);
    Control* pressed = pressed_.get();
    if (!pressed) return;
    event.taken = true;
    bool slides = finger_ && !pressed->takes_drags() && glm::length(event.place - pressed_at_) > finger_slip;
    // Looks where the finger went down, not where it is now. The pressed control is released
    // without a click, and the scroll takes over as the pressed one.
    if (Scroll* scroll = slides && !scrolling_ ? scroll_at(pressed_at_) : nullptr) {
        pressed->release(event.place, false);
        pressed_ = Handle<>(scroll);
        scrolling_ = true;
    }
    if (!scrolling_) return pressed->drag(event.place);
    // The handle is read again, since it now holds the scroll; if that has been removed, the cast
    // gives null and nothing moves.
    if (auto* scroll = dynamic_cast<Scroll*>(pressed_.get())) scroll->pull(event.moved);
}

void Interface::pointer_up(InputEvent& event) {
    Control* pressed = pressed_.get();
    // A resting finger only reads the tooltip.
    const bool scrolled = scrolling_, read = finger_ && tooltip_.plate();
    // Cleared before focus() below, because scroll_into_view() does nothing while something is
    // pressed.
    pressed_ = {};
    scrolling_ = false;
    if (pressed) event.taken = true;
    const float reach = finger_ ? finger_reach : 0;
    const bool is_on_it = pressed && pressed->visible_rect().grown(reach).contains(event.place);
    // A mouse may choose text up to beyond the field's end.
    if (pressed && pressed->takes_text() && (is_on_it || !finger_)) {
        focus(pressed);
        typing_ = Typing::begun;
    }
    // After scrolling, the control first pressed has already had its release in pointer_moved().
    if (pressed && !scrolled) pressed->release(event.place, !read && is_on_it);
    point_at(event.place, event.device == InputEvent::emulated);
}

void Interface::button_event(InputEvent& event) {
    // Other buttons do nothing here, but over a control their press is taken, so that it isn't
    // used behind it.
    if (event.button != MouseButton::left)
        event.taken = event.pressed && at(event.place);
    else if (event.pressed)
        pointer_down(event);
    else
        pointer_up(event);
}

void Interface::wheel_event(InputEvent& event) {
    Control* there = at(event.place);
    // Taken even if no control scrolls, for example at the end of a list.
    event.taken = there != nullptr;
    for (Control* control = there; control; control = control->parent())
        if (control->wheel(event.place, event.amount)) return;
}

// --- frames ---

void Interface::capture(Handle<> owner, std::function<bool(InputEvent&)> take) {
    capture_ = {std::move(owner), std::move(take)};
}

void Interface::overlay_input(InputEvent& event) {
    if (!capture_.take) return;
    Capture now = std::exchange(capture_, {});  // it may start another capture
    // Once the owner is gone, the capture ends without a call. Returning true ends it too, but
    // doesn't mark the event as taken; that is left to `take`.
    bool done = !now.owner || now.take(event);
    if (!done && !capture_.take) capture_ = std::move(now);
    settle();
}

void Interface::control_input(InputEvent& event) {
    // Work deferred since the last event is done first, so the event meets the current controls.
    settle();
    using Kind = InputEvent::Kind;
    Control* focus = focus_.get();
    bool for_typing = event.kind == Kind::text || event.kind == Kind::key;
    // Letters and keys go to the focused control first, and only keys it doesn't use become
    // commands. Pad buttons skip this step.
    if (for_typing && focus && focus->type(event)) {
        event.taken = true;
        if (event.key == Key::enter || event.key == Key::pad_enter)
            typing_ = Typing::over;
        else if (!command_of(event))  // the arrow keys may only pass the field
            typing_ = Typing::begun;
    } else if (event.kind == Kind::key || event.kind == Kind::pad_button)
        key_event(event);
    else if (event.kind == Kind::pad_axis)
        stick_event(event);
    else if (event.kind == Kind::mouse_move)
        pointer_moved(event);
    else if (event.kind == Kind::mouse_button)
        button_event(event);
    else if (event.kind == Kind::wheel)
        wheel_event(event);
    settle();
}

void Interface::frame_step(double real_seconds) {
    settle();
    time_s_ += real_seconds;
    repeat_stick(real_seconds);
    // A control held by the pointer takes precedence over one held by key; only one is told per
    // frame.
    if (Control* held = pressed_ ? pressed_.get() : held_by_key_.get()) held->hold(real_seconds);
    settle();
    watch(real_seconds);
}

// Shows a tooltip for the control with the keyboard focus, under the pointer, or under a resting finger.
void Interface::watch(double real_seconds) {
    using By = Tooltip::By;
    const By by = focus_shown_ ? By::keys : finger_ ? By::finger : By::pointer;
    // A finger rests while it presses without scrolling, a mouse while no button holds a control.
    const bool rests = by == By::finger ? pressed_ && !scrolling_ : !pressed_;
    Control* there = by == By::keys ? focus_.get() : rests ? at(pointer_, true) : nullptr;
    tooltip_.step(real_seconds, there, by, pointer_, rect().size);
}

bool Interface::wants_text() const {
    Control* control = focus_.get();
    return typing_ != Typing::over && control && control->takes_text();
}

bool Interface::end_typing() {
    // Must be read before typing_ changes, as wants_text() depends on it.
    const bool typed = wants_text() && typing_ == Typing::begun;
    typing_ = Typing::over;
    return typed;
}

std::optional<TextTarget> Interface::text_target() const {
    // The pressed field comes before the focused one, since a finger's press gives the focus only
    // when it is lifted.
    const auto* touched = dynamic_cast<const TextField*>(pressed_.get());
    const auto* field = touched ? touched : dynamic_cast<const TextField*>(focus_.get());
    // A press by key has no place and doesn't count.
    const bool pressed = last_press_.control.get() == field && last_press_.place;
    if (!field || !pressed || (!touched && !wants_text())) return std::nullopt;
    return TextTarget{field->visible_rect(), field->keyboard()};
}

void Interface::draw(Canvas& canvas) {
    // Follows the canvas when its size changes. settle() then runs before drawing, so that
    // controls due for removal aren't drawn.
    if (canvas.size() != canvas_root_->rect().size) canvas_root_->place({{0, 0}, canvas.size()});
    settle();
    Rect view{{0, 0}, canvas.size()};
    canvas_root_->draw_all(canvas, {0, 0}, view);
    // The tooltip is drawn separately after the tree, and so covers everything, dialogs included.
    if (const Control* plate = tooltip_.plate()) plate->draw_all(canvas, {0, 0}, view);
}

}
