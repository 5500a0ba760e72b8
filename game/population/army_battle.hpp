#pragma once

#include "game/population/wilds.hpp"

namespace qf {

// The dark army, which a hunter has agreed to meet: squads muster around them, again and again, until nobody
// of the army is left. Whoever falls or leaves earlier meets the rest another time.
class ArmyBattle : public Encounter {
public:
    ArmyBattle(Wilds& wilds, Session& session) : wilds_(wilds), session_(session) {}

    void begin() override;
    void step() override;
    void creature_died(Creature& creature, const Hit& last) override;
    void creature_captured(Creature& creature) override { resolve_army_rank(creature); }

private:
    int reserve() const { return session_.hunter().contracts.dark_army_remaining; }
    int available() const;
    void end();
    void lose();
    void tell_of_defeat();
    void army_reinforce();
    void call_the_lost();
    std::vector<Vec2> swarm_positions(int size, Rng& rng) const;
    void announce_reserve();
    void resolve_army_rank(Creature& creature);

    Wilds& wilds_;
    Session& session_;
    bool is_lost_ = false;  // and its hunter doesn't know it yet
    float next_muster_s_ = 0.2f, notice_s_ = 0;
    Vec2 from_{0, -1};  // whence the last squad came
};

}
