#include "paint/worn/worn.hpp"

namespace qf::paint {

static std::vector<Order> plan() {
    std::vector<Order> orders;
    for (auto some : {wing_orders, aura_orders, flame_orders, form_orders, relic_orders})
        std::ranges::move(some(), std::back_inserter(orders));
    return orders;
}

static const Subject worn{"worn", plan};

}
