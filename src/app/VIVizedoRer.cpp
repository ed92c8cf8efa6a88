#include "app/VIVizedoRer.h"
#include "Kernel.h"
#include "app/AndroidUtil.h"
#include "app/AppConfig.h"
#include "app/Features.h"
#include "app/MobileGameContext.h"
#include "app/Screen.h"
#include "app/Sound.h"
#include "base/Log.h"
#include "core/DeviceProfile.h"
#include "core/ElapsedTimer.h"
#include "core/ErrorManager.h"
#include "core/GraphicsUtil.h"
#include "core/PreloaderProgressTracker.h"
#include "core/StringUtil.h"
#include "data/Json.h"
#include "desktop/Device.h"
#include "device/DeviceInfo.h"
#include "device/Files.h"
#include "device/Window.h"
#include "display/ImageFiles.h"
#include "display/TextureAtlas.h"
#include "display/text/Fonts.h"
#include "kit/Forward.h"
#include "languages/ShippedTexts.h"
#include "server/EncryptedStorage.h"
#include "startup/SplashScreen.h"
#include "texts/I18NManager.h"
#include "texts/LocUtil.h"
#include "ui/controls/ZAZStageVideo.h"
#include "ui/theme/VuzoDesktopTheme.h"
#include "viewLayout/ViewLayout.h"
#include <filesystem>

namespace app {

using device::Place;

namespace {

[[noreturn]] void refuse(const std::string& wish, const std::vector<std::string>& known)
{
    throw std::invalid_argument("There is no " + wish + ". There are " + util::StringUtil::join(known, ", ") + ".");
}

}

VIVizedoRer::VIVizedoRer(const device::StartOptions& options)
    : _options(options)
{
}

VIVizedoRer::~VIVizedoRer() = default;

void VIVizedoRer::postConstruct()
{
    prepareProcess();
    showSplashScreen();
    // Start the game only after the splash screen is visible.
    if (const auto film = _files->read(Place::App, "splash.mp4"))
        showSplashVideo(*film);
    else
        afterFrames(1, &VIVizedoRer::startGame);
}

void VIVizedoRer::showSplashVideo(const Bytes& film)
{
    _splashVideo = make<ui::controls::ZAZStageVideo>(_kernel->injector.get<media::Mixer>());
    listen(_splashVideo->videoCompleteSignal, [this] {
        std::exchange(_splashVideo, nullptr)->removeFromParent(true);
        afterFrames(1, &VIVizedoRer::startGame);
    });
    _display->topStage().addChild(_splashVideo);
    _splashVideo->playVideoFromBytes(film);
    if (_kernel->injector.get<model::IEncryptedStorage>().getInt(model::LocalStorage::MUTED_KEY))
        _splashVideo->setVolume(0);
}

void VIVizedoRer::prepareProcess()
{
    Kernel& kernel = *_kernel;
    Injector& injector = kernel.injector;
    features::installCore(kernel);
    injector.singleton<util::ErrorManager>();
    injector.get<util::ErrorManager>().catchErrors();
    injector.value(make<processes::ElapsedTimer>(), "loadTimer");

    const std::optional<Bytes> config = _files->read(Place::App, "config.json");
    if (!config)
        throw std::runtime_error("The game's files are missing.");
    readAppConfig(injector, json::read(config->text()), PLATFORM_GOOGLE_PLAY);
    checkOptions();
    if (!_options.games.empty())
        injector.value(_options.games, "availableGames");
    injector.value("GOOGLE_PLAY", "subPlatform");

    std::string deviceString = util::AndroidUtil::computeDeviceString(_device->buildProperties);
    std::ranges::replace(deviceString, '.', '_');
    injector.get<util::ErrorManager>().device = deviceString;
    injector.value(deviceString, "deviceString");
}

void VIVizedoRer::checkOptions() const
{
    const auto& games = _kernel->injector.get<std::vector<std::string>>("availableGames");
    for (const std::string& game : _options.games) {
        if (std::ranges::find(games, game) == games.end())
            refuse("game \"" + game + "\"", games);
    }

    std::vector<std::string> locales;
    for (const std::string& texts : _files->list(Place::App, "texts"))
        locales.push_back(std::filesystem::path(texts).stem());
    const auto language = [](const std::string& locale) { return util::i18n::Locale(locale).language; };
    if (!_options.locale.empty() && std::ranges::find(locales, language(_options.locale), language) == locales.end())
        refuse("language \"" + _options.locale + "\"", locales);
}

void VIVizedoRer::showSplashScreen()
{
    Kernel& kernel = *_kernel;
    Injector& injector = kernel.injector;
    _window = &device::openWindow(kernel, _options);
    display::installDisplay(kernel);
    kit::installKit(kernel);
    _display = injector.make<display::Display>(_window);
    injector.value(_display);
    listen(_display->lackedMemory, [](const display::GpuError& error) { util::GraphicsUtil::lowMemoryCheck(error); });
    _services = make<kit::Services>(_display->stage());
    ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = !util::LocUtil::LocaleUsesSystemFont(_device->language);
    injector.singleton<util::i18n::I18NManager>();
    injector.bind<model::IEncryptedStorage, model::EncryptedStorage>();
    injector.make<service::ShippedTexts>()->speakAsDevice(); // needed by the splash screen
    if (const Ref<display::TextureAtlas> skins = readSheet("vuzo", ".png"))
        _theme = injector.make<ui::theme::VuzoDesktopTheme>(_display->stage(), skins);
    injector.get<util::ErrorManager>().renewContext = [this] { _window->renewContext(); };
    installSound(kernel, _options.offscreen);
    device::showPanels(kernel, *_display, _options);

    auto& progress = model::PreloaderProgressTracker::instance();
    progress.setTotalProgress(PRELOADER_TOTAL_PROGRESS);
    progress.incrementProgress();
    const Ref<display::TextureAtlas> logos = readSheet("assets/images2/ComboSheet1", ".webp"); // also used by the login
    display::Stage& root = _display->topStage();
    injector.share<display::Container>(root, "DisplayRoot");
    const std::string* showsBarriers = injector.find<std::string>("show_barriers"); // set in the configuration, for developers
    root.addChildAt(make<SplashScreen>(logos ? logos->texture("Login/Logo") : nullptr, showsBarriers && *showsBarriers == "true"),
        0); // below the device's own dialogs

    listen(_window->contextCreated, [this] {
        model::PreloaderProgressTracker::instance().incrementProgress();
        log(Level::DEBUG, _window->gpu().ends_with("(software)") ? "software rendering" : "hardware rendering");
    });
}

// Null if a file is missing.
Ref<display::TextureAtlas> VIVizedoRer::readSheet(const std::string& name, const char* ending) const
{
    const auto sheet = _files->read(Place::App, name + ending), frames = _files->read(Place::App, name + ".json");
    if (!sheet || !frames)
        return nullptr;
    const Value description = json::read(frames->text());
    const display::TextureOptions options{.scale = description["scale"].numberOr(1), .keepBitmap = true};
    return make<display::TextureAtlas>(display::Texture::fromBitmap(display::readImage(*sheet), options), description);
}

void VIVizedoRer::startGame()
{
    Injector& injector = _kernel->injector;
    const device::Screen& screen = _device->screen;
    _profile = util::AndroidUtil::createDeviceProfile(screen.width, screen.height, screen.dpi);
    util::DeviceProfile::current = &_profile;
    features::installViewLayout(*_kernel); // the device profile needs its classes
    viewLayout::ViewLayout::useDevice(_profile, *_display, _window->pixels());
    listen(_window->resized, [this](Size pixels) { _profile.resize(*_display, pixels); });
    addFonts();

    const Ref<display::Container> contextView = make<Screen>();
    _display->stage().addChild(contextView);
    injector.value(contextView, "contextView");
    _context = injector.make<context::MobileGameContext>();
    injector.value(_context);
    _context->startup();
}

void VIVizedoRer::addFonts()
{
    const auto list = _files->read(Place::App, "fonts/faces.json");
    const Value faces = list ? json::read(list->text()) : Value();
    for (const Value& face : faces.items())
        display::Fonts::current().addFace(face["family"].toText(), face["bold"].truth(), face["italic"].truth(),
            _files->appFile("fonts/" + face["file"].toText()));
}

void VIVizedoRer::disposing()
{
    if (_context)
        _context->dispose();
    _kernel->injector.get<util::ErrorManager>().renewContext = nullptr;
    if (_theme)
        _theme->dispose();
    if (_display)
        _display->dispose();
    if (_services)
        _services->dispose();
    util::DeviceProfile::current = nullptr;
    Scoped::disposing();
}

}
