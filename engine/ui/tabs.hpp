#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/containers.hpp"

namespace qf::ui {

// Several leaves of which one is seen, and a strip of buttons to choose it.
class Tabs : public Kind<Tabs, Column> {
public:
    Tabs();

    Control& leaf(std::string_view title, std::string_view name = "");  // a new one, to be filled
    Tabs& on_choose(std::function<void(int index)> handler) { return on_choose_ = std::move(handler), *this; }
    int chosen() const { return chosen_; }
    void choose(int index);
    bool lasts_without_name() const override { return true; }

protected:
    void resume(const Control& before) override { turn_to(static_cast<const Tabs&>(before).chosen_); }

private:
    void turn_to(int index);
    Row* strip_;
    Panel* leaves_;
    int chosen_ = 0;
    std::function<void(int)> on_choose_;
};

}
