#pragma once

#include "game/creatures/wisp.hpp"

namespace qf {

// A light that a hag has summoned from the fog. It attacks at once, has the same strength at every level, and
// goes out after twelve seconds.
class Wispling : public Wisp {
public:
    Wispling();
    void step() override;

protected:
    void set_up() override;

private:
    void go_out();

    float life_ = 12;  // seconds
};

}
