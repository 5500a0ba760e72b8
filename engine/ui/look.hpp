#pragma once

#include "engine/canvas/canvas.hpp"

#include <array>
#include <functional>
#include <map>
#include <string>
#include <string_view>

// How controls look: plates, colours and small pictures for each kind of control and each state it can be in.
namespace qf::ui {

enum class State { normal, hover, pressed, hover_pressed, disabled, focus };
constexpr std::size_t state_count = 6;

struct Sides {
    float left = 0, top = 0, right = 0, bottom = 0;

    constexpr Sides() = default;
    constexpr Sides(float all) : Sides(all, all) {}
    constexpr Sides(float horizontal, float vertical) : Sides(horizontal, vertical, horizontal, vertical) {}
    constexpr Sides(float left, float top, float right, float bottom)
        : left(left), top(top), right(right), bottom(bottom) {}
    Vec2 sum() const { return {left + right, top + bottom}; }
    Rect inside(Rect rect) const {
        return {rect.pos + Vec2(left, top), glm::max(rect.size - sum(), Vec2(0))};
    }
};

// The plate behind a control: flat, with an edge and corners cut off in whole pixels, or painted.
struct Box {
    Color fill{0, 0, 0, 0}, edge{0, 0, 0, 0};
    Sides border;    // how wide the edge is on each side
    int radius = 0;  // a corner loses the pixels that lie less than this from it
    Sides margin;    // from the outside to the content
    void (*paint)(Canvas& canvas, Rect at) = nullptr;

    void draw(Canvas& canvas, Rect at) const;
};

// A value for each state.
template <class T>
struct ByState : std::array<T, state_count> {
    using std::array<T, state_count>::operator[];
    T& operator[](State state) { return (*this)[static_cast<std::size_t>(state)]; }
    const T& operator[](State state) const { return (*this)[static_cast<std::size_t>(state)]; }
};

// A small picture that belongs to a kind of control, like the knob of a switch.
struct Mark {
    Vec2 size{0, 0};
    void (*paint)(Canvas& canvas, Vec2 at, State state, bool on) = nullptr;
};

// Everything that one kind of control shows. The box of State::focus is laid over the others.
struct Look {
    ByState<Box> box;
    ByState<Color> text;
    Mark mark;
    Font font = Font::body;
    float text_size = 9;

    TextStyle text_style(State state = State::normal) const;
    void all_boxes(const Box& box);  // of every state but focus
    void all_texts(Color color);
};

// Looks by name: kinds of controls ("Button") and named variations of them ("PrimaryButton"). A new look
// starts as a copy of another and changes what is its own.
class Theme {
public:
    Look& add(std::string_view name, std::string_view like = "");
    const Look& look(std::string_view name) const;  // a name that is missing answers with a plain look

private:
    std::map<std::string, Look, std::less<>> looks_;
};

// The one theme of the program. Whoever owns it hands in its maker before main starts; it runs on first use.
const Theme& theme();
struct ThemeMaker {
    explicit ThemeMaker(std::function<Theme()> make);
};

}
