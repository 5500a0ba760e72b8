#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/containers.hpp"

namespace qf::ui {

// Buttons of which one is chosen, side by side. A gamepad turns them from wherever its focus is: the tabs of
// a whole panel with its shoulder buttons, the leaves of a page in it with its triggers.
class TabRow : public Fluent<TabRow, Row> {
public:
    enum class By { shoulders, triggers };
    explicit TabRow(float gap, By by = By::shoulders) : Fluent(gap), by_(by) {}

    bool command(Command command, bool repeated) override;

private:
    By by_;
};

// Several leaves of which one is seen, and a strip of buttons to choose it.
class Tabs : public Fluent<Tabs, Column> {
public:
    Tabs();

    Control& leaf(std::string_view title, std::string_view name = "");  // a new one, to be filled
    Tabs& on_choose(std::function<void(int index)> handler) { return on_choose_ = std::move(handler), *this; }
    int chosen() const { return chosen_; }
    void choose(int index);
    bool keeps_state_unnamed() const override { return true; }

protected:
    void copy_state(const Control& before) override { turn_to(static_cast<const Tabs&>(before).chosen_); }

private:
    void turn_to(int index);
    TabRow* strip_;
    Panel* leaves_;
    int chosen_ = 0;
    std::function<void(int)> on_choose_;
};

}
