#pragma once

#include "screens/haven/service.hpp"
#include "screens/panels/item_shelf.hpp"

namespace qf {

// The chest that Nara keeps: things move between it and the bag, which lies beside it.
class Chest : public Service {
public:
    explicit Chest(HavenScreen& host) : Service(host, "ChestPage", wide) {}

private:
    using Move = bool (*)(Session& session, std::int64_t uid);

    // One of the two, and what a press does with what lies there.
    struct Place {
        const std::vector<ItemRecord>& things;
        std::string_view title, empty, name;  // the last is that of a thing's button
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
