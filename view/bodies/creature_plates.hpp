#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/looks.hpp"

#include <optional>
#include <vector>

namespace qf {

// Health, level and name over the heads of creatures. In a crowd each keeps its bar, but only those in front
// have a level and a name, since texts that cover one another can't be read. Common creatures in a crowd have
// faint ones, and nothing is written over the player's own hunter. Other hunters always have a name.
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
        Vec2 line;  // where the name is written
    };
    void draw_ally(Canvas& canvas, const Ally& ally) const;
    bool claim(const Rect& room);
    bool claim_name(const Plate& plate);

    std::vector<Plate> plates_;
    std::vector<Ally> allies_;
    std::vector<Rect> taken_;
};

}
