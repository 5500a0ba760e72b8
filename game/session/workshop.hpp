#pragma once

#include "engine/records/fields.hpp"

#include <cstdint>

// Materials gathered in hunts, and the trades practised with them.
namespace qf {

struct Workshop {
    std::map<std::string, int> practice;              // trade to uses
    std::map<std::string, int> materials;
    std::map<std::string, std::int64_t> gathered_sites;  // site to the time at which it has grown again

    static void fields(auto& field, auto& workshop) {
        field("practice", workshop.practice, each(at_least(0)));
        field("materials", workshop.materials, each(between(0, 999999)));
        field("gathered_sites", workshop.gathered_sites);
    }
    bool operator==(const Workshop&) const = default;
};

}
