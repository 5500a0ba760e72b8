#pragma once

#include "paint/bodies/body.hpp"
#include "paint/toolbox/space.hpp"

#include <algorithm>

namespace qf::paint {

// Mixes two moves. `Move::parts` are the members that differ between poses.
template <class Move>
Move mixed(const Move& a, const Move& b, float t) {
    Move m = a;
    for (float Move::* part : Move::parts) m.*part = qf::lerp(a.*part, b.*part, t);
    return m;
}

// A strike is two poses: its warning, and the moment of contact. All frames are between these and rest.
template <class Move>
struct Strike {
    std::string_view name;
    Move tell, contact;
};

// The first strike is the plain blow, which has no name.
template <class Move, std::size_t count>
Move strike_at(const std::array<Strike<Move>, count>& strikes, const Moment& moment) {
    const std::string_view name = moment.clip.substr(0, moment.clip.find('_'));
    auto strike = std::ranges::find(strikes, name, &Strike<Move>::name);
    if (strike == strikes.end()) strike = strikes.begin();
    const bool tells = moment.is("lunge") || moment.clip.ends_with("_windup");
    return tells ? mixed(Move(), strike->tell, 0.3f + 0.7f * smooth(0, 1, moment.at))
                 : mixed(strike->contact, Move(), 0.85f * smooth(0.2f, 1, moment.at));
}

}
