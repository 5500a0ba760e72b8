#pragma once

#include "engine/ui/command.hpp"
#include "engine/ui/look.hpp"

#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace qf::ui {

class Control;
class Interface;

// A reference to a control that may be removed at any time; it is null from then on.
template <class T = Control>
class Handle {
public:
    Handle() = default;
    Handle(T* control) : place_(control ? control->handle_place() : nullptr) {}
    T* get() const { return place_ ? static_cast<T*>(*place_) : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    std::shared_ptr<Control*> place_;
};

enum class Placing { begin, center, end, fill };

// The names of the controls that get the focus next, by direction. Without a name, or if that control can't
// take the focus, the nearest control gets it.
struct Neighbours {
    std::string up, down, left, right;
    const std::string& of(Way way) const;
};

// The place of a control in a Layer: it reaches from one point to another, each given by a share of the
// layer's size and an offset. If it needs more room, `grow` says where it grows: 0 to the right and down, 1
// to the left and up.
struct Anchor {
    Vec2 from{0, 0}, to{1, 1};
    Vec2 from_offset{0, 0}, to_offset{0, 0};
    Vec2 grow{0, 0};

    static Anchor all(Sides margin = {});                   // the whole layer
    static Anchor point(Vec2 share, Vec2 offset = {0, 0});  // {1, 0}: the upper right corner; grows inwards
};

// One thing on the screen. A control belongs to its parent, which also places it.
//
// Sizes are computed in two passes: first the minimum widths, then the heights at the actual widths. This
// way, wrapped text works even in a row inside a scroll. All places are in whole logical pixels.
class Control {
public:
    Control() = default;
    virtual ~Control();
    Control(const Control&) = delete;
    Control& operator=(const Control&) = delete;

    // --- the tree ---
    template <std::derived_from<Control> T, class... Args>
    T& add(Args&&... args) {
        auto made = std::make_unique<T>(std::forward<Args>(args)...);
        T& control = *made;
        adopt(std::move(made));
        return control;
    }
    virtual void adopt(std::unique_ptr<Control> child);
    void remove();  // safe from its own handlers: it is destroyed after the current event
    void clear();   // removes its children
    Control* parent() const { return parent_; }
    const std::vector<std::unique_ptr<Control>>& children() const { return children_; }
    Interface* interface() const;
    bool inside(const Control& other) const;  // also true of itself

    // The first descendant of that name.
    template <std::derived_from<Control> T = Control>
    T* find(std::string_view name) const {
        for (const auto& child : children_) {
            if (child->name_ == name)
                if (T* found = dynamic_cast<T*>(child.get())) return found;
            if (T* found = child->find<T>(name)) return found;
        }
        return nullptr;
    }

    // --- state ---
    const std::string& name() const { return name_; }
    void show(bool visible = true);
    void enable(bool enabled = true);
    bool visible() const { return visible_; }
    bool shown() const;  // visible, like all its ancestors
    bool enabled() const { return enabled_; }
    bool hovered() const { return hovered_; }
    bool focused() const { return focused_; }
    bool focus_shown() const { return focus_shown_; }  // the player uses keys and must see where the focus is
    // Call this in each frame: it turns faint while it covers one of these areas of the canvas.
    void uncover(const std::vector<Rect>& areas, float seconds);
    void focus();
    virtual bool takes_focus() const { return focusable_ && enabled_; }
    virtual bool takes_pointer() const { return stops_pointer_; }
    const Neighbours& neighbours() const { return neighbours_; }
    bool has_tooltip() const { return !tooltip_.empty() || tooltip_builder_; }
    const std::string& tooltip() const { return tooltip_; }
    const std::function<void(Control& plate)>& tooltip_builder() const { return tooltip_builder_; }
    const Look& look() const { return own_look_ ? *own_look_ : *look_; }

    // --- placement ---
    float min_width() const;
    float min_height(float width) const;
    void place(Rect rect);  // relative to its parent
    Rect rect() const { return rect_; }
    Rect canvas_rect() const;
    Rect visible_rect() const;  // the part that no scroll hides
    float wide_share() const { return wide_; }
    float tall_share() const { return tall_; }
    Placing horizontal() const { return horizontal_; }
    Placing vertical() const { return vertical_; }
    const Anchor& anchor() const { return anchor_; }

    // --- input; places are on the canvas ---
    virtual bool press(Vec2) { return takes_pointer(); }  // true: it keeps the pointer until release
    virtual void drag(Vec2) {}
    virtual void pointer_moved_to(Vec2) {}  // the pointer moves over it
    virtual void release(Vec2, bool /*inside*/) {}
    virtual bool wheel(Vec2, float /*notches*/) { return false; }
    virtual bool command(Command, bool /*repeated*/) { return false; }
    virtual void command_released() {}  // the accept key was released
    virtual bool type(const InputEvent&) { return false; }
    virtual void hold(double /*real_seconds*/) {}  // each frame while it has the pointer or the accept key
    virtual void focus_changed(bool) {}
    virtual bool takes_text() const { return false; }   // needs an on-screen keyboard
    virtual bool takes_drags() const { return false; }  // a finger sliding on it doesn't scroll the page
    // How it treats the second press of a double-click. same: accepted only if this control also got the
    // first one and wasn't rebuilt since. nothing: ignored. any: accepted like any other press, even if this
    // control has just appeared there.
    enum class SecondPress { same, nothing, any };
    virtual SecondPress second_press() const { return SecondPress::same; }

    // --- when a page is rebuilt ---
    // Takes over handles, focus and state from the old control in whose place it is.
    void replace(Control& before);
    virtual bool passes_on_handles() const { return true; }  // false: handles to the old one become null

    // --- for checks of screens ---
    virtual bool pressable() const { return false; }
    virtual std::string_view shown_text() const { return {}; }
    virtual bool cuts_text() const { return false; }  // part of its text is missing without an ellipsis
    virtual bool shows_whole_text() const { return true; }
    bool is_modal() const { return modal_; }

    const std::shared_ptr<Control*>& handle_place();

protected:
    virtual void attached() {}            // called when it was added to another control
    virtual float content_width() const;  // without min_size
    virtual float content_height(float width) const;
    virtual void arrange();  // places its children
    // Takes over state such as a scroll offset from a control of the same type.
    virtual void copy_state(const Control& /*before*/) {}
    virtual void draw(Canvas&, Rect /*at*/) const {}
    virtual void draw_over(Canvas&, Rect /*at*/) const {}
    virtual Sides margins() const { return {}; }
    virtual bool clips() const { return false; }
    virtual Vec2 shake_offset() const { return {0, 0}; }  // how far its content is currently shifted

    void changed();                                  // sizes must be computed again
    void use_look(std::string_view name);            // discards changes to the last one
    Look& own_look();                                // a copy of the theme's, for this control only
    void place_in(Control& child, Rect cell) const;  // with the child's own alignment
    static float height_in(const Control& child, float cell_width);

    std::vector<std::unique_ptr<Control>> children_;
    std::string name_, tooltip_;
    std::function<void(Control& plate)> tooltip_builder_;
    std::function<void(bool)> on_highlight_;
    Rect rect_;
    Vec2 min_size_{0, 0};
    std::optional<Vec2> exact_size_;
    std::optional<Handle<>> owner_;
    float wide_ = 0, tall_ = 0;
    Placing horizontal_ = Placing::fill, vertical_ = Placing::fill;
    Anchor anchor_;
    Neighbours neighbours_;
    bool visible_ = true, enabled_ = true, focusable_ = false, stops_pointer_ = false;
    bool subtree_focusable_ = true, modal_ = false;

private:
    friend class Interface;
    void forget();
    void set_hovered(bool hovered);
    void set_focused(bool focused, bool shown);
    void draw_all(Canvas& canvas, Vec2 origin, Rect view) const;
    void draw_parts(Canvas& canvas, Rect at, Rect view) const;
    void draw_children(Canvas& canvas, Rect at, Rect view) const;

    Control* parent_ = nullptr;
    Interface* interface_ = nullptr;  // of the root only
    bool hovered_ = false, focused_ = false, focus_shown_ = false;
    bool was_pressed_ = false;  // itself, not a control that it replaced
    float opacity_ = 1;
    const Look* look_ = &theme().look("");
    std::unique_ptr<Look> own_look_;
    std::shared_ptr<Control*> handle_;

    struct Measured {
        std::uint64_t version = 0;
        float width = 0, result = 0;
    };
    mutable Measured width_, height_;
};

// Functions for building pages. Each sets one property and returns the control:
//
//     footer.add<Button>(t("opt_back")).named("Back").wide().on_press([this] { close(); });
template <class Self, class Base = Control>
class Fluent : public Base {
public:
    using Base::Base;

    Self& named(std::string_view name) {
        return with([&] { this->name_ = name; });
    }
    Self& tooltip(std::string_view text) {
        return with([&] { this->tooltip_ = text; });
    }
    Self& tooltip(std::function<void(Control& plate)> build) {
        return with([&] { this->tooltip_builder_ = std::move(build); });
    }

    Self& min_size(float width, float height = 0) {
        return with([&] { this->min_size_ = {width, height}; });
    }
    Self& exactly(float width, float height) {
        return with([&] { this->exact_size_ = Vec2(width, height); });
    }
    // Takes a share of the free width or height.
    Self& wide(float share = 1) {
        return with([&] { this->wide_ = share; });
    }
    Self& tall(float share = 1) {
        return with([&] { this->tall_ = share; });
    }
    Self& align(Placing horizontal, Placing vertical = Placing::fill) {
        return with([&] { this->horizontal_ = horizontal, this->vertical_ = vertical; });
    }
    Self& anchored(const Anchor& anchor) {
        return with([&] { this->anchor_ = anchor; });
    }

    Self& neighbours(Neighbours neighbours) {
        return with([&] { this->neighbours_ = std::move(neighbours); });
    }
    Self& focusable(bool focusable) {
        return with([&] { this->focusable_ = focusable; });
    }
    Self& subtree_focusable(bool focusable) {
        return with([&] { this->subtree_focusable_ = focusable; });
    }
    Self& stops_pointer(bool stops) {
        return with([&] { this->stops_pointer_ = stops; });
    }
    // Blocks input to everything behind it.
    Self& modal() {
        return with([&] { this->modal_ = this->stops_pointer_ = true; });
    }
    // Called when it gets the pointer or the focus, and when it has neither any more.
    Self& on_highlight(std::function<void(bool on)> handler) {
        return with([&] { this->on_highlight_ = std::move(handler); });
    }
    Self& closes_with(const Control* owner) {  // for controls above the page that close with their owner
        return with([&] { this->owner_ = Handle<>(const_cast<Control*>(owner)); });
    }
    Self& hidden(bool hidden = true) {
        return with([&] { this->visible_ = !hidden; });
    }
    Self& disabled(bool disabled = true) {
        return with([&] { this->enabled_ = !disabled; });
    }

    // A look of the theme. Call it first, then change what is different about this control.
    Self& variation(std::string_view look) {
        return with([&] { this->use_look(look); });
    }
    Self& restyle(const std::function<void(Look&)>& change) {
        return with([&] { change(this->own_look()); });
    }
    Self& color(Color color) {
        return with([&] { this->own_look().all_texts(color); });
    }

    using Base::neighbours;
    using Base::tooltip;

private:
    template <class Change>
    Self& with(Change&& change) {
        change();
        this->changed();
        return static_cast<Self&>(*this);
    }
};

}
