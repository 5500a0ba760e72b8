#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/looks.hpp"

#include <optional>
#include <vector>

namespace qf {

// Health, level and name over the heads of creatures. In a crowd each keeps its bar, but only who stands in
// front has a level and a name: texts that cover one another can't be read. Among many, those of common ones
// are faint, and nothing is written over the hunter whom the player leads. Other hunters always have a name.
class CreaturePlates {
public:
    void add(const CreatureLook& look, Vec2 at);
    void add(const HunterLook& ally, Vec2 at);
    void draw(Canvas& canvas, const std::optional<Vec2>& hunter);

private:
    struct Plate {
        const CreatureLook* look;
        Vec2 at;
        Rect bar;
        bool has_level = false, has_name = false;
    };
    struct Ally {
        const HunterLook* look;
        Vec2 line;  // on which the name stands
    };
    void draw_ally(Canvas& canvas, const Ally& ally) const;
    bool claim(const Rect& room);
    bool claim_name(const Plate& plate);

    std::vector<Plate> plates_;
    std::vector<Ally> allies_;
    std::vector<Rect> taken_;
};

}
