#pragma once

#include "game/world/world.hpp"

#include <span>
#include <utility>

namespace qf {

// The ground that a hunt stands on, and whatever keeps it there: the endless world, or a dungeon.
class HuntGround {
public:
    virtual ~HuntGround() = default;

    virtual World& world() = 0;
    virtual bool boot() { return true; }               // once a frame, until the first of it is there
    virtual float boot_progress() const { return 1; }  // 0 to 1
    virtual bool failed() const { return false; }      // there is no ground to hunt on
    virtual void follow(std::span<const Vec2>) {}      // once a step: these places must be there
};

// Ground that is whole from the start: ReadyGround<DungeonWorld>(stages).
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
