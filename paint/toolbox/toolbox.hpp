#pragma once

// The tools for painting pictures. To paint something:
//
// 1. Choose a tool by what it is:
//      clay.hpp       lives or is worn: limbs, eggs and blocks that merge smoothly, posed by joints
//      planes.hpp     was built or broken: rocks, masonry, houses
//      growth.hpp     grows: crowns and bushes of leaves, trunks and twigs
//      relief.hpp     is an icon or a small sign
//      painting.hpp   anything else, pixel by pixel
// 2. Take its colours from ramps.hpp, or add a ramp there. Never mix a colour with black or white. All
//    light comes from the upper left (space.hpp).
// 3. Finish it: fill_holes() for leaves, tidy(), outline(), finish().
// 4. Add it to the plan of its subject (subject.hpp), build `paint`, and look at it:
//      paint list
//      paint look bodies:fen_boar:walk /tmp/boar.png 4
//
// Look at it in its real size first: if players can't recognise it there, details won't help. Then enlarge it
// and correct the silhouette first, then the brightness, then the colours. The game finds a picture by its
// name: picture("bodies/fen_boar/walk/0").

#include "paint/toolbox/clay.hpp"
#include "paint/toolbox/growth.hpp"
#include "paint/toolbox/noise.hpp"
#include "paint/toolbox/planes.hpp"
#include "paint/toolbox/ramps.hpp"
#include "paint/toolbox/relief.hpp"
#include "paint/toolbox/subject.hpp"
