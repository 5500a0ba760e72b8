#pragma once

#include <string_view>

namespace qf {

struct CreatureEntry;

// The current names of creatures. Companions caught in older versions may still have a former name.
class Bestiary {
public:
    virtual ~Bestiary() = default;
    virtual const CreatureEntry* giant_dragon(std::string_view id) const;  // or bundle
    virtual const CreatureEntry* species(std::string_view id) const;
    virtual const CreatureEntry* creature(std::string_view content_name) const;
};

}
