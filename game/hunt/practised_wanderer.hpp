#pragma once

#include "game/hunt/hunt.hpp"
#include "game/hunter/practised_player.hpp"
#include "game/settlements/landmarks.hpp"
#include "game/stage/ground_loot.hpp"

#include <map>
#include <set>

namespace qf {

// Somebody who walks through the wilds, played by the workbench: to the places that the arrow leads to, else
// to where they have not been. Fights whoever is met on the way, and takes along what lies there. Whoever
// can't be reached is left alone.
class PractisedWanderer {
public:
    explicit PractisedWanderer(Hunt& hunt, bool dodges = true, const PlayerHabits& habits = {});

    void play();  // before each step

private:
    static constexpr float patient_s = 8;
    using Key = std::pair<int, int>;
    static Key key_of(Vec2i tile) { return {tile.x, tile.y}; }
    static Key region_of(Vec2i tile) { return {tile.x >> 4, tile.y >> 4}; }  // 16 tiles wide

    bool is_free(Vec2i tile) const;
    bool is_open_to(Vec2i tile) const;
    const Pickup* thing_near();
    void take(const Pickup& thing);
    std::optional<Vec2> goal();
    void walk();
    void find_way(Vec2i from);

    Hunter& hunter_;
    PractisedPlayer player_;
    Landmarks landmarks_;
    Connection hits_;
    std::set<Key> known_, blocked_;        // regions; and tiles that it could not reach
    std::vector<Vec2i> way_;               // tiles, the next one last
    std::map<PickupId, int> reached_for_;  // so many steps
    float patience_s_ = patient_s, avoids_s_ = 0, towards_s_ = 0, strolls_s_ = 0;
};

}
