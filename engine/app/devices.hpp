#pragma once

namespace qf {

class Audio;
class Display;
class Input;
class Jobs;
class WebPage;

WebPage& web_page();  // the page that this program runs in

// The devices that a screen may use. All of them also work without a window, a sound card or a gamepad, so
// callers needn't check.
struct Devices {
    Input& input;  // events, and the named actions they trigger
    Audio& audio;
    Jobs& jobs;        // work in the background
    Display& display;  // the window, its modes, and the rumble of gamepads
    WebPage& page = web_page();
};

}
