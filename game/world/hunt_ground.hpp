#pragma once

#include "game/world/world.hpp"

#include <span>
#include <utility>

namespace qf {

// The ground of a hunt, and what keeps it loaded: the endless world, or a dungeon.
class HuntGround {
public:
    virtual ~HuntGround() = default;

    virtual World& world() = 0;
    // Called in each frame until it returns true: the first ground is ready.
    virtual bool boot() { return true; }
    virtual float boot_progress() const { return 1; }  // 0 to 1
    virtual bool failed() const { return false; }      // no ground could be made
    // Called in each step: loads the ground around these places.
    virtual void follow(std::span<const Vec2>) {}
};

// Ground that is complete from the start: ReadyGround<DungeonWorld>(stages).
template <class Land>
class ReadyGround : public HuntGround {
public:
    template <class... Given>
    explicit ReadyGround(Given&&... given) : world_(std::forward<Given>(given)...) {}
    Land& world() override { return world_; }

private:
    Land world_;
};

}
