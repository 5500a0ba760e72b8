#include "game/world/recent_places.hpp"

namespace qf {

RecentPlaces::RecentPlaces(std::size_t most) : capacity_(most) {}

std::optional<Vec2i> RecentPlaces::add(Vec2i place) {
    if (!known_.insert(packed(place)).second) return std::nullopt;
    places_.push_back(place);
    if (places_.size() <= capacity_) return std::nullopt;
    const Vec2i oldest = places_.front();
    places_.pop_front();
    known_.erase(packed(oldest));
    return oldest;
}

}
