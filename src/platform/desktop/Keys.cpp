#include "desktop/Keys.h"
#include "device/Input.h"
#include <SDL.h>

namespace device {

namespace {

struct Named {
    int key, code;
};

constexpr Named named[] = {{SDLK_BACKSPACE, Key::Backspace}, {SDLK_TAB, Key::Tab}, {SDLK_RETURN, Key::Enter},
    {SDLK_LSHIFT, Key::Shift}, {SDLK_RSHIFT, Key::Shift}, {SDLK_LCTRL, 17}, {SDLK_RCTRL, 17}, {SDLK_LALT, 18}, {SDLK_RALT, 18},
    {SDLK_CAPSLOCK, 20}, {SDLK_ESCAPE, Key::Escape}, {SDLK_SPACE, Key::Space}, {SDLK_PAGEUP, 33}, {SDLK_PAGEDOWN, 34},
    {SDLK_END, Key::End}, {SDLK_HOME, Key::Home}, {SDLK_LEFT, Key::Left}, {SDLK_UP, Key::Up}, {SDLK_RIGHT, Key::Right},
    {SDLK_DOWN, Key::Down}, {SDLK_INSERT, 45}, {SDLK_DELETE, Key::Delete}, {SDLK_KP_0, Key::Keypad0},
    {SDLK_KP_MULTIPLY, Key::KeypadTimes}, {SDLK_KP_PLUS, Key::KeypadPlus}, {SDLK_KP_ENTER, Key::KeypadEnter},
    {SDLK_KP_MINUS, Key::KeypadMinus}, {SDLK_KP_PERIOD, 110}, {SDLK_KP_DIVIDE, 111}, {SDLK_NUMLOCKCLEAR, 144}, {';', 186},
    {'=', Key::Equals}, {',', Key::Comma}, {'-', Key::Minus}, {'.', Key::Period}, {'/', Key::Slash}, {'`', Key::Backquote},
    {'[', 219}, {'\\', Key::Backslash}, {']', 221}, {'\'', 222}};

// The characters of a US keyboard by position, from SDL_SCANCODE_A on. '\n' stands for keys that are the same on all keyboards.
constexpr char places[] = "abcdefghijklmnopqrstuvwxyz1234567890\n\n\n\n\n-=[]\\\\;'`,./";

int codeOf(int key)
{
    if (key >= 'a' && key <= 'z')
        return key - 'a' + 65;
    if (key >= '0' && key <= '9')
        return key;
    if (key >= SDLK_KP_1 && key <= SDLK_KP_9)
        return key - SDLK_KP_1 + 97;
    if (key >= SDLK_F1 && key <= SDLK_F12)
        return key - SDLK_F1 + 112;
    for (const Named& one : named) {
        if (one.key == key)
            return one.code;
    }
    return 0;
}

}

int keyCode(int character, int place)
{
    if (int code = codeOf(character))
        return code;
    int at = place - SDL_SCANCODE_A;
    if (place == SDL_SCANCODE_NONUSBACKSLASH)
        return codeOf('\\');
    return at >= 0 && at < int(sizeof places) - 1 ? codeOf(places[at]) : 0;
}

int withoutNumLock(int character)
{
    constexpr int keys[] = {SDLK_END, SDLK_DOWN, SDLK_PAGEDOWN, SDLK_LEFT, SDLK_KP_5, SDLK_RIGHT, SDLK_HOME, SDLK_UP, SDLK_PAGEUP,
        SDLK_INSERT, SDLK_DELETE}; // from SDLK_KP_1 to SDLK_KP_PERIOD
    const int at = character - SDLK_KP_1;
    return at >= 0 && at < int(std::size(keys)) ? keys[at] : character;
}

}
