#pragma once

#include "game/career/bonds.hpp"
#include "screens/character/companion_cards.hpp"

namespace qf {

// The companions that follow the hunter, and those in the stables.
class PetsTab : public ui::Fluent<PetsTab, CompanionCards> {
public:
    explicit PetsTab(CharacterPanel& panel) : Fluent(panel) { named("PetsTab"); }

private:
    void build() override;
    CompanionCard card_of(const PetRecord& pet, bool follows);
    void add_build(ui::Control& rows, const PetRecord& pet);
    void add_slot(ui::Control& choices, std::int64_t uid, const CompanionBuildPlan& plan, int slot);
    void add_choice(ui::Control& rows, std::int64_t uid, const CompanionBuildPlan& plan, int slot);
    void stable(std::int64_t uid);
    void activate(std::int64_t uid);
    std::string status_of(std::int64_t uid) const;

    bool fight_ = false;  // a fight was going on when the page was built, so companions can't be swapped
};

}
