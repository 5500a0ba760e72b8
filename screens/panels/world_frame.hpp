#pragma once

#include "engine/ui/containers.hpp"

namespace qf {

// The background of the lobby: the Haven's courtyard, dimmed, in a frame of bronze and gold.
class WorldFrame : public ui::Fluent<WorldFrame, ui::Layer> {
public:
    WorldFrame() { anchored(ui::Anchor::all()); }

protected:
    void draw(Canvas& canvas, Rect at) const override;
};

}
