#pragma once

#include "engine/base/hash.hpp"

#include <deque>
#include <optional>
#include <unordered_set>

namespace qf {

// A set of places that remembers their order. When it is full, a new place replaces the oldest.
class RecentPlaces {
public:
    explicit RecentPlaces(std::size_t most);

    bool contains(Vec2i place) const { return known_.contains(packed(place)); }
    const std::deque<Vec2i>& all() const { return places_; }  // the oldest first

    // Returns the place that was removed for it.
    std::optional<Vec2i> add(Vec2i place);

private:
    std::size_t capacity_;
    std::deque<Vec2i> places_;
    std::unordered_set<std::uint64_t> known_;
};

}
