#pragma once

#include "game/hunter/hunter.hpp"

namespace qf {

// A conversation between a hunter and another person. It ends when one of them walks away or refuses to talk.
class Conversation {
public:
    void begin(const Hunter& hunter) { hunter_ = hunter.stage().ref(hunter); }
    void follow(Stage& stage, Vec2 speaker, float hearing, bool willing = true);  // in each step
    explicit operator bool() const { return static_cast<bool>(hunter_); }

private:
    Ref<Hunter> hunter_;
};

}
