#include "engine/app/screen_loop.hpp"

#include "engine/base/log.hpp"
#include "engine/input/input.hpp"
#include "engine/jobs/jobs.hpp"

#include <fmt/format.h>

namespace qf {

namespace {
constexpr double job_milliseconds = 3;  // per frame, without worker threads
}

ScreenLoop::ScreenLoop(Devices& devices, Make make) : devices_(devices), make_(std::move(make)) {}

ScreenLoop::~ScreenLoop() { end(); }

void ScreenLoop::open(Next next) {
    end();  // the old screen must release its resources before the new one needs them
    clock_ = {};
    if (next.screen.empty()) return;
    std::string name = next.screen;
    screen_ = make_(std::move(next));
    if (!screen_) log::error(fmt::format("there is no screen called \"{}\"", name));
}

void ScreenLoop::end() {
    if (screen_) screen_->leave();
    screen_.reset();
    devices_.input.actions.release_all();
    devices_.input.actions.end_step();  // keys pressed on the old screen don't count for the new one
}

void ScreenLoop::frame(double real_seconds) {
    devices_.input.deliver(*screen_);
    FrameTime time = clock_.advance(real_seconds, screen_->time_scale(), [this](double real_step_seconds) {
        screen_->fixed_step(real_step_seconds);
        devices_.input.actions.end_step();
    });
    frame_began.emit(time);
    screen_->frame_step(time);
    devices_.jobs.work_for(job_milliseconds);
    if (auto next = screen_->take_next()) open(std::move(*next));
}

void ScreenLoop::draw(Canvas& canvas) {
    if (screen_) screen_->draw(canvas);
}

}
