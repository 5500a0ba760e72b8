#include "game/encounters/finds.hpp"

namespace qf {

void Finds::step() {
    next_look_s_ -= Body::step_s;
    if (next_look_s_ > 0 || hunter_.dead) return;
    next_look_s_ = cadence_s;
    const std::optional<Landmark> found = landmarks_.look_around(hunter_.place);
    if (!found || found->gold == 0) return;
    constexpr int levels_to_double = 10;
    const int gold = found->gold * (levels_to_double + session_.hunter().level) / levels_to_double;
    session_.change_gold(gold, "sight");
    stage().tell(FieldHint{hunter_.id(), "sight_find", gold});
    stage().tell(PlayUi{Sfx::pickup, -8});
    stage().tell(Orbital{.at = hunter_.place, .radius = 15, .life = 0.42f, .colour = Color(0xffd166)});
}

}
