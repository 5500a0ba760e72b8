/*
 * Declares painters that each fill the caller's painting with one floor piece; paved_court takes a
 * null inlay for plain paving.
 */
#pragma once

#include "paint/scenery/landmark_pieces.hpp"

// What lies flat on the ground.
namespace qf::paint {

void carpet(Painting& into, const Ramp& cloth, const Ramp& trim);
void mosaic(Painting& into, const Ramp& inlay, const Ramp& light);
void pool(Painting& into);
void paved_court(Painting& into, const Ramp& ramp, const Ramp* inlay);
void dais(Painting& into);

}
