#pragma once

#include "game/frames/frame_set.hpp"

// Which art a body uses. Players may switch from painted creatures to small pixel-drawn ones; those without a
// pixel-drawn version stay painted, and so do hunters, whose equipment was painted for them. Bodies ask for
// their art when they are created; frame sets are never replaced.
namespace qf {

namespace painted_actors {
bool enabled();  // whether the player has chosen painted actors
}

namespace bundle_art {
// Returns a painted actor by the name of its art, or null if it doesn't exist or is currently drawn small.
// All creatures share the same atlas pages, so a swarm needs no atlas of its own.
const FrameSet* frames_for(std::string_view actor);
// Up to four animals share their movements: "golem_2" moves like "golem".
std::string_view rig_of(std::string_view actor);
}

namespace sprites {
const FrameSet* hero_frames(std::string_view class_id = "");
const FrameSet* creature_frames(std::string_view art);  // never null if there is any art
const FrameSet* stalker_frames();
const FrameSet* wisp_frames();
const FrameSet* drake_frames();  // the flying mount
}

// A hunter's own set in another state: riding, or without its cloth cape, because a chest piece covers it.
const FrameSet* hunter_body_frames(const FrameSet* hunter, bool seated, bool chest_covers_cape);
// A worn piece of armour, drawn over the same clip and frame of that hunter. Returns null if it has no
// picture.
const FrameSet* armor_frames(const FrameSet* hunter, std::string_view piece);

}
