#include "desktop/Keys.h"
#include <SDL.h>

namespace device {

namespace {

struct Named {
    int key, code;
};

constexpr Named named[] = {{SDLK_BACKSPACE, 8}, {SDLK_TAB, 9}, {SDLK_RETURN, 13}, {SDLK_LSHIFT, 16}, {SDLK_RSHIFT, 16},
    {SDLK_LCTRL, 17}, {SDLK_RCTRL, 17}, {SDLK_LALT, 18}, {SDLK_RALT, 18}, {SDLK_CAPSLOCK, 20}, {SDLK_ESCAPE, 27},
    {SDLK_SPACE, 32}, {SDLK_PAGEUP, 33}, {SDLK_PAGEDOWN, 34}, {SDLK_END, 35}, {SDLK_HOME, 36}, {SDLK_LEFT, 37}, {SDLK_UP, 38},
    {SDLK_RIGHT, 39}, {SDLK_DOWN, 40}, {SDLK_INSERT, 45}, {SDLK_DELETE, 46}, {SDLK_KP_0, 96}, {SDLK_KP_MULTIPLY, 106},
    {SDLK_KP_PLUS, 107}, {SDLK_KP_ENTER, 108}, {SDLK_KP_MINUS, 109}, {SDLK_KP_PERIOD, 110}, {SDLK_KP_DIVIDE, 111},
    {SDLK_NUMLOCKCLEAR, 144}, {';', 186}, {'=', 187}, {',', 188}, {'-', 189}, {'.', 190}, {'/', 191}, {'`', 192}, {'[', 219},
    {'\\', 220}, {']', 221}, {'\'', 222}};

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
