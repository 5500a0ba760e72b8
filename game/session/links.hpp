#pragma once

#include <cstdint>
#include <string_view>

// What the session asks of those that come later: the running hunt, the Haven, the book of lairs. Each is
// there while its owner lives, and absent by default.
namespace qf {

class Session;

class HuntLink {
public:
    explicit HuntLink(Session& session);
    virtual ~HuntLink();
    HuntLink(const HuntLink&) = delete;
    virtual bool companion_combat_active() const = 0;  // then companions learn nothing new
    virtual bool is_in_the_wilds() const = 0;          // no dungeon, no battle of armies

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

}
