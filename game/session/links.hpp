#pragma once

#include "game/items/item_record.hpp"

#include <cstdint>

// What the session asks of those that come later: the running hunt, the Haven, a lair's run. Each is there
// while its owner lives, and absent by default.
namespace qf {

class Session;
struct CreatureEntry;

class HuntLink {
public:
    explicit HuntLink(Session& session);
    virtual ~HuntLink();
    HuntLink(const HuntLink&) = delete;
    virtual bool companion_combat_active() const = 0;      // then companions learn nothing new
    virtual void refresh_companion(std::int64_t uid) = 0;  // its name, bond or skills have changed

private:
    Session& session_;
};

class HavenLink {
public:
    explicit HavenLink(Session& session);
    virtual ~HavenLink();
    HavenLink(const HavenLink&) = delete;
    virtual bool is_live() const = 0;  // shown as the hub, not behind the title

private:
    Session& session_;
};

// Keeps the lairs that were ever cleared, and offers to rush through them.
class LairBook {
public:
    explicit LairBook(Session& session);
    virtual ~LairBook();
    LairBook(const LairBook&) = delete;
    virtual bool record_clear(std::string_view lair_id) = 0;  // false: ask again later

private:
    Session& session_;
};

// A finished lair, whose spoils are booked once.
class LairRun {
public:
    struct Spoils {
        int shards = 0;
        bool cosmetic = false;
    };

    virtual ~LairRun() = default;
    virtual bool finished() const = 0;
    virtual const std::string& lair_id() const = 0;
    virtual std::optional<Spoils> spoils() const = 0;  // none once it is settled
    virtual bool legendary() const = 0;
    virtual const std::string& quest_id() const = 0;  // of a legendary run, like the reward
    virtual ItemRecord reward() const = 0;
    virtual void settle() = 0;
};

// What creatures are called today. Companions caught long ago may still have a former name.
class Bestiary {
public:
    virtual ~Bestiary() = default;
    virtual const CreatureEntry* giant_dragon(std::string_view /*id*/) const { return nullptr; }  // or bundle
    virtual const CreatureEntry* revised_appearance(std::string_view /*id*/) const { return nullptr; }
    virtual const CreatureEntry* creature(std::string_view /*content name*/) const { return nullptr; }
};

}
