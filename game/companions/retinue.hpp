#pragma once

#include "game/companions/proto_pet.hpp"
#include "game/hunter/proto_player.hpp"
#include "game/session/session.hpp"

namespace qf {

// The companions that a hunter carries: it brings them onto the stage, lets the wounded rest while no fight
// is near, and writes down how they are, so that they arrive on the next stage as they left this one.
class Retinue : public Encounter, public HuntLink {
public:
    Retinue(Session& session, const ProtoPlayer& hunter, bool in_the_wilds = true)
        : HuntLink(session), session_(session), hunter_(hunter), in_the_wilds_(in_the_wilds) {}

    void begin() override { follow_roster(); }
    void step() override;
    void creature_died(ProtoCreature& creature, const Hit& last) override;  // kills that are shared bond
    bool companion_combat_active() const override;
    bool is_in_the_wilds() const override { return in_the_wilds_; }

    // A new companion begins where it was caught. Whoever has followed longest makes room for it.
    void adopt(PetRecord pet, Vec2 at);
    void take_over(const Retinue& origin);  // the same companions come back from another stage
    ProtoPet* body_of(std::int64_t uid) const;

private:
    void follow_roster();
    ProtoPet& bring(const PetRecord& pet, Vec2 at);
    Vec2 beside_hunter();
    void gather();
    void rest();
    void write_down();

    Session& session_;
    const ProtoPlayer& hunter_;
    bool in_the_wilds_;  // no dungeon, no battle of armies
    std::vector<Ref<ProtoPet>> bodies_;
    std::optional<std::uint64_t> followed_;  // the session's revision whose roster is here
    bool hunter_fell_ = false;
};

}
