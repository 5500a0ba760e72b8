#pragma once

#include "game/frames/frame_set.hpp"

// Which art a body wears. The player may switch from painted creatures to small pixel-drawn ones; those
// without a pixel-drawn version stay painted, and hunters, who wear what was painted for them. Bodies ask
// when they are made; frame sets stay the same objects.
namespace qf {

namespace painted_actors {
bool enabled();  // painted actors
}

namespace bundle_art {
// A painted actor by the name of its art; null for what doesn't exist or is drawn small now. All creatures
// lie on the same pages, so a swarm needs no atlas of its own.
const FrameSet* frames_for(std::string_view actor);
// Up to four animals move alike: "golem_2" is a "golem".
std::string_view rig_of(std::string_view actor);
}

namespace sprites {
const FrameSet* hero_frames(std::string_view class_id = "");
const FrameSet* creature_frames(std::string_view art);  // never null while there is any art
const FrameSet* stalker_frames();
const FrameSet* wisp_frames();
const FrameSet* drake_frames();  // the flying mount
}

// What a hunter's own set is in another state: riding, or
// without its cloth cape, since a chest piece covers it.
const FrameSet* hunter_body_frames(const FrameSet* hunter, bool seated, bool chest_covers_cape);
// A worn piece of armour, to be drawn over the same clip
// and frame of that hunter; null when it has no picture.
const FrameSet* armor_frames(const FrameSet* hunter, std::string_view piece);

}
