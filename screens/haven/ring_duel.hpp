#pragma once

#include "engine/app/screen.hpp"
#include "game/arena/exhibition.hpp"

namespace qf {

class DuelView;
class Program;

// The duel in the ring of the Haven's courtyard, with its score above it. It is also shown in the title.
class RingDuel {
public:
    explicit RingDuel(const Program* light, Rng rng = Rng::from_entropy());  // the courtyard's light
    ~RingDuel();
    static Exhibition exhibition(Rng rng, int seen = 0);  // the three rounds that are fought there

    bool shows_score = false, paused = false;
    void invite_stalker(const std::vector<PetRecord>& companions) { exhibition_.invite_stalker(companions); }

    // The owner calls neither `step` nor `frame` while something covers the ring.
    void step();
    float excitement() const { return excitement_; }    // of the spectators: 0 to 1, after a great blow
    int round() const { return exhibition_.number(); }  // starts at 1
    void frame(const FrameTime& time);
    void draw(Canvas& canvas);

private:
    void draw_score(Canvas& canvas) const;

    const Program* light_;
    Exhibition exhibition_;
    std::unique_ptr<DuelView> view_;
    int shown_ = 0;  // the round that the view belongs to
    float excitement_ = 0;
    Connection blows_;
};

}
