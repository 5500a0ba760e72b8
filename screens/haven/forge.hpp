#pragma once

#include "screens/haven/craft_page.hpp"

namespace qf {

// Edda's forge, which upgrades gear for gold, and the workshop beside it.
class Forge : public CraftPage {
public:
    explicit Forge(HavenScreen& haven);

private:
    std::string title() const override;
    void add_above(ui::Control& column) override;
    void fill(ui::Control& rows) override;
    void add_beside(ui::Control& row) override;
    void add_anvil(ui::Control& rows);
    void add_changes(ui::Control& rows, const ItemRecord& item);
    void add_outlook(ui::Control& rows, const ItemRecord& item);
    void add_upgrade(ui::Control& rows, const ItemRecord& item);

    void upgrade(const ItemRecord& shown);
};

}
