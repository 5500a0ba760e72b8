#pragma once

#include "game/hunt/hunt.hpp"
#include "game/hunter/player_bot.hpp"
#include "game/settlements/landmarks.hpp"
#include "game/stage/ground_loot.hpp"

#include <map>
#include <set>

namespace qf {

// A simulated player who walks through the wilds: to the places that the arrow shows, otherwise to unknown
// regions. It fights the foes on its way and picks up loot. It ignores foes that it can't reach.
class HuntBot {
public:
    explicit HuntBot(Hunt& hunt, bool dodges = true, const PlayerHabits& habits = {});

    void play();  // before each step

private:
    static constexpr float gives_up_after_s = 8;
    using Key = std::pair<int, int>;
    static Key key_of(Vec2i tile) { return {tile.x, tile.y}; }
    static Key region_of(Vec2i tile) { return {tile.x >> 4, tile.y >> 4}; }  // 16 tiles wide

    bool is_free(Vec2i tile) const;
    bool is_open_to(Vec2i tile) const;
    const Pickup* nearest_pickup();
    void take(const Pickup& thing);
    std::optional<Vec2> goal();
    void walk();
    void find_path(Vec2i from);

    Hunter& hunter_;
    PlayerBot player_;
    Landmarks landmarks_;
    Connection hits_;
    std::set<Key> known_, blocked_;        // regions; and tiles that it couldn't reach
    std::vector<Vec2i> path_;              // tiles in reverse order
    std::map<PickupId, int> reached_for_;  // for how many steps
    float time_left_s_ = gives_up_after_s, avoids_s_ = 0, towards_s_ = 0, strolls_s_ = 0;
};

}
