#include "engine/bench/bench.hpp"
#include "game/stage/happenings.hpp"
#include "view/sound/stage_sound.hpp"

#include <algorithm>

namespace qf {

namespace {

// The loudest moment when eight foes die in one step beside the listener, as a share of what can be played.
double peak_of_deaths(int count) {
    struct Foe : Body {
        Foe() : Body(Side::creatures) {}
    };
    Audio audio(Audio::Output::offline);
    Stage stage;
    StageSound sound(audio, stage);
    for (int i = 0; i < count; ++i) {
        const Body& foe = stage.add(std::make_unique<Foe>());
        stage.tell(Struck{.who = foe.id(), .direction = {1, 0}, .share = 1, .fatal = true});
        stage.tell(PlaySfx{Sfx::hit, foe.place, -12});
    }
    float peak = 0;
    for (int step = 0; step < 60; ++step) {
        sound.step();
        for (float sample : audio.mix(Body::step_s)) peak = std::max(peak, std::abs(sample));
    }
    return peak;
}

const bench::Measure deaths{"eight_deaths_at_once_peak", "of full scale", 1,
                            [] { return peak_of_deaths(8); }};

}

}
