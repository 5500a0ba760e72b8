#pragma once

#include "game/stage/stage.hpp"
#include "view/sound/positional_pool.hpp"

namespace qf {

// The crackle of a storm dragon's breath, which ends exactly when the lightning strikes.
class StormSound {
public:
    StormSound(Audio& audio, Stage& stage, sfx::PositionalPool& impacts);

    void step();  // after each step of the rules

private:
    struct Charge {
        Voice voice;
        std::uint64_t by = 0;  // the dragon; 0: free
        bool begun = false, warned = false;
    };
    void swell(const Telegraphs::Desc& warning);

    Stage& stage_;
    std::vector<Charge> charges_;
    Connection struck_;
};

}
