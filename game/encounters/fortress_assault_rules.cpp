#include "game/encounters/fortress_assault_rules.hpp"

namespace qf {

namespace {

constexpr FortressAssaultRules::Held nobody, both_officers(0b0000011), with_soldiers(0b0111111);

}

void FortressAssaultRules::go(AssaultPhase phase, Held held) {
    phase_ = phase;
    held_ = held;
    phase_s_ = deserted_s_ = 0;
}

void FortressAssaultRules::start() {
    if (phase_ == AssaultPhase::offered) go(AssaultPhase::banners, both_officers);
}

void FortressAssaultRules::tick(float seconds, bool hunter_in_court) {
    constexpr float soldiers_come_s = 2, timeout_s = 6, rests_s = 5;
    const bool came = phase_s_ >= soldiers_come_s;
    phase_s_ += seconds;
    deserted_s_ = hunter_in_court ? 0 : deserted_s_ + seconds;
    const bool over = runs() ? deserted_s_ >= timeout_s : phase_ == AssaultPhase::won && phase_s_ >= rests_s;
    if (over) return go(AssaultPhase::offered, nobody);
    if (phase_ == AssaultPhase::banners && !came && phase_s_ >= soldiers_come_s)
        held_ |= with_soldiers & ~both_officers;
}

void FortressAssaultRules::guard_died(std::size_t post) {
    if (!runs()) return;
    held_.reset(post);
    if (post == marshal) return go(AssaultPhase::won, nobody);
    if (phase_ == AssaultPhase::banners && banners() == 0)
        go(AssaultPhase::marshal, held_ | Held().set(marshal));
}

}
