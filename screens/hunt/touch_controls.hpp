#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/input/input.hpp"

#include <optional>

namespace qf {

// A stick under the left thumb, attack and dodge under the right one. They appear with the first finger.
class TouchControls {
public:
    explicit TouchControls(Input& input) : input_(input) {}

    bool take(const InputEvent& event, Vec2 canvas);  // true: it was for these
    void let_go();
    void draw(Canvas& canvas) const;
    std::optional<Vec2> aim() const;  // a way: that of the finger on the attack, else the last one walked

private:
    struct Button {
        std::string_view action;
        Vec2 from_corner;  // the lower right one
        float radius;
        std::optional<int> finger;
        Vec2 pulled{0, 0};
    };
    void push_stick(Vec2 way);
    bool press(const InputEvent& event, Vec2 canvas);
    void follow(const InputEvent& event, Vec2 canvas);
    void lift(int finger);
    void act(std::string_view action, float strength);  // 0 lets go

    Input& input_;
    bool used_ = false;
    std::optional<int> stick_finger_;
    Vec2 stick_at_{0, 0}, stick_{0, 0}, walked_{1, 0};
    std::array<Button, 2> buttons_{Button{"attack", {54, 54}, 28, {}, {}},
                                   Button{"dodge", {112, 34}, 19, {}, {}}};
};

}
