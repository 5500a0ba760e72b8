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
    void record_defeat(const ProtoCreature& creature);
    void feed_flasks();
    void credit_experience(const ProtoCreature& creature);
    bool grant_level_ups(int mastery_points);
    void tell_mastery(const mastery::Gain& gain);

    ProtoPlayer* own_hunter() const;  // of this session; none while it watches

    Session& session_;
};

}
