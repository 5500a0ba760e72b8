#pragma once

#include "game/hunter/hunter_sheet.hpp"
#include "game/land/house_plan.hpp"
#include "game/settlements/conversation.hpp"
#include "game/stage/encounter.hpp"
#include "game/stage/looks.hpp"
#include "game/world/world.hpp"

namespace qf {

struct HouseVisited {  // whoever lives there is spoken to; the screen of that hunter shows what they say
    BodyId who = 0;    // the hunter
    HouseKind kind = HouseKind::shelter;
    Vec2i house{0, 0};  // its key
    FIELDS(who, kind, house)
};

// Somebody is at home in the house that a hunter enters, beside their chest. A guest's own machine asks
// these, too: every player keeps memories of their own.
const HousePlan* house_entered_by(const Body& hunter, const World& world);  // null: they are outside
void furnish(Stage& stage, const HousePlan* house);                         // null: nobody sees a room
SaidText talk_offered_in(const HousePlan& house);

// For the hunter whose hunt it is.
class HouseVisit : public Encounter {
public:
    HouseVisit(const Hunter& hunter, const World& world) : hunter_(hunter), world_(world) {}

    void step() override;
    void accepted(const Offer& offer, Hunter& hunter) override;

private:
    const Hunter& hunter_;
    const World& world_;
    std::optional<Vec2i> furnished_;  // the key of that house
    Conversation talk_;
};

}
