#include "base/SilentErrors.h"
#include "device/Window.h"
#include "display/ImageFiles.h"
#include "time/MainLoop.h"
#include <SDL.h>
#include <epoxy/gl.h>

#ifdef __SANITIZE_ADDRESS__
// Ignore memory leaks of graphics drivers. They are recognised by the library's name, so no library may be unloaded.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libEGL\nleak:libGLdispatch\nleak:_dri.so\nleak:libLLVM\n";
}
extern "C" int dlclose(void*)
{
    return 0;
}
#endif

namespace device {

namespace {

constexpr int smallestWidth = 640, smallestHeight = 360;

[[noreturn]] void refuse(const char* what)
{
    throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

class SdlWindow final : public Window {
public:
    explicit SdlWindow(const WindowSettings&);
    ~SdlWindow() override;

    Size pixels() const override { return _pixels; }
    void present() override;
    void setHandPointer(bool) override;
    bool isFullScreen() const override { return SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN_DESKTOP; }
    void setFullScreen(bool full) override { SDL_SetWindowFullscreen(_window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0); }
    void renewContext() override { _wantsContext = true; }
    std::string gpu() const override;

private:
    Size measure() const;
    void makeWindow(const WindowSettings&);
    void makeContext();
    void showIcon(const Bytes& file);
    void beginFrame();
    void awaitDrawing();

    bool _isUnseen;
    GLsync _drawing = nullptr; // the end of the last frame; only used without a screen
    SDL_Window* _window = nullptr;
    SDL_GLContext _context = nullptr;
    SDL_Cursor *_arrow = nullptr, *_hand = nullptr;
    Size _pixels;
    bool _hasHandPointer = false;
    bool _isContextNew = false, _wantsContext = false;
};

// Scales a size in proportion: until it fits on the monitor, and to half of one that has very small pixels.
Size fitted(Size wanted)
{
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0 || room.w <= 0 || room.h <= 0)
        return wanted;
    double whole = std::min(room.w / wanted.width, room.h / wanted.height);
    double factor = std::min(whole, std::max(1., whole / 2));
    return {std::round(wanted.width * factor), std::round(wanted.height * factor)};
}

bool startVideo()
{
    const SilentErrors silence;
    return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

SdlWindow::SdlWindow(const WindowSettings& settings)
    : _isUnseen(settings.isOffscreen)
{
    SDL_SetHint(SDL_HINT_APP_NAME, settings.title.c_str()); // in the computer's mixer
    setenv("SDL_VIDEO_X11_WMCLASS", settings.title.c_str(), false); // in the desktop's bar and list of windows, Wayland's too
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (settings.isOffscreen)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (!startVideo())
        refuse("There is no display to open a window on");
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (!_isUnseen && (driver == "offscreen" || driver == "dummy")) {
        _isUnseen = true;
        std::fputs("There is no display: the game plays unseen.\n", stderr);
    }

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 0);
    try {
        makeWindow(settings);
    } catch (const std::runtime_error&) { // older GPUs lack OpenGL ES 3, but the processor can draw instead
        SDL_DestroyWindow(std::exchange(_window, nullptr));
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", true);
        makeWindow(settings);
        unsetenv("LIBGL_ALWAYS_SOFTWARE"); // not for a browser that the game opens
    }
    if (settings.icon)
        showIcon(*settings.icon);
    SDL_SetWindowMinimumSize(_window, smallestWidth, smallestHeight);
    SDL_StopTextInput(); // SDL starts with text input, but the game needs it for text fields only
    _pixels = measure();
    mainLoop().on(MainLoop::Input, bind(&SdlWindow::beginFrame));
}

SdlWindow::~SdlWindow()
{
    SDL_FreeCursor(_hand);
    SDL_FreeCursor(_arrow);
    if (_context)
        SDL_GL_DeleteContext(_context);
    if (_window)
        SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void SdlWindow::present()
{
    SDL_GL_SwapWindow(_window);
    if (_isUnseen)
        awaitDrawing();
}

// A screen limits the frame rate. Without one, wait for the frame before: otherwise frames pile up on a busy machine.
void SdlWindow::awaitDrawing()
{
    constexpr GLuint64 longest = 10'000'000'000; // nanoseconds
    const GLsync before = std::exchange(_drawing, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
    if (before) {
        glClientWaitSync(before, GL_SYNC_FLUSH_COMMANDS_BIT, longest);
        glDeleteSync(before);
    }
}

Size SdlWindow::measure() const
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(_window, &width, &height);
    return {double(width), double(height)};
}

void SdlWindow::makeWindow(const WindowSettings& settings)
{
    Size size = settings.isOffscreen ? settings.size : fitted(settings.size);
    _window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.width),
        int(size.height), SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!_window)
        refuse("No window could be opened");
    makeContext();
}

// Desktops show it in their bar, and where players change between windows.
void SdlWindow::showIcon(const Bytes& file)
{
    const display::Bitmap icon = display::readImage(file);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        const_cast<uint8_t*>(icon.bytes()), icon.width(), icon.height(), 32, icon.width() * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(_window, surface);
    SDL_FreeSurface(surface);
}

void SdlWindow::makeContext()
{
    _context = SDL_GL_CreateContext(_window);
    if (!_context)
        refuse("OpenGL ES 3 is missing");
    SDL_GL_SetSwapInterval(1);
    _isContextNew = true;
}

void SdlWindow::beginFrame()
{
    if (std::exchange(_wantsContext, false)) {
        contextLost.dispatch();
        _drawing = nullptr; // deleted with the context
        SDL_GL_DeleteContext(std::exchange(_context, nullptr));
        makeContext();
    }
    if (std::exchange(_isContextNew, false))
        contextCreated.dispatch();
    Size now = measure();
    if (now != _pixels && now.width > 0 && now.height > 0) {
        _pixels = now;
        resized.dispatch(now);
    }
}

void SdlWindow::setHandPointer(bool hand)
{
    if (hand == _hasHandPointer)
        return;
    _hasHandPointer = hand;
    SDL_Cursor*& cursor = hand ? _hand : _arrow;
    if (!cursor)
        cursor = SDL_CreateSystemCursor(hand ? SDL_SYSTEM_CURSOR_HAND : SDL_SYSTEM_CURSOR_ARROW);
    SDL_SetCursor(cursor);
}

std::string SdlWindow::gpu() const
{
    std::string name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    for (const char* software : {"llvmpipe", "softpipe", "swrast", "SwiftShader"}) {
        if (name.find(software) != std::string::npos)
            return name + " (software)";
    }
    return name;
}

}

Ref<Window> Window::open(const WindowSettings& settings)
{
    return make<SdlWindow>(settings);
}

}
