#pragma once

#include "game/items/item_record.hpp"

namespace qf {

// A hunter's run through a lair. Its spoils are paid once, after it is finished.
class LairRun {
public:
    struct Spoils {
        int shards = 0;
        bool cosmetic = false;
    };

    virtual ~LairRun() = default;
    virtual bool finished() const = 0;
    virtual const std::string& lair_id() const = 0;
    virtual std::optional<Spoils> spoils() const = 0;  // empty once they are paid
    virtual bool legendary() const = 0;
    virtual const std::string& quest_id() const = 0;  // for legendary runs only, like the reward
    virtual ItemRecord reward(int level) const = 0;
    virtual void mark_paid() = 0;
    virtual bool is_reported() const { return false; }  // already in the book of lairs
};

}
