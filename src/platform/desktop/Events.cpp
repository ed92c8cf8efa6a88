#include "desktop/Events.h"
#include "base/Error.h"
#include "desktop/Keys.h"
#include "desktop/MouseFingers.h"
#include "device/Input.h"
#include "device/LifeCycle.h"
#include "device/Window.h"
#include "time/MainLoop.h"
#include <SDL.h>

namespace device {

namespace {

class Events : public Scoped {
public:
    Events(Window& window, Input& input, LifeCycle& life)
        : _window(window)
        , _input(input)
        , _life(life)
        , _mouse(input)
    {
        mainLoop().on(MainLoop::Input, bind(&Events::read));
    }

private:
    void read();
    void handle(const SDL_Event&);
    void handleWindow(const SDL_WindowEvent&);
    void handleKey(const SDL_KeyboardEvent&);
    void handleButton(const SDL_MouseButtonEvent&);
    void followTyping();
    Point inPixels(double x, double y) const;

    Window& _window;
    Input& _input;
    LifeCycle& _life;
    MouseFingers _mouse;
    Rect _caret;
    int _ownKey = 0; // has switched the full screen; the game must not get its release either
};

void Events::read()
{
    followTyping();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        try {
            handle(event);
        } catch (...) {
            report(std::current_exception(), "input"); // go on with the next event
        }
    }
    _input.endFrame();
}

void Events::handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
        return _life.close();
    case SDL_WINDOWEVENT:
        return handleWindow(event.window);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return handleKey(event.key);
    case SDL_MOUSEMOTION:
        return _mouse.move(inPixels(event.motion.x, event.motion.y));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return handleButton(event.button);
    case SDL_MOUSEWHEEL:
        return _input.turnWheel(inPixels(event.wheel.mouseX, event.wheel.mouseY), {event.wheel.preciseX, event.wheel.preciseY});
    case SDL_TEXTINPUT:
        return _input.type(event.text.text);
    case SDL_TEXTEDITING:
        return _input.compose(event.edit.text);
    case SDL_TEXTEDITING_EXT:
        _input.compose(event.editExt.text);
        return SDL_free(event.editExt.text);
    }
}

void Events::handleWindow(const SDL_WindowEvent& event)
{
    switch (event.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
        return _life.deactivate();
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN:
        return _life.activate();
    case SDL_WINDOWEVENT_EXPOSED:
        return _window.uncovered.dispatch();
    case SDL_WINDOWEVENT_LEAVE:
        return _mouse.leave();
    case SDL_WINDOWEVENT_FOCUS_LOST:
        return _mouse.cancel();
    }
}

void Events::handleKey(const SDL_KeyboardEvent& event)
{
    bool isDown = event.type == SDL_KEYDOWN;
    int key = event.keysym.sym;
    bool alt = event.keysym.mod & KMOD_ALT;
    if (isDown && (key == SDLK_F11 || (alt && key == SDLK_RETURN))) {
        if (!event.repeat)
            _window.setFullScreen(!_window.isFullScreen());
        _ownKey = key;
        return;
    }
    if (!isDown && _ownKey == key) {
        _ownKey = 0;
        return;
    }
    if (!(event.keysym.mod & KMOD_NUM))
        key = withoutNumLock(key);
    if (int code = keyCode(key, event.keysym.scancode))
        _input.press(
            {isDown, code, bool(event.keysym.mod & KMOD_SHIFT), bool(event.keysym.mod & KMOD_CTRL), alt, event.repeat != 0});
}

void Events::handleButton(const SDL_MouseButtonEvent& event)
{
    if (event.button < SDL_BUTTON_LEFT || event.button > SDL_BUTTON_RIGHT)
        return;
    auto button = MouseFingers::Button(event.button - SDL_BUTTON_LEFT);
    Point at = inPixels(event.x, event.y);
    SDL_Keymod held = SDL_GetModState();
    if (event.type == SDL_MOUSEBUTTONDOWN)
        _mouse.press(button, at, held & KMOD_SHIFT, held & KMOD_CTRL);
    else
        _mouse.release(button, at);
}

// Turns on the system's text input (composed characters, on-screen keyboard) only while a text field is open.
void Events::followTyping()
{
    if ((_input.beginsAnew() || !_input.isTyping()) && SDL_IsTextInputActive())
        SDL_StopTextInput();
    if (!_input.isTyping())
        return;
    if (!SDL_IsTextInputActive())
        SDL_StartTextInput();
    if (Rect caret = _input.caret(); caret != _caret) {
        _caret = caret;
        Point unit = inPixels(1, 1);
        SDL_Rect area = {int(caret.x / unit.x), int(caret.y / unit.y), int(caret.width / unit.x), int(caret.height / unit.y)};
        SDL_SetTextInputRect(&area);
    }
}

// On monitors with very small pixels the system's coordinates have another unit.
Point Events::inPixels(double x, double y) const
{
    int width = 1, height = 1;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    Size pixels = _window.pixels();
    return {x * pixels.width / width, y * pixels.height / height};
}

}

Ref<Scoped> readEvents(Window& window, Input& input, LifeCycle& life)
{
    return make<Events>(window, input, life);
}

}
