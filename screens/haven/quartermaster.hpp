#pragma once

#include "screens/haven/service.hpp"
#include "screens/panels/bulk_sale.hpp"

namespace qf {

// Where hunters sell: gear after a look at it, other items with one press, or everything of one rarity. Nel's
// mounts are offered below the bag.
class Quartermaster : public Service {
public:
    explicit Quartermaster(HavenScreen& haven);

private:
    std::string title() const override;
    void add_above(ui::Control& column) override;
    void fill(ui::Control& rows) override;
    void add_beside(ui::Control& row) override;
    void add_gear(ui::Control& rows, const ItemRecord& item);
    void add_stack(ui::Control& rows, const ItemRecord& item);
    void add_stables(ui::Control& rows);
    void add_comparison(ui::Control& card, const ItemRecord& item);
    void add_next_mount(ui::Control& card);

    void sell(std::int64_t uid, std::int64_t offered);
    void offer(const RarityQuote& all);
    void sell_all(const RarityQuote& all);
    void refuse();
    void welcome(std::string_view mount);
    void tell_of_trade(std::function<std::string()> news);

    std::int64_t inspected_ = -1;
};

}
