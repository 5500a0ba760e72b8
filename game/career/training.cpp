/*
 * Moves points between the free pool and the attributes, and raises endurance ranks. Worn gear
 * limits what can be taken back: `adjust_attribute` tries the change and undoes it, while
 * `refundable` calculates the limit.
 */
#include "game/career/training.hpp"

#include "game/career/hunter_state.hpp"

namespace qf::training {

bool adjust_attribute(HunterState& hunter, Attribute attribute, int requested) {
    Training& training = hunter.training;
    int& value = training.attributes[attribute];
    // With a base of 5, a value of 8 and 2 free points, the change can be from -3 to 2. The zeros
    // keep the range in order for `clamp`.
    const int lowest = std::min(base_attribute - value, 0), highest = std::max(training.attribute_points, 0);
    const int delta = std::clamp(requested, lowest, highest);
    if (delta == 0) return false;

    // Applied before the check, which reads the hunter's current attributes.
    value += delta;
    for (const ItemRecord& worn : hunter.items.equipment)
        if (delta < 0 && !belongings::meets_gear_requirement(hunter, worn)) {
            value -= delta;
            return false;
        }
    training.attribute_points -= delta;
    return true;
}

int refundable(const HunterState& hunter, Attribute attribute) {
    int needed = base_attribute;
    for (const ItemRecord& worn : hunter.items.equipment)
        needed = std::max(needed, worn.required_attribute.value_or(0));
    // Gear needs just one attribute that is high enough. If gear needs 10 and this value is 12, 2
    // points are refundable, or all above the base if another attribute has 10.
    Attributes others = hunter.training.attributes;
    const int value = std::exchange(others[attribute], 0);
    const bool others_carry_it = std::ranges::max(others.values) >= needed;
    return std::max(value - (others_carry_it ? base_attribute : needed), 0);
}

int endurance_training_price(const HunterState& hunter) {
    // The current rank is the index of the next price: at rank 2 it is 200.
    auto rank = static_cast<std::size_t>(hunter.training.endurance_training_rank);
    return rank < Training::endurance_training_prices.size() ? Training::endurance_training_prices[rank] : 0;
}

void train_endurance(HunterState& hunter) {
    ++hunter.training.endurance_training_rank;
    ++hunter.training.attributes[Attribute::vitality];
}

}
