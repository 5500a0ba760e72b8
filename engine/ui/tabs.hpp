#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/containers.hpp"

namespace qf::ui {

// Buttons side by side, of which one is chosen. Gamepads switch them wherever the focus is: the tabs of a
// panel with the shoulder buttons, those of a page inside it with the triggers.
class TabRow : public Fluent<TabRow, Row> {
public:
    enum class By { shoulders, triggers };
    explicit TabRow(float gap, By by = By::shoulders) : Fluent(gap), by_(by) {}

    bool command(Command command, bool repeated) override;

private:
    By by_;
};

// Several pages of which one is visible, with a row of buttons to choose it.
class Tabs : public Fluent<Tabs, Column> {
public:
    Tabs();

    Control& leaf(std::string_view title, std::string_view name = "");  // adds an empty page
    Tabs& on_choose(std::function<void(int index)> handler) { return on_choose_ = std::move(handler), *this; }
    int chosen() const { return chosen_; }
    void choose(int index);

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
