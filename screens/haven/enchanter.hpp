#pragma once

#include "game/career/alchemy.hpp"
#include "screens/haven/craft_page.hpp"

namespace qf {

// Ivo's tower: binds spirit essences into gear, and, with a rune, into the hunter's skills.
class Enchanter : public CraftPage {
public:
    explicit Enchanter(HavenScreen& haven);

private:
    std::string title() const override;
    void add_above(ui::Control& column) override;
    void fill(ui::Control& rows) override;
    void add_beside(ui::Control& row) override;
    void add_ring(ui::Control& rows);
    void add_odds(ui::Control& rows, const ItemRecord& item);
    void enchant(const ItemRecord& shown);

    void add_alchemy(ui::Control& rows);
    void add_inscriptions(ui::Control& rows, const AlchemyRecipe& recipe);
    void inscribe(const SkillDef& base, const AlchemyRecipe& recipe);

    bool alchemy_ = false;
    bool refused_ = false;
    std::optional<SkillDef> inscribed_;  // the last result
};

}
