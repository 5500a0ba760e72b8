/*
 * Holds a hunter's attribute values in an array indexed by the enum, so the order of the words is
 * also the order in which `fields` pairs names with values.
 */
#pragma once

#include "engine/records/fields.hpp"

#include <cstdint>

namespace qf {

WORDS(Attribute, might, agility, intellect, vitality, willpower);
inline constexpr std::size_t attribute_count = words<Attribute>.size();
inline constexpr int base_attribute = 10;  // what every hunter starts with; only points above it count

struct Attributes {
    // One entry per attribute: a further attribute without its own entry here would start at 0,
    // not at the base.
    std::array<int, attribute_count> values{base_attribute, base_attribute, base_attribute, base_attribute,
                                            base_attribute};

    int& operator[](Attribute attribute) { return values[static_cast<std::size_t>(attribute)]; }
    int operator[](Attribute attribute) const { return values[static_cast<std::size_t>(attribute)]; }
    bool operator==(const Attributes&) const = default;

    static void fields(auto& field, auto& attributes) {
        for (std::size_t i = 0; i < attribute_count; ++i)
            field(words<Attribute>[i], attributes.values[i], between(0, 1e9));
    }
};

}
