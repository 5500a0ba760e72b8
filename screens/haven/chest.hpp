#pragma once

#include "screens/haven/service.hpp"
#include "screens/panels/item_shelf.hpp"

namespace qf {

// Nara's chest: items can be moved between it and the bag, which is shown beside it.
class Chest : public Service {
public:
    explicit Chest(HavenScreen& host) : Service(host, "ChestPage", wide) {}

private:
    using Move = bool (*)(Session& session, std::int64_t uid);

    // The bag or the chest, and what a press on an item in it does.
    struct Place {
        const std::vector<ItemRecord>& things;
        std::string_view title, empty, name;  // name: prefix of the items' buttons
        Move move;
    };
    std::string title() const override;
    void add_above(ui::Control& column) override;
    void fill(ui::Control& rows) override;       // what is in the bag
    void add_beside(ui::Control& row) override;  // what is in the chest
    void add_place(ui::Control& rows, const Place& place);

    ItemFilter shown_ = ItemFilter::all;
};

}
