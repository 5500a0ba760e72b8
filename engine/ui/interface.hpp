#pragma once

#include "engine/input/keys.hpp"
#include "engine/ui/containers.hpp"
#include "engine/ui/text_target.hpp"
#include "engine/ui/tooltip.hpp"

#include <functional>

namespace qf::ui {

class Scroll;

// Manages a screen's controls: passes on the player's input, tracks focus and pointer, and shows tooltips. If
// a modal control is open, only the topmost one gets focus and pointer.
class Interface {
public:
    explicit Interface(Vec2 size = {640, 360});
    ~Interface();

    // For so long, a control that has just come to its place can't be pressed: the press is meant for
    // another.
    static constexpr float double_press_s = 0.3f;

    Layer& root() { return *root_; }        // the screen's own controls
    Layer& overlay() { return *overlay_; }  // popups and dialogs
    Rect rect() const { return canvas_root_->rect(); }

    // A screen forwards its own calls to these.
    void overlay_input(InputEvent& event);
    void control_input(InputEvent& event);
    void frame_step(double real_seconds);
    void draw(Canvas& canvas);

    Control* focused() const { return focus_.get(); }
    void focus(Control* control);       // null: no control
    bool focus(std::string_view name);  // false if it can't take the focus or doesn't exist
    bool move_focus(Way way);
    Control* hovered() const { return hover_.get(); }
    Control* top() const;  // the topmost modal control, or the root
    const Control* tooltip() const { return tooltip_.plate(); }
    // Whether letters go into the focused field. Enter and gamepads end that until the next key, or until the
    // field is given the focus again: a page that refuses what was typed does so.
    bool wants_text() const;
    // Returns false if the player hadn't begun to type: the field was neither pressed nor changed.
    bool end_typing();
    // A field that is or was pressed, not one that only got the focus.
    std::optional<TextTarget> text_target() const;
    bool finger() const { return finger_; }  // the pointer is a finger

    // Sends all events to `take` first, until it returns true or the owner is removed.
    void capture(Handle<> owner, std::function<bool(InputEvent&)> take);
    void stop_capture() { capture_ = {}; }

    void defer(std::function<void()> work);  // runs after the current event
    void destroy_later(std::unique_ptr<Control> control);
    // Runs deferred work and updates the layout. Don't call it from a control's handlers: it may destroy that
    // control.
    void settle();

    Control* find(std::string_view name) const;
    template <class Each>
    void for_each(Each&& each) const {  // all visible controls, in drawing order
        walk(*canvas_root_, each);
    }

private:
    template <class Each>
    static void walk(Control& control, Each&& each) {
        if (!control.visible()) return;
        each(control);
        for (const auto& child : control.children()) walk(*child, each);
    }

    void point_at(Vec2 place, bool finger);
    Control* at(Vec2 place, bool with_tooltip = false) const;
    Control* control_at(Vec2 place) const;
    void key_event(InputEvent& event);
    void stick_event(InputEvent& event);
    void trigger_event(InputEvent& event);
    void button_event(InputEvent& event);
    void wheel_event(InputEvent& event);
    Scroll* scroll_at(Vec2 place) const;
    void pointer_down(InputEvent& event);
    void pointer_moved(InputEvent& event);
    void pointer_up(InputEvent& event);
    bool is_stray(const Control& control, std::optional<Vec2> place) const;
    void watch(double real_seconds);
    bool command(Command command, bool repeated);
    std::vector<Control*> receivers_of(Command command) const;
    void step_focus(int by);
    void show_focus(bool shown);
    void scroll_into_view(const Control& control);
    std::vector<Control*> open_scopes() const;
    bool remember_opened();
    void follow_scopes();
    void repeat_stick(double real_seconds);
    static bool may_focus(const Control& control);
    std::vector<Control*> focusable_in(const Control& within) const;

    std::unique_ptr<Layer> canvas_root_;
    Layer* root_;
    Layer* overlay_;
    Handle<> focus_, hover_, pressed_, held_by_key_;
    Vec2 pointer_{-1, -1}, pressed_at_{0, 0};
    struct Press {
        Handle<> control;
        std::optional<Vec2> place;  // none: by key
        double at_s = -100;
    };
    Press last_press_;
    double time_s_ = 0;
    std::optional<Vec2> focus_place_;  // of the last control that had it
    bool finger_ = false, scrolling_ = false, focus_shown_ = false;

    enum class Typing { over, possible, begun };
    Typing typing_ = Typing::over;

    struct Scope {
        Handle<> control, focus_before;
        std::string focus_name;
    };
    std::vector<Scope> scopes_;  // the open modal controls, starting with the lowest

    struct Capture {
        Handle<> owner;
        std::function<bool(InputEvent&)> take;
    };
    Capture capture_;

    std::optional<Command> stick_;  // the direction in which the gamepad's stick or cross is held
    double stick_wait_s_ = 0;
    std::optional<PadAxis> trigger_;  // the one that is held
    Tooltip tooltip_;

    std::vector<std::function<void()>> deferred_;
    std::vector<std::unique_ptr<Control>> removed_;
    std::uint64_t laid_out_ = 0;
};

}
