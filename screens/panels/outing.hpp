#pragma once

#include "game/session/session.hpp"

namespace qf {

// The goals that the hunter has nearly reached, the best first: an expedition, Eron's pay, a great one, the
// next level, a set.
std::vector<std::string> nearly_reached(const Session& session);

// Remembers what a hunter had at the start of a hunt, so that they can read at home what it has brought.
class Outing {
public:
    explicit Outing(const Session& session);
    // What the hunt has brought, and what is nearly reached. "" if it has brought nothing.
    std::string summary(const Session& session) const;

private:
    const ItemRecord* best_find(const HunterState& now) const;

    int kills_, level_;
    std::int64_t gold_;
    std::set<std::int64_t> owned_;   // items
    std::set<std::string> open_to_;  // countries
};

}
