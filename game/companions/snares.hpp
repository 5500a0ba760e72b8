#pragma once

#include "game/companions/retinue.hpp"

namespace qf {

// Whom a snare would meet from there: the nearest of each. And whether it holds, by chance.
struct SnareTargets {
    ProtoCreature *weak = nullptr, *strong = nullptr;
};
SnareTargets snare_targets(const Stage& stage, Vec2 from);
bool snare_holds(ProtoCreature& creature);  // if not, it is furious for a while

namespace snare_colours {  // of what is said to them
inline constexpr Color refused(0.7f, 0.9f, 1, 0.9f), bonded(0x7fe7ff), resisted(0xff8a7a);
}

// A creature that is weak enough may follow the hunter instead of dying: it is worn down, and a snare is
// thrown over it.
class Snares : public Encounter {
public:
    Snares(Session& session, const ProtoPlayer& hunter, Retinue& retinue)
        : session_(session), hunter_(hunter), retinue_(retinue) {}

    void step() override;
    void try_capture();

private:
    bool asks_to_replace();
    void throw_at(ProtoCreature& creature);
    void say(Vec2 at, std::string_view key, Color colour, std::vector<TextValue> with = {}) const;

    Session& session_;
    const ProtoPlayer& hunter_;
    Retinue& retinue_;
    std::uint32_t pressed_ = 0;  // the presses that were seen
    float may_replace_s_ = 0;    // a second press in this time sends the oldest companion home
};

}
