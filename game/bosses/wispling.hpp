#pragma once

#include "game/creatures/wisp.hpp"

namespace qf {

// A light out of the fog that a hag has called. It fights at once, is no stronger in a far country than at
// home, and goes out after twelve seconds.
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
