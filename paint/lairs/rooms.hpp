#pragma once

#include "paint/toolbox/painting.hpp"

// The rooms of the shrine below the wilds, each whole in one picture without any light: its floor, and its
// far wall above that. Nothing in them blocks the way, so what is large stands at the far wall, water is
// shallow, and the ground is calm where a guardian waits.
namespace qf::paint {

Picture causeway();
Picture reed_hall();
Picture belfry();
Picture ossuary();
Picture sanctum();

// Where guardians are practised on, in a picture as large as the canvas: as it is seen, and as it lies there
// for lamps and spells to light.
Picture shrine_hall();
Picture unlit_shrine_hall();

}
