#pragma once

#include "game/settlements/raider.hpp"
#include "game/settlements/settlement_roster.hpp"
#include "game/settlements/town_guard.hpp"

namespace qf {

// The town that guards the frontier. Hunters who hit its people are wanted there until its guards have caught
// them and held them for a moment. The guards fight every great enemy that comes near, and now and then a
// raider attacks the tracker.
class WatchTown : public Encounter {
public:
    static constexpr float leash = 295;  // how far from its middle its guards go
    static constexpr float custody_s = 2.5f, first_raid_s = 12, next_raid_s = 100, raid_lasts_s = 22;

    WatchTown(Session& session, Hunter& hunter, const World& world, SettlementRoster& people);

    void step() override;
    void ground_struck(const GroundBlow& blow) override;
    bool in_custody() const { return custody_left_ > 0; }
    bool is_wanted() const { return record().wanted; }

private:
    struct Post {
        Vec2 beside;  // the town's middle
        Ref<TownGuard> guard = {};
        std::optional<float> wounded_to = std::nullopt;  // in fights, until they can rest
        Connection hurt = {}, apprehended = {};
    };
    WatchTownLaw record() const;
    Vec2 ground_at(Vec2 beside) const;  // walkable ground near there
    bool is_near(const Body& body) const;

    void post_guards();
    void send_guards_after(const Body& whom);
    void call_guards_off(bool rested);
    void leave_town();

    void keep_law();
    void assaulted();
    void arrest(Hunter& hunter);

    void defend_against(Creature& invader);
    void update_defence();
    void update_raid();
    void begin_raid(const TownActor& prey);

    Session& session_;
    Hunter& hunter_;
    const World& world_;
    SettlementRoster& people_;
    const Connection people_assaulted_;

    std::array<Post, 2> posts_{{{{42, 32}}, {{75, 10}}}};
    bool guarded_ = false, pursues_ = false;
    float custody_left_ = 0;
    Ref<Creature> invader_;
    Ref<Raider> raider_;
    float raid_in_s_ = first_raid_s, raid_left_s_ = 0;
};

}
