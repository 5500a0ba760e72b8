#pragma once

#include "screens/hunt/blocking_panel.hpp"

namespace qf {

// The question whether to leave, over a hunt that goes on meanwhile.
class PauseMenu : public BlockingPanel {
public:
    explicit PauseMenu(std::function<void()> leave);

private:
    void build() override;
    void entered() override;

    std::function<void()> leave_;
};

}
