#pragma once

#include "game/hunter/proto_player.hpp"

namespace qf {

// Somebody who knows the game, played by the workbench: one key every 0.3 s, openers before what they open
// for, charge gathered before it is spent, two of three warnings dodged, a sip when half of the health is
// gone. Whoever dodges also walks off warned ground and out of the way of shots.
class PractisedPlayer {
public:
    explicit PractisedPlayer(ProtoPlayer& hunter, bool casts = true, bool dodges = true)
        : hunter_(hunter), casts_(casts), dodges_(dodges) {}

    void play(float notices = 1e6f);  // goes for the nearest foe that is not farther away
    bool fights() const { return fights_; }

private:
    const Body* nearest_foe(float within) const;
    void press_best(const Body& foe, float distance);
    bool waits(const SkillDef& skill, const Body& foe) const;
    void avoid();
    void dodge();

    ProtoPlayer& hunter_;
    bool casts_, dodges_, fights_ = false;
};

}
