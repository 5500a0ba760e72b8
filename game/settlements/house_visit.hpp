#pragma once

#include "game/land/house_plan.hpp"
#include "game/stage/encounter.hpp"
#include "game/stage/looks.hpp"
#include "game/world/proto_world.hpp"

namespace qf {

struct HouseVisited {  // whoever lives there is spoken to; the screen of that hunter shows what they say
    BodyId who = 0;    // the hunter
    HouseKind kind = HouseKind::shelter;
    Vec2i house{0, 0};  // its key
    FIELDS(who, kind, house)
};

// Somebody is at home in the house that the hunter enters, beside their chest.
class HouseVisit : public Encounter {
public:
    HouseVisit(const ProtoPlayer& hunter, const ProtoWorld& world) : hunter_(hunter), world_(world) {}

    void step() override;
    void accepted(const Offer& offer, ProtoPlayer& hunter) override;

private:
    const HousePlan* house_around() const;
    void furnish(const HousePlan& house);

    const ProtoPlayer& hunter_;
    const ProtoWorld& world_;
    std::optional<Vec2i> furnished_;  // the key of that house
    Vec2 speaker_{0, 0};
};

}
