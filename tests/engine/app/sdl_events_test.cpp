/*
 * Builds SDL events by hand, or lets SDL make them through a virtual gamepad, and checks what
 * SdlEvents turns them into. The fixture's translated() expects a result for its event, while the
 * gamepad test polls SDL's own queue and keeps just the events that translate. That test runs in a
 * fixed order of connecting, input, rumble and removal, because each stage relies on the state the
 * previous one left in SDL and in the fixture's SdlEvents.
 */
#include "engine/app/sdl_events.hpp"

#include <gtest/gtest.h>

using namespace qf;
using Kind = InputEvent::Kind;

struct SdlEventsTest : testing::Test {
    SdlEvents events;
    Stretch stretch{.window = {1480, 720}};  // the canvas is centred, 100 pixels from either side
    InputEvent translated(const SDL_Event& event, float pixels_to_point = 1) {
        auto translated = events.translate(event, stretch, pixels_to_point);
        EXPECT_TRUE(translated);
        // A failed expectation does not end the test, so an empty result becomes a default event
        // instead of being dereferenced.
        return translated.value_or(InputEvent{});
    }
};

TEST_F(SdlEventsTest, places_are_converted_to_the_canvas) {
    // The canvas is shown at twice its size, so (740 - 100) / 2 = 320 and 360 / 2 = 180. Movement
    // is scaled too, but the margin of 100 must not be subtracted from it.
    SDL_Event mouse{.motion = {.type = SDL_MOUSEMOTION, .x = 740, .y = 360, .xrel = 4, .yrel = -2}};
    EXPECT_EQ(translated(mouse).place, Vec2(320, 180));
    EXPECT_EQ(translated(mouse).moved, Vec2(2, -1));
    mouse.motion.x = 370;
    mouse.motion.y = 180;
    EXPECT_EQ(translated(mouse, 2).place, Vec2(320, 180))
        << "a high-resolution screen has two pixels per point";
    // Touches come as fractions of the window: 0.5 * 1480 = 740, which is 320 on the canvas
    // whatever the pixels per point.
    SDL_Event finger{.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 3, .x = 0.5f, .y = 0.5f}};
    EXPECT_EQ(translated(finger, 2).place, Vec2(320, 180));
    EXPECT_EQ(translated(finger).finger, 3);
}

TEST_F(SdlEventsTest, keys_are_identified_by_their_position) {
    SDL_Event key{.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED, .repeat = 1}};
    key.key.keysym = {
        .scancode = SDL_SCANCODE_Q, .sym = SDLK_a, .mod = KMOD_LSHIFT};  // as on a French keyboard
    InputEvent event = translated(key);
    EXPECT_TRUE(event.key == Key::q && event.pressed && event.repeat && event.shift && !event.ctrl);
    key.key.keysym.mod = KMOD_LGUI;
    EXPECT_TRUE(translated(key).ctrl) << "the Command key on a Mac";
}

// A gamepad that exists only within SDL and records its rumble.
struct TestGamepad {
    Uint16 strong = 0, weak = 0;
    int index = -1;
    SDL_Joystick* joystick = nullptr;

    TestGamepad() {
        // SDL hands userdata back to the rumble callback, so this object must stay at its address
        // while the gamepad is attached.
        SDL_VirtualJoystickDesc made{.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION,
                                     .type = SDL_JOYSTICK_TYPE_GAMECONTROLLER,
                                     .naxes = SDL_CONTROLLER_AXIS_MAX,
                                     .nbuttons = SDL_CONTROLLER_BUTTON_MAX,
                                     .userdata = this};
        made.Rumble = [](void* self, Uint16 low, Uint16 high) {
            static_cast<TestGamepad*>(self)->strong = low;
            static_cast<TestGamepad*>(self)->weak = high;
            return 0;
        };
        index = SDL_JoystickAttachVirtualEx(&made);
        joystick = SDL_JoystickOpen(index);
    }
};

TEST_F(SdlEventsTest, a_gamepad_can_be_connected_and_removed) {
    ASSERT_EQ(SDL_Init(SDL_INIT_GAMECONTROLLER), 0) << SDL_GetError();
    std::vector<InputEvent> seen;
    auto gather = [&] {
        seen.clear();
        for (SDL_Event event; SDL_PollEvent(&event);)
            if (auto translated = events.translate(event, stretch, 1)) seen.push_back(*translated);
    };
    // Empties the queue of whatever SDL_Init announced, so that the next count covers the virtual
    // gamepad alone.
    gather();
    TestGamepad gamepad;
    gather();
    ASSERT_EQ(seen.size(), 1u);
    EXPECT_TRUE(seen[0].kind == Kind::pad_connected && seen[0].pressed);

    SDL_JoystickSetVirtualButton(gamepad.joystick, SDL_CONTROLLER_BUTTON_X, SDL_PRESSED);
    // The axis range is lopsided, -32768 to 32767, yet its lowest value must give exactly -1.
    SDL_JoystickSetVirtualAxis(gamepad.joystick, SDL_CONTROLLER_AXIS_LEFTY, -32768);
    gather();
    ASSERT_EQ(seen.size(), 2u);
    for (const InputEvent& event : seen)
        EXPECT_TRUE(event.kind == Kind::pad_axis ? event.axis == PadAxis::left_y && event.amount == -1
                                                 : event.pad_button == PadButton::x && event.pressed);
    // The first strength drives the weak motor and the second the strong one: 0.5 * 65535 is about
    // 32767.
    events.rumble(0.5f, 1, 0.2);
    EXPECT_EQ(gamepad.strong, 65535);
    EXPECT_NEAR(gamepad.weak, 32767, 1);

    SDL_JoystickClose(gamepad.joystick);
    SDL_JoystickDetachVirtual(gamepad.index);
    gather();
    ASSERT_FALSE(seen.empty());
    // Other events may precede the removal, as a button is still held, so just the last one is
    // checked.
    EXPECT_TRUE(seen.back().kind == Kind::pad_connected && !seen.back().pressed);
    events.rumble(1, 1, 1);  // no gamepad is left, and nothing breaks
}
