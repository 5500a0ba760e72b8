#pragma once

#include "engine/ui/containers.hpp"
#include "game/content/lair_chapter.hpp"

namespace qf {

// An artifact of the lairs, with how many of it were won. Those that nobody has yet are shapes in the dark.
class ArtifactCard : public ui::Fluent<ArtifactCard, ui::Panel> {
public:
    ArtifactCard(const Artifact& artifact, int owned);
};

}
