#pragma once

#include "game/session/session.hpp"
#include "game/settlements/conversation.hpp"
#include "game/settlements/stray_blows.hpp"
#include "game/settlements/town_actor.hpp"
#include "game/stage/stage.hpp"
#include "game/world/world.hpp"

namespace qf {

// The health of people who were hurt in this hunt, for all settlements, because some travel between them.
struct WoundedPeople {
    std::map<std::string, float, std::less<>> health;  // by id
};

// The people of one settlement: who is there, where they go, and what is saved of what happens to them. They
// exist while their ground is loaded, and move while a hunter is near.
class SettlementRoster : public Encounter {
public:
    static constexpr std::string_view tracker = "core.inhabitant.tracker";

    struct Town {
        std::string settlement, site, name;  // ids, and the key of its name
        Vec2 middle{0, 0};
        float reach = 0;   // to its farthest house
        float mirror = 1;  // -1 mirrors the places in it
    };
    using Find = std::optional<Town> (*)(const World&);  // returns none while its ground isn't loaded
    static std::optional<Town> watch_town(const World& world);
    static std::optional<Town> first_refuge(const World& world);

    SettlementRoster(Session& session, const World& world, Find find)
        : session_(session), world_(world), find_(find) {}

    Signal<> assaulted;   // a hunter has hit one of them on purpose
    bool silent = false;  // nobody talks to hunters at the moment
    Ref<Body> danger;     // they run away from it

    void step() override;
    void accepted(const Offer& offer, Hunter& hunter) override;
    void ground_struck(const GroundBlow& blow) override;
    const std::optional<Town>& town() const { return town_; }
    TownActor* actor(std::string_view resident) const;  // returns null if they are elsewhere
    bool is_assault(const Hit& hit);

    // Lends a resident as a builder until `take_back`: the first who is healthy and can walk there in a
    // straight line. Returns null if there is none.
    TownActor* lend(Vec2 bench);
    void take_back() { lent_ = {}; }

private:
    struct Day {  // the daily round of one resident
        Ref<TownActor> actor;
        std::vector<std::string> stops;
        std::size_t next = 0;
        float waits_s = 1;
        Connection hurt;
    };
    void gather(std::optional<int> leg);
    void add_resident(const std::string& id, std::vector<std::string> stops);
    void send_home();
    void go_on(Day& day, TownActor& actor);
    void flee(const Day& day, TownActor& actor, Vec2 from) const;
    void on_resident_hurt(const TownActor& actor, const Hit& hit);
    bool is_wounded(std::string_view resident) const;
    std::string site_of(std::string_view resident) const;
    Vec2 place_of(std::string_view id) const;
    Vec2 spot_for(const Day& day, std::string_view place) const;
    void offer_talk(const TownActor& actor);
    void follow_talk();
    std::string worry_of(const Resident& who) const;
    std::string_view settle_bounty();

    Session& session_;
    const World& world_;
    const Find find_;
    std::optional<Town> town_;
    std::map<std::string, Day, std::less<>> days_;
    std::optional<std::optional<int>> gathered_for_;  // the leg; none: not gathered yet
    Conversation talk_;
    StrayBlows stray_blows_;
    Ref<TownActor> speaker_;  // the resident who talks
    Ref<TownActor> lent_;
    float next_look_s_ = 0;
};

}
