#pragma once

#include "game/companions/retinue.hpp"
#include "game/stage/countdown.hpp"

namespace qf {

// Whom a snare would meet from there: the nearest of each. And whether it holds, by chance.
struct SnareTargets {
    Creature *weak = nullptr, *strong = nullptr;
};
SnareTargets snare_targets(const Stage& stage, Vec2 from);
bool snare_holds(Creature& creature);  // if not, it is furious for a while

int snare_gate_pct(const Creature& creature);  // of its health, at which a snare would hold it

// Says over that place why a snare was refused.
void refuse_snare(Stage& stage, Vec2 at, std::string_view why, std::vector<TextValue> with = {});
void tell_resisted(Stage& stage, Vec2 at, BodyId hunter);
// Somebody follows the hunter from there on, as the last of those they carry.
void tell_bonded(Stage& stage, Vec2 at, BodyId hunter, const Companions& carried);

// Whoever carries as many companions as they can is asked first. A second press soon after it sends the
// oldest home.
class AsksToReplace {
public:
    void step() { open_s_ = counted_down(open_s_, Body::step_s); }
    bool operator()(const Companions& carried);  // true: they are asked now

private:
    float open_s_ = 0;
};

// A creature that is weak enough may follow the hunter instead of dying: it is worn down, and a snare is
// thrown over it.
class Snares : public Encounter {
public:
    Snares(Session& session, const Hunter& hunter, Retinue& retinue)
        : session_(session), hunter_(hunter), retinue_(retinue) {}

    void step() override;
    void try_capture();

private:
    void throw_at(Creature& creature);

    Session& session_;
    const Hunter& hunter_;
    Retinue& retinue_;
    std::uint32_t pressed_ = 0;  // the presses that were seen
    AsksToReplace asks_to_replace_;
};

}
