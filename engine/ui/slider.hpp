#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/containers.hpp"

namespace qf::ui {

class TextField;

// Picks a number by dragging a grip. The initial value may be between two steps; the player's changes are
// rounded to steps.
class Slider : public Fluent<Slider> {
public:
    Slider(double lowest, double highest, double step, double value);

    Slider& on_change(std::function<void(double value)> handler) {
        return on_change_ = std::move(handler), *this;
    }
    Slider& ignores_wheel() { return ignores_wheel_ = true, *this; }
    double value() const { return value_; }
    void set(double value) { value_ = value; }  // without calling the handler

    bool press(Vec2 at) override;
    void drag(Vec2 at) override;
    void release(Vec2, bool) override { dragging_ = false; }
    bool wheel(Vec2 at, float notches) override;
    bool command(Command command, bool repeated) override;
    bool takes_drags() const override { return true; }
    bool pressable() const override { return true; }

protected:
    float content_width() const override { return 60; }
    float content_height(float) const override;
    void draw(Canvas& canvas, Rect at) const override;
    void copy_state(const Control& before) override {
        dragging_ = static_cast<const Slider&>(before).dragging_;
    }

private:
    void choose(double value);  // rounds to the nearest step and calls the handler
    double lowest_, highest_, step_, value_;
    bool dragging_ = false, ignores_wheel_ = false;
    std::function<void(double)> on_change_;
};

// An integer between two buttons that lower and raise it. It can also be typed.
class SpinBox : public Fluent<SpinBox, Row> {
public:
    SpinBox(int lowest, int highest, int value, int step = 1);
    SpinBox& on_change(std::function<void(int value)> handler) {
        return on_change_ = std::move(handler), *this;
    }
    int value() const { return value_; }
    void set(int value);  // without calling the handler

private:
    void choose(int value);
    int lowest_, highest_, value_;
    TextField* field_;
    std::function<void(int)> on_change_;
};

}
