/*
 * Declares painters that each draw one building into the caller's painting; a null light makes
 * doorway board up its opening.
 */
#pragma once

#include "paint/scenery/landmark_pieces.hpp"

// Buildings and monuments.
namespace qf::paint {

void doorway(Painting& into, const Ramp& ramp, const Ramp* light);
void refuge(Painting& into);
void bell(Painting& into);
void basin(Painting& into);
void milestone(Painting& into);
void oath_hall(Painting& into);
void oath_side(Painting& into);
void eclipse_gate(Painting& into);
void eclipse_spire(Painting& into);

}
