#pragma once

#include "game/items/attributes.hpp"

// Attribute points, and the endurance that the Haven's trainer sells.
namespace qf {

struct HunterState;

struct Training {
    static constexpr std::array endurance_training_prices{50, 100, 200, 400, 800};  // gold for each rank

    int attribute_points = 5;
    Attributes attributes;
    int endurance_training_rank = 0;

    static void fields(auto& field, auto& training) {
        field("attribute_points", training.attribute_points, between(0, 1e9));
        field("attributes", training.attributes);
        field("endurance_training_rank", training.endurance_training_rank, between(0, 5));
    }
    bool operator==(const Training&) const = default;
};

namespace training {

// Spends up to `requested` free points. A negative number takes spent ones back, down to the base value, but
// nothing happens if worn gear needs them.
bool adjust_attribute(HunterState& hunter, Attribute attribute, int requested);
int refundable(const HunterState& hunter, Attribute attribute);  // points that worn gear doesn't need

int endurance_training_price(const HunterState& hunter);  // 0 if all ranks are bought
void train_endurance(HunterState& hunter);                // the caller charges the price

}

}
