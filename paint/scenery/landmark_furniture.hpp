/*
 * Declares painters that each draw one furnishing into a picture the caller supplies, taking its
 * colours as a ramp where they can vary.
 */
#pragma once

#include "paint/scenery/landmark_pieces.hpp"

// The furniture of courts and halls.
namespace qf::paint {

void column(Painting& into, const Ramp& ramp, bool crypt);
void plinth(Painting& into, const Ramp& ramp);
void lantern(Painting& into, const Ramp& light);
void flag(Painting& into, const Ramp& cloth, bool on_pole);
void sarcophagus(Painting& into, const Ramp& ramp, bool holy);
void brazier(Painting& into, const Ramp& flame, int frame);
void barricade(Painting& into);

}
