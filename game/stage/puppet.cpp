#include "game/stage/puppet.hpp"

#include "game/stage/countdown.hpp"

namespace qf {

namespace {

// What a look does by itself until the next one comes.
void run_on(HunterLook& look) {
    look.body.anim.step(Body::step_s);
    if (look.mount) look.mount->anim.step(Body::step_s);
    for (float* left : {&look.form_left, &look.burial_left, &look.reaper_swing_left})
        *left = counted_down(*left, Body::step_s);
}
void run_on(CreatureLook& look) {
    if (look.dead) return;
    look.body.anim.step(Body::step_s);
    look.sway.step(look.sway.travel, Body::step_s);
}
void run_on(ShotLook& look) { look.age += Body::step_s; }

}

void Puppet::show(Vec2 at, AnyLook look) {
    if (!shown_) teleport(at);
    shown_ = true;
    // It arrives when the next news is due, if that takes as long as the last did.
    steps_left_ = std::clamp(steps_since_news_, 1, longest_glide);
    steps_since_news_ = 0;
    target_ = at;
    look_ = std::move(look);
}

void Puppet::step() {
    if (steps_since_news_++ > 0) std::visit([](auto& look) { run_on(look); }, look_);
    if (steps_left_ <= 0) return;
    place = steps_left_ == 1 ? target_ : place + (target_ - place) / static_cast<float>(steps_left_);
    --steps_left_;
}

}
