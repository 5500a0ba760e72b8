#pragma once

#include "game/companions/pet.hpp"
#include "game/hunter/hunter.hpp"
#include "game/session/session.hpp"

namespace qf {

// The companions that a hunter carries: brings them onto the stage, lets the downed recover while no fight is
// near, and records their state, so that they arrive on the next stage as they left this one.
class Retinue : public Encounter, public HuntLink {
public:
    Retinue(Session& session, Hunter& hunter, bool in_the_wilds = true)
        : HuntLink(session), session_(session), hunter_(hunter), in_the_wilds_(in_the_wilds) {}

    void begin() override { follow_roster(); }
    void step() override;
    void creature_died(Creature& creature, const Hit& last) override;  // shared kills strengthen bonds
    bool companion_combat_active() const override;
    bool is_in_the_wilds() const override { return in_the_wilds_; }

    // A new companion appears where it was captured. If there is no room, the one that has followed longest
    // goes home.
    void adopt(PetRecord pet, Vec2 at);
    void continue_from(const Retinue& origin);  // the same companions on another stage
    Pet* body_of(std::int64_t uid) const;

private:
    void follow_roster();
    Pet& bring(const PetRecord& pet, Vec2 at);
    Vec2 beside_hunter();
    void gather();
    void rest();
    void record_health();

    Session& session_;
    Hunter& hunter_;
    bool in_the_wilds_;  // not in a dungeon or a battle of armies
    std::vector<Ref<Pet>> bodies_;
    std::optional<std::uint64_t> followed_;  // the session's revision that the bodies match
    bool hunter_fell_ = false;
};

}
