#pragma once

#include "game/hunter/hunter_sheet.hpp"
#include "game/land/house_plan.hpp"
#include "game/settlements/conversation.hpp"
#include "game/stage/encounter.hpp"
#include "game/stage/looks.hpp"
#include "game/world/world.hpp"

namespace qf {

struct HouseVisited {  // a hunter talks to the resident; that hunter's screen shows what they say
    BodyId who = 0;    // the hunter
    HouseKind kind = HouseKind::shelter;
    Vec2i house{0, 0};  // its key
    FIELDS(who, kind, house)
};

// A hunter who enters a house finds its resident beside a chest. A guest's own machine also calls these
// functions, because it remembers which chests its player has read in.
const HousePlan* house_entered_by(const Body& hunter, const World& world);
void furnish(Stage& stage, const HousePlan* house);  // null: shows no room
SaidText talk_offered_in(const HousePlan& house);

// Visits of the hunter whose hunt it is.
class HouseVisit : public Encounter {
public:
    HouseVisit(const Hunter& hunter, const World& world) : hunter_(hunter), world_(world) {}

    void step() override;
    void accepted(const Offer& offer, Hunter& hunter) override;

private:
    const Hunter& hunter_;
    const World& world_;
    std::optional<Vec2i> furnished_;  // the key of the house whose room is shown
    Conversation talk_;
};

}
