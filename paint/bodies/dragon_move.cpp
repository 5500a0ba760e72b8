#include "paint/bodies/dragon.hpp"
#include "paint/bodies/strike.hpp"

namespace qf::paint {

namespace {

const std::array<Strike<DragonMove>, 8> dragon_strikes{{
    {"",  // a bite: it coils low, and then stretches its whole neck
     {.rear = 1.5f, .jaw = 0.7f, .wings = -0.35f, .crouch = 11},
     {.thrust = 1.15f, .jaw = 1, .wings = -0.55f, .crouch = 5}},
    {"bolt",
     {.rear = 0.9f, .cry = 0.25f, .jaw = 0.45f, .fire = 0.6f, .wings = 0.3f},
     {.thrust = 0.65f, .jaw = 0.9f, .fire = 0.8f, .wings = 0.25f}},
    {"dive",  // it folds its wings and crouches, then dives through the air
     {.thrust = 0.55f, .fold = 1, .crouch = 15},
     {.thrust = 0.8f, .jaw = 0.7f, .fold = 0.95f, .tilt = 0.16f, .rise = 22}},
    {"gust",  // it rises behind its wings, and beats them down
     {.rear = 0.2f, .jaw = 0.2f, .wings = 1, .tilt = 0.62f},
     {.thrust = 0.45f, .jaw = 0.6f, .wings = -1.0f, .crouch = 4}},
    {"screech",
     {.thrust = 0.6f, .wings = -0.8f, .crouch = 9},
     {.rear = 0.2f, .cry = 1, .jaw = 1, .wings = 0.9f, .tilt = 0.22f}},
    {"breath",  // its chest swells, and its wings fold back
     {.breath = 4, .rear = 1.2f, .cry = 0.35f, .jaw = 0.35f, .fire = 0.45f, .fold = 0.9f, .tilt = 0.34f},
     {.thrust = 1, .jaw = 1, .fire = 1, .wings = 0.7f, .crouch = 6}},
    {"meteor",  // it rears straight up to call the sky
     {.rear = 0.3f, .cry = 1.1f, .jaw = 0.8f, .fire = 0.9f, .fold = 0.95f, .tilt = 0.85f},
     {.thrust = 0.5f, .jaw = 0.9f, .wings = -1.0f, .crouch = 5}},
    {"shadow",  // it covers its head with its wings, and tears them open elsewhere
     {.thrust = 0.9f, .wings = -1.15f, .crouch = 15},
     {.rear = 0.3f, .cry = 0.5f, .jaw = 1, .wings = 1.1f, .tilt = 0.7f, .rise = 4}},
}};

}

DragonMove dragon_move(const Moment& moment) {
    DragonMove rest{
        .phase = moment.at * tau, .breath = std::sin(moment.at * tau), .tail = std::sin(moment.at * tau)};
    if (moment.is("idle")) return rest;
    if (moment.is("walk")) {
        rest.gait = moment.at;
        rest.breath = 2.2f * std::sin(2 * rest.phase);  // its whole weight goes up and down
        return rest;
    }
    if (moment.is("death")) {
        DragonMove struck{.rear = 0.9f, .cry = 0.6f, .jaw = 1, .wings = 0.6f};
        return mixed(struck, {.jaw = 0.3f, .fallen = 1}, smooth(0, 1, moment.at));
    }
    return strike_at(dragon_strikes, moment);
}

}
