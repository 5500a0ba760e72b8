#pragma once

#include "game/items/attributes.hpp"

// Attribute points, and the endurance that the Haven's trainer sells.
namespace qf {

struct Training {
    int attribute_points = 5;
    Attributes attributes;
    int endurance_training_rank = 0;

    static void fields(auto& field, auto& training) {
        field("attribute_points", training.attribute_points);
        field("attributes", training.attributes);
        field("endurance_training_rank", training.endurance_training_rank, between(0, 5));
    }
    bool operator==(const Training&) const = default;
};

}
