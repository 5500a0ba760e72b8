#pragma once

#include "screens/haven/service.hpp"

namespace qf {

// The chest that Nara keeps: things move between it and the bag, which lies beside it.
class Chest : public Service {
public:
    explicit Chest(HavenScreen& host) : Service(host, "ChestPage", wide) {}

private:
    using Move = bool (*)(Session& session, std::int64_t uid);

    // One of the two lists, and what a press does with what lies there.
    struct Place {
        const std::vector<ItemRecord>& things;
        std::string_view row, name;  // the text of a line, and the name of its button
        Move move;
    };
    std::string title() const override;
    void add_above(ui::Control& column) override;
    void fill(ui::Control& rows) override;       // what is in the bag
    void add_beside(ui::Control& row) override;  // what is in the chest
    void add_things(ui::Control& rows, const Place& place);
};

}
