#include "device/Input.h"
#include "support/TestDevice.h"
#include <SDL2/SDL.h>

using device::Finger;
using device::TouchPhase;

namespace {

// Fingers as "0 began 100,100 x1": id, phase, position and number of taps.
std::string spelled(const std::vector<Finger>& batch)
{
    constexpr const char* phases[] = {"hovers", "began", "moved", "rests", "ended", "cancelled"};
    std::string text;
    for (const Finger& finger : batch) {
        text += (text.empty() ? "" : "; ") + std::to_string(finger.id) + " " + phases[int(finger.phase)] + " "
            + std::to_string(int(finger.at.x)) + "," + std::to_string(int(finger.at.y));
        if (finger.tapCount > 1)
            text += " x" + std::to_string(finger.tapCount);
        if (finger.gesturesOnly)
            text += " gesture";
    }
    return text.empty() ? "nothing" : text;
}

void move(int x, int y)
{
    SDL_Event event{.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = y}};
    SDL_PushEvent(&event);
}

void button(Uint32 type, int which, int x, int y)
{
    SDL_Event event{.button = {.type = type, .button = Uint8(which), .x = x, .y = y}};
    SDL_PushEvent(&event);
}

void down(int x, int y, int which = SDL_BUTTON_LEFT)
{
    button(SDL_MOUSEBUTTONDOWN, which, x, y);
}

void up(int x, int y, int which = SDL_BUTTON_LEFT)
{
    button(SDL_MOUSEBUTTONUP, which, x, y);
}

void window(Uint8 what)
{
    SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = what}};
    SDL_PushEvent(&event);
}

void key(Uint32 type, SDL_Keycode code, SDL_Scancode place, Uint16 held = 0)
{
    SDL_Event event{.key = {.type = type, .keysym = {.scancode = place, .sym = code, .mod = held}}};
    SDL_PushEvent(&event);
}

void text(const char* typed)
{
    SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
    SDL_strlcpy(event.text.text, typed, sizeof event.text.text);
    SDL_PushEvent(&event);
}

using Told = std::vector<std::string>;

class InputTest : public TestDevice {
protected:
    InputTest()
    {
        openWindow(kernel, options);
        input.fingers.add(scope.bind([this](const std::vector<Finger>& batch) { told.push_back(spelled(batch)); }));
        input.keys.add(scope.bind([this](const device::Key& key) {
            told.push_back((key.isDown ? "down " : "up ") + std::to_string(key.code) + (key.shift ? " shift" : ""));
        }));
        input.text.add(scope.bind([this](const std::string& typed) { told.push_back("text " + typed); }));
        kernel.frames(1);
        told.clear();
    }
    Told frame()
    {
        kernel.frames(1);
        return std::exchange(told, {});
    }

    device::Input& input = get<device::Input>();
    Scope scope;
    Told told;
};

}

TEST_F(InputTest, FingersComeInBatches)
{
    move(5, 5);
    move(10, 10);
    EXPECT_EQ(frame(), Told({"0 hovers 10,10"}));
    EXPECT_EQ(frame(), Told());
    down(10, 10);
    move(20, 10);
    EXPECT_EQ(frame(), Told({"0 began 10,10"})) << "a press is told where it happened";
    EXPECT_EQ(frame(), Told({"0 moved 20,10"}));
    EXPECT_EQ(frame(), Told({"0 rests 20,10"}));
    move(30, 10);
    up(40, 10);
    EXPECT_EQ(frame(), Told({"0 moved 40,10", "0 ended 40,10"})) << "so that a short swipe isn't taken for a tap";
    EXPECT_EQ(frame(), Told({"0 hovers 40,10"}));
    window(SDL_WINDOWEVENT_LEAVE);
    EXPECT_EQ(frame(), Told({"nothing"}));
}

TEST_F(InputTest, NoClickIsLostHoweverLongAFrame)
{
    for (int click = 0; click < 2; ++click) {
        down(10, 10);
        up(10, 10);
    }
    EXPECT_EQ(frame(), Told({"0 began 10,10", "0 ended 10,10", "0 began 10,10 x2", "0 ended 10,10 x2"}));
    kernel.seconds(0.4);
    told.clear();
    down(10, 10);
    EXPECT_EQ(frame(), Told({"0 began 10,10"})) << "too late for a third tap";
    up(10, 10);
    frame();
    down(60, 10);
    EXPECT_EQ(frame(), Told({"0 began 60,10"})) << "too far away for a second one";
}

TEST_F(InputTest, MouseButtonsStandForFingers)
{
    down(100, 50, SDL_BUTTON_RIGHT);
    EXPECT_EQ(frame(), Told({"2 began 90,50 gesture; 3 began 110,50 gesture"}));
    up(100, 50, SDL_BUTTON_RIGHT);
    down(100, 50, SDL_BUTTON_MIDDLE);
    EXPECT_EQ(frame(),
        Told({"2 ended 90,50 gesture; 3 ended 110,50 gesture; "
              "4 began 80,50 gesture; 5 began 100,50 gesture; 6 began 120,50 gesture"}));
    up(100, 50, SDL_BUTTON_MIDDLE);
    frame();

    SDL_SetModState(KMOD_CTRL);
    down(200, 50);
    move(201, 50);
    EXPECT_EQ(frame(), Told({"0 began 200,50"})) << "a click presses nothing beside the pointer";
    SDL_SetModState(KMOD_NONE);
    move(220, 60);
    EXPECT_EQ(frame(), Told({"0 moved 220,60; 1 began 80,50"}));
    EXPECT_EQ(frame(), Told({"0 rests 220,60; 1 moved 60,40"}));
    window(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(frame(), Told({"0 cancelled 220,60; 1 cancelled 60,40"}));
}

TEST_F(InputTest, WithoutMultiTouchOnlyTheFirstFingerCounts)
{
    SDL_SetModState(KMOD_CTRL);
    down(200, 50);
    move(210, 50);
    frame();
    SDL_SetModState(KMOD_NONE);
    input.multiTouch = false;
    EXPECT_EQ(frame(), Told({"0 moved 210,50; 1 cancelled 70,50"}));
    up(210, 50);
    EXPECT_EQ(frame(), Told({"0 ended 210,50"}));
    frame();
    down(100, 50, SDL_BUTTON_RIGHT);
    EXPECT_EQ(frame(), Told({"0 hovers 100,50"}));
}

TEST_F(InputTest, KeysAndTextsFollowTheClickBeforeThem)
{
    SDL_version sdl;
    SDL_GetVersion(&sdl);
    if (sdl.patch >= 50) // as in the next Debian
        GTEST_SKIP() << "SDL 2 on top of SDL 3 crashes when a program sends texts itself";
    input.beginText({});
    down(10, 10);
    up(10, 10);
    key(SDL_KEYDOWN, SDLK_a, SDL_SCANCODE_A, KMOD_LSHIFT);
    text("A");
    key(SDL_KEYUP, SDLK_a, SDL_SCANCODE_A);
    EXPECT_EQ(frame(), Told({"0 began 10,10", "0 ended 10,10", "down 65 shift", "text A", "up 65", "0 hovers 10,10"}));
    input.compose("글");
    key(SDL_KEYDOWN, SDLK_SPACE, SDL_SCANCODE_SPACE);
    text(" ");
    text("글"); // the space has made it final
    EXPECT_EQ(frame(), Told({"down 32", "text 글", "text  "}));
    input.endText();
    text("b");
    EXPECT_EQ(frame(), Told());
}

TEST_F(InputTest, KeyCodesFollowTheCharacterThenThePlace)
{
    struct Case {
        SDL_Keycode character;
        SDL_Scancode place;
        int code;
        Uint16 held = KMOD_NUM;
    };
    for (Case one :
        {Case{SDLK_RETURN, SDL_SCANCODE_RETURN, 13}, {SDLK_RSHIFT, SDL_SCANCODE_RSHIFT, 16}, {SDLK_z, SDL_SCANCODE_Y, 90},
            {0xF6, SDL_SCANCODE_SEMICOLON, 186}, {SDLK_AMPERSAND, SDL_SCANCODE_1, 49}, {SDLK_KP_0, SDL_SCANCODE_KP_0, 96},
            {SDLK_KP_9, SDL_SCANCODE_KP_9, 105}, {SDLK_KP_4, SDL_SCANCODE_KP_4, 37, KMOD_NONE},
            {SDLK_KP_PERIOD, SDL_SCANCODE_KP_PERIOD, 46, KMOD_NONE}, {SDLK_KP_ENTER, SDL_SCANCODE_KP_ENTER, 108},
            {SDLK_F12, SDL_SCANCODE_F12, 123}, {SDLK_QUOTE, SDL_SCANCODE_APOSTROPHE, 222}, {SDLK_LEFT, SDL_SCANCODE_LEFT, 37}}) {
        key(SDL_KEYDOWN, one.character, one.place, one.held);
        EXPECT_EQ(frame(), Told({"down " + std::to_string(one.code)}));
    }
    key(SDL_KEYDOWN, SDLK_VOLUMEUP, SDL_SCANCODE_VOLUMEUP);
    key(SDL_KEYDOWN, SDLK_F11, SDL_SCANCODE_F11);
    key(SDL_KEYUP, SDLK_F11, SDL_SCANCODE_F11);
    EXPECT_EQ(frame(), Told()) << "the full screen is the window's own business";
}
