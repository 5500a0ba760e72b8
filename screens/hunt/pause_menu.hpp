#pragma once

#include "engine/ui/page.hpp"

namespace qf {

// The question whether to leave, over a hunt that goes on meanwhile.
class PauseMenu : public ui::Page {
public:
    explicit PauseMenu(std::function<void()> leave);

    std::function<void()> closed;

private:
    void build() override;
    void entered() override;
    bool cancel() override { return close(), true; }
    void close();

    std::function<void()> leave_;
};

}
