#pragma once

#include "game/rewards/drops.hpp"

namespace qf {

// What the great ones leave beside an ordinary kill, and how their end is shown: a dragon, a witch, two that
// fight as one, a legend. It hears of each death before KillRewards does.
class GreatKills : public Encounter {
public:
    // `records`: their ends count for the myths and giants of the hunter.
    GreatKills(Session& session, const Hunter& hunter, Drops& drops, bool records)
        : session_(session), hunter_(hunter), drops_(drops), records_(records) {}

    void step() override;
    void creature_died(Creature& creature, const Hit& last) override;

    static bool waits_for_fall(const Creature& creature);  // its end is shown after it

    // The second of the two, whose partner was killed before it and not caught.
    bool completes_duo(const Creature& creature) const;

private:
    static constexpr double snare_shower = 0.1;

    // How large an end is: the first of two counts less than the last.
    struct End {
        Vec2 at{0, 0};
        Color colour;
        float tier = 1;
        bool victory = true;  // nobody is left to fight
        float waits_s = 0;    // until the body has fallen
    };

    void on_dragon_killed(const Creature& creature);
    void on_hag_killed(const Creature& creature);
    void on_duo_member_killed(const Creature& creature);
    void on_legend_killed(const Creature& creature);
    const CreatureEntry* record_legend(const Creature& creature);  // who comes for revenge; null: nobody
    void drop_prize(const Creature& creature, items::LootSource source, double quality);
    void drop_regional_loot(const Creature& creature);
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
    std::vector<BodyId> bereaved_;  // whose partner was killed
};

}
