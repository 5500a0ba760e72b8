#pragma once

#include "engine/canvas/canvas.hpp"

#include <array>
#include <functional>
#include <map>
#include <string>
#include <string_view>

// What controls look like: plates, colours and marks for each kind of control and each of its states.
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

// The plate behind a control: flat, with an edge and corners cut off in whole pixels, or painted by a
// function.
struct Box {
    Color fill{0, 0, 0, 0}, edge{0, 0, 0, 0};
    Sides border;    // the width of the edge on each side
    int radius = 0;  // one more than the pixels cut off at each corner
    Sides margin;    // from the outer edge to the content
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

// A small picture that is part of a control, such as the knob of a switch.
struct Mark {
    Vec2 size{0, 0};
    void (*paint)(Canvas& canvas, Vec2 at, State state, bool on) = nullptr;
};

// Everything that defines how a kind of control looks. The box of State::focus is drawn on top of the others.
struct Look {
    ByState<Box> box;
    ByState<Color> text;
    Mark mark;
    Font font = Font::body;
    float text_size = 9;

    TextStyle text_style(State state = State::normal) const;
    void all_boxes(const Box& box);  // for all states but focus
    void all_texts(Color color);
};

// Looks by name: for kinds of controls ("Button") and their variations ("PrimaryButton"). A new look starts
// as a copy of another one.
class Theme {
public:
    Look& add(std::string_view name, std::string_view like = "");
    const Look& look(std::string_view name) const;  // returns a plain look if there is none of that name

private:
    std::map<std::string, Look, std::less<>> looks_;
};

// The program's only theme. A ThemeMaker registers the function that creates it before main starts; it is
// called on first use.
const Theme& theme();
struct ThemeMaker {
    explicit ThemeMaker(std::function<Theme()> make);
};

}
