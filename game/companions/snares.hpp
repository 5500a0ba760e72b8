#pragma once

#include "game/companions/retinue.hpp"
#include "game/stage/countdown.hpp"

namespace qf {

// The nearest creature that a snare can hold, and the nearest that is still too strong.
struct SnareTargets {
    Creature *weak = nullptr, *strong = nullptr;
};
SnareTargets snare_targets(const Stage& stage, Vec2 from);
bool snare_holds(Creature& creature);  // decided by chance; if not, the creature is enraged for a while

int snare_gate_pct(const Creature& creature);  // percent of its health at or below which a snare can hold it

// Shows above that place why a snare was refused.
void refuse_snare(Stage& stage, Vec2 at, BodyId hunter, std::string_view why,
                  std::vector<TextValue> with = {});
void tell_resisted(Stage& stage, Vec2 at, BodyId hunter);
// Shows that a creature was captured there. It is the last of `carried`.
void tell_bonded(Stage& stage, Vec2 at, BodyId hunter, const Companions& carried);

// If a hunter already carries as many companions as possible, the first press only asks. A second press soon
// after sends the oldest home.
class AsksToReplace {
public:
    void step() { open_s_ = counted_down(open_s_, Body::step_s); }
    bool operator()(const Companions& carried);  // returns true if it asks now

private:
    float open_s_ = 0;
};

// Lets a hunter capture a weakened creature with a snare. It then follows the hunter instead of dying.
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
    std::uint32_t pressed_ = 0;  // the presses already handled
    AsksToReplace asks_to_replace_;
};

}
