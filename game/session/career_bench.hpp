#pragma once

#include "engine/bench/bench.hpp"
#include "engine/text/lang.hpp"
#include "game/session/session.hpp"

#include <functional>
#include <string>
#include <vector>

// workbench career: plays a hunter's life without a display, and reports it chapter by chapter. Each subject
// has its own chapters, in a source named career_*_bench.cpp:
//
//     const career::Chapter eggs{40, "Eggs", hatch_an_egg, tell_companions};
namespace qf::career {

class Career {
public:
    Career(std::string name, std::uint64_t seed, bool disk_fails);

    Session& session() { return *session_; }
    const HunterState& hunter() const { return session_->hunter(); }
    Rng& rng() { return rng_; }

    // Something that must succeed and be saved. If `disk_fails`, it is first tried while the disk fails: then
    // either nothing may have changed, or all of it must be kept.
    void perform(const std::string& what, const std::function<bool()>& act);
    void expect(const std::string& what, bool holds);

    void kill(int times);
    void rise(int level);
    void restart();  // the program ends, and the hunter logs in again
    bool succeeded() const { return succeeded_; }

private:
    void login();
    bool try_with_failing_disk(const std::string& what, const std::function<bool()>& act);

    std::string name_;
    Rng rng_;
    std::uint64_t seed_;
    bool disk_fails_, succeeded_ = true;
    std::unique_ptr<Session> session_;
};

using Journal = std::vector<std::string>;

inline std::string picked(const Bilingual& text) { return lang::pick(text); }

struct Chapter {
    int place;  // chapters are played in this order
    std::string title;
    std::function<void(Career&)> play;
    std::function<Journal(const Session&)> tell;  // its lasting results; must be the same after a restart
    Chapter(int place, std::string title, std::function<void(Career&)> play,
            std::function<Journal(const Session&)> tell);
};

}
