#pragma once

#include "screens/haven/service.hpp"
#include "screens/panels/attribute_editor.hpp"

namespace qf {

// Attribute points, and the endurance training that adds to them for gold.
class AttributesService : public Service {
public:
    explicit AttributesService(HavenScreen& host);

private:
    std::string title() const override;
    void fill(ui::Control& rows) override;
    void fill_training(ui::Control& rows);
    void add_ranks(ui::Control& rows);
    void add_next_rank(ui::Control& rows, int price);

    void turn_to_training(bool trains);
    void train(int offered_rank);

    AttributeEditor editor_;
    bool trains_ = false;
    std::string_view answer_;  // the text about the last purchase; "" at first
};

}
