#pragma once
#include "core/DeviceProfile.h"
#include "display/Display.h"
#include "kit/Services.h"

class Kernel;

namespace context {
class MobileGameContext;
}
namespace device {
class Files;
struct StartOptions;
}
namespace display {
class TextureAtlas;
}
namespace kit {
class Theme;
}
namespace ui::controls {
class ZAZStageVideo;
}

namespace app {

// The application: opens the window, shows the splash screen and starts the game below it. Requires device and network to be
// installed.
class VIVizedoRer : public Scoped {
public:
    static constexpr double PRELOADER_TOTAL_PROGRESS = 17; // steps of the start

    explicit VIVizedoRer(const device::StartOptions&);
    display::Display& display() { return *_display; }

protected:
    ~VIVizedoRer() override;
    void postConstruct() override;
    void disposing() override;

private:
    void prepareProcess();
    void checkOptions() const; // throws std::invalid_argument with a text for the player
    void showSplashScreen();
    void showSplashVideo(const Bytes& film);
    Ref<display::TextureAtlas> readSheet(const std::string& name, const char* ending) const;
    void startGame();
    void addFonts();

    const device::StartOptions& _options;
    Inject<Kernel> _kernel;
    Inject<device::Files> _files;
    Inject<device::DeviceInfo> _device;

    Ref<device::Window> _window;
    Ref<display::Display> _display;
    Ref<kit::Services> _services;
    Ref<kit::Theme> _theme;
    Ref<ui::controls::ZAZStageVideo> _splashVideo;
    util::DeviceProfile _profile;
    Ref<context::MobileGameContext> _context;
};

}
