#pragma once

// The painter's toolbox. To paint a thing:
//
// 1. Choose the tool by what the thing is:
//      clay.hpp       lives or is worn: limbs, eggs and blocks that melt together, posed by joints
//      planes.hpp     was built or broken: rocks, masonry, houses
//      growth.hpp     grows: crowns and bushes of leaves, trunks and twigs
//      relief.hpp     is an icon or a small sign
//      painting.hpp   anything else, pixel by pixel
// 2. Take its colours from ramps.hpp, or add a ramp there. Nothing is shaded by mixing towards black or
//    white, and all light comes from the upper left (space.hpp).
// 3. Finish it: fill_holes() for leaves, tidy(), outline(), finish().
// 4. Put it into the plan of its subject (subject.hpp), build `paint`, and look:
//      paint list
//      paint look bodies:fen_boar:walk /tmp/boar.png 4
//
// Look at it at real size first: what does not read there is not saved by details. Then enlarge it and repair
// the silhouette first, then the values, then the colours. The game finds a picture by its name, as
// picture("bodies/fen_boar/walk/0").

#include "paint/toolbox/clay.hpp"
#include "paint/toolbox/growth.hpp"
#include "paint/toolbox/noise.hpp"
#include "paint/toolbox/planes.hpp"
#include "paint/toolbox/ramps.hpp"
#include "paint/toolbox/relief.hpp"
#include "paint/toolbox/subject.hpp"
