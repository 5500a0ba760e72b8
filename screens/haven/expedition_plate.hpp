#pragma once

#include "engine/ui/control.hpp"
#include "game/content/endgame_drops.hpp"

namespace qf {

// A picture of the boss at the end of an expedition, with the escort, in the country where they live.
class ExpeditionPlate : public ui::Fluent<ExpeditionPlate> {
public:
    explicit ExpeditionPlate(const EndgameDrop& drop) : drop_(drop) { min_size(0, 126); }

private:
    bool clips() const override { return true; }
    void draw(Canvas& canvas, Rect at) const override;

    const EndgameDrop& drop_;
};

}
