#pragma once

#include "game/stage/looks.hpp"

namespace qf {

// A hunter starts to talk to a resident. What they say is in the settlement graph; that hunter's screen shows
// it.
struct TalkBegun {
    BodyId who = 0;        // the hunter
    std::string resident;  // ids of the graph
    std::string place;
    std::string town;  // the key of its name
    bool wounded = false;
    std::string worried_for;  // the wounded person they worry about; "": none
    std::string receipt;      // the key of the text about what they have just settled; "": none
    FIELDS(who, resident, place, town, wounded, worried_for, receipt)
};

struct TalkEnded {  // one of them has left, or the resident refuses to talk
    BodyId who = 0;
    FIELDS(who)
};

}
