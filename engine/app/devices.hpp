#pragma once

namespace qf {

class Audio;
class Display;
class Input;
class Jobs;
class WebPage;

WebPage& web_page();  // the one around this program

// What a screen may use of the machine. Without a window, a sound card or a gamepad all of it still answers,
// so nothing has to ask first.
struct Devices {
    Input& input;  // events, and the named actions that they press
    Audio& audio;
    Jobs& jobs;        // work beside the frames
    Display& display;  // the window, its modes, the rumble of gamepads
    WebPage& page = web_page();
};

}
