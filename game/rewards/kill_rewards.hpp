#pragma once

#include "game/session/session.hpp"
#include "game/stage/encounter.hpp"

namespace qf {

// What a kill earns.
class KillRewards : public Encounter {
public:
    explicit KillRewards(Session& session) : session_(session) {}
    void creature_died(ProtoCreature& creature, const Hit& last) override;

private:
    // In the order in which a kill comes to them: what one changes, the next may ask for.
    void feed_flasks();

    Session& session_;
};

}
