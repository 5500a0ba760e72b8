#pragma once

#include "game/stage/looks.hpp"

namespace qf {

// Somebody is spoken to. What they say stands in the settlement graph; the screen of that hunter shows it.
struct TalkBegun {
    BodyId who = 0;        // the hunter
    std::string resident;  // ids of the graph
    std::string place;
    std::string town;  // the key of its name
    bool wounded = false;
    std::string worried_for;  // who of those they care for is wounded; "": nobody
    std::string receipt;      // the key of what they have just settled; "": nothing
    FIELDS(who, resident, place, town, wounded, worried_for, receipt)
};

struct TalkEnded {  // whoever was spoken to isn't there any more, or will not talk
    BodyId who = 0;
    FIELDS(who)
};

}
