#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "game/stage/telegraphs.hpp"

namespace qf {

// The warnings on the ground: the filling has reached the edge when the blow lands. All of them are drawn in
// one batch, and their lines once more over the bodies that stand in them.
class WarningsView {
public:
    void draw(Canvas& canvas, const Telegraphs& telegraphs) const;

private:
    Program program_{"warnings"};
};

}
