#pragma once

#include "game/session/session.hpp"

namespace qf {

// What is within reach, the best first: an expedition, Eron's pay, a great one, the next level, a set.
std::vector<std::string> nearly_reached(const Session& session);

// What a hunter had when they went out, so that whoever comes home reads what it was good for.
class Outing {
public:
    explicit Outing(const Session& session);
    // What came of it, and what is nearly reached. "": nothing came of it.
    std::string summary(const Session& session) const;

private:
    const ItemRecord* best_find(const HunterState& now) const;

    int kills_, level_;
    std::int64_t gold_;
    std::set<std::int64_t> owned_;   // pieces
    std::set<std::string> open_to_;  // countries
};

}
