#pragma once

#include <cstdint>
#include <string_view>

// What the session needs to know from later rooms: the running hunt, the Haven, the book of lairs. Each link
// exists as long as its owner, and may be missing.
namespace qf {

class Session;

class HuntLink {
public:
    explicit HuntLink(Session& session);
    virtual ~HuntLink();
    HuntLink(const HuntLink&) = delete;
    virtual bool companion_combat_active() const = 0;  // then companions can't learn
    virtual bool is_in_the_wilds() const = 0;          // not in a dungeon or a battle of armies

private:
    Session& session_;
};

class HavenLink {
public:
    explicit HavenLink(Session& session);
    virtual ~HavenLink();
    HavenLink(const HavenLink&) = delete;
    virtual bool is_live() const = 0;  // shown as the hub, not behind the title screen

private:
    Session& session_;
};

// Records the lairs that were ever completed, and offers rushes through them.
class LairBook {
public:
    explicit LairBook(Session& session);
    virtual ~LairBook();
    LairBook(const LairBook&) = delete;
    virtual bool record_clear(std::string_view lair_id) = 0;  // false: try again later

private:
    Session& session_;
};

}
