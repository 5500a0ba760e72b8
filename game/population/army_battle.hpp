#pragma once

#include "game/population/wilds.hpp"
#include "game/rewards/drops.hpp"

namespace qf {

// The battle against the dark army, which a hunter has agreed to. Squads keep appearing around the hunter
// until the whole army has died. The last to come is their general. A hunter who dies or leaves earlier
// meets the rest another time.
class ArmyBattle : public Encounter {
public:
    ArmyBattle(Wilds& wilds, Session& session, Drops& drops)
        : wilds_(wilds), session_(session), drops_(drops) {}

    void begin() override;
    void step() override;
    void creature_died(Creature& creature, const Hit& last) override;
    void creature_captured(Creature& creature) override { resolve_army_rank(creature); }

private:
    int reserve() const { return session_.hunter().contracts.dark_army_remaining; }
    int deployed() const;  // the part of the reserve that is on the field
    int available() const;
    int squad_limit() const;
    bool has_general() const;
    void end();
    void win(const Creature& last);
    void lose();
    void army_reinforce();
    void send_general(Vec2 at, Rng& rng);
    void send_soldiers(std::span<const Vec2> places, Rng& rng);
    void choose_force(float progress);
    void call_the_lost(Rng& rng);
    std::vector<Vec2> swarm_positions(int size, Rng& rng) const;
    void announce_reserve();
    void resolve_army_rank(Creature& creature);

    Wilds& wilds_;
    Session& session_;
    Drops& drops_;
    float next_muster_s_ = 0.2f, notice_s_ = 0;
    float force_ = 0;   // multiplies the damage of the last squad
    float lull_s_ = 0;  // since one of them was hit
    Connection struck_;
    Vec2 from_{0, -1};  // the side from which the last squad came
};

}
