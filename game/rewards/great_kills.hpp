#pragma once

#include "game/rewards/drops.hpp"

namespace qf {

// What great ones leave in addition to an ordinary kill, and how their end is shown: of a dragon, a witch, a
// pair, a legend. It must be told of each death before KillRewards, which may raise the hunter's level.
class GreatKills : public Encounter {
public:
    // `records`: their deaths count for the hunter's myths and giants.
    GreatKills(Session& session, const Hunter& hunter, Drops& drops, bool records)
        : session_(session), hunter_(hunter), drops_(drops), records_(records) {}

    void step() override;
    void creature_died(Creature& creature, const Hit& last) override;

    static bool waits_for_fall(const Creature& creature);  // its end is shown after the fall

    // Whether it is the second of a pair whose partner was killed before it, not captured.
    bool completes_duo(const Creature& creature) const;

private:
    static constexpr double snare_shower = 0.1;

    // How an end is shown. The first of a pair gets less than the second.
    struct End {
        Vec2 at{0, 0};
        Color colour;
        float tier = 1;
        bool victory = true;  // false: its partner fights on
        float waits_s = 0;    // until the body has fallen
    };

    void on_dragon_killed(const Creature& creature);
    void on_hag_killed(const Creature& creature);
    void on_duo_member_killed(const Creature& creature);
    void on_legend_killed(const Creature& creature);
    // Returns the one who comes for revenge, or null.
    const CreatureEntry* record_legend(const Creature& creature);
    void drop_prize(const Creature& creature, items::LootSource source, double quality);
    void drop_regional_loot(const Creature& creature);
    void keep_share(ItemRecord item);
    void shower_snares(const Creature& creature);

    void say(const Creature& over, std::string_view key, Color colour, std::vector<TextValue> with = {});
    void hint(std::string_view key, std::vector<TextValue> with = {});
    void present(const Creature& creature, float tier, bool victory);
    void show(const End& end, bool with_hitstop);
    void finish(const End& end, bool with_hitstop);

    Session& session_;
    const Hunter& hunter_;
    Drops& drops_;
    const bool records_;
    std::vector<End> waiting_;
    std::vector<BodyId> bereaved_;  // their partner was killed
};

}
