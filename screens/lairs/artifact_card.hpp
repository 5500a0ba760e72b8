#pragma once

#include "engine/ui/containers.hpp"
#include "game/content/lair_chapter.hpp"

namespace qf {

// An artifact of the lairs, with the number won so far. Those that the player hasn't won yet are dark shapes.
class ArtifactCard : public ui::Fluent<ArtifactCard, ui::Panel> {
public:
    ArtifactCard(const Artifact& artifact, int owned);
};

}
