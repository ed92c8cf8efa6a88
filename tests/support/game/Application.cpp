#include "support/game/Application.h"
#include "device/Input.h"
#include "device/Script.h"
#include "device/Window.h"
#include "display/ImageFiles.h"
#include "display/text/TextField.h"
#include "startup/SplashScreen.h"
#include "view/BaseView.h"
#include <fstream>

Application::Application(const TestHome* device, Line line, device::StartOptions given)
    : TestGame(line, device, std::move(given))
    , _pause(loop.pauseDrawing())
{
}

Application::~Application()
{
    if (_application)
        _application->dispose();
}

void Application::open()
{
    _application = injector.make<app::VIVizedoRer>(options);
    const Size window = get<device::Window>().pixels();
    hand.tap({window.width / 2, window.height / 2}); // skips the splash video
}

view::BaseView* Application::dialog(std::string_view name)
{
    view::BaseView* found = popups().find(name);
    return found && found->isLoaded() ? found : nullptr;
}

view::BaseView* Application::waitForDialog(std::string_view name, double limit)
{
    waitFor([&] { return dialog(name); }, limit);
    return dialog(name);
}

view::BaseView* Application::openedDialog(std::string_view name)
{
    waitForDialog(name);
    seconds(1.5);
    return dialog(name);
}

void Application::watch(std::vector<const char*> signals)
{
    for (const char* name : signals) {
        injector.singleton<BaseSignal>(name);
        signal(name).add(_scope.bind([this, name] { _heard.push_back(name); }));
    }
}

std::vector<std::string> Application::takeAlerts()
{
    std::vector<std::string> titles;
    const auto& journal = get<device::Script>().journal();
    for (; _takenActs < journal.size(); ++_takenActs) {
        if (journal[_takenActs].act == "alert")
            titles.push_back(journal[_takenActs].fields["title"].toText());
    }
    return titles;
}

void Application::press(int button)
{
    get<device::Script>().once("alert", Value::map({{"answer", button}}));
    frames(3);
}

std::string Application::splashText(std::string_view name)
{
    auto* splash = dynamic_cast<display::Container*>(get<display::Container>("DisplayRoot").childByName(app::SplashScreen::NAME));
    auto* text = splash ? dynamic_cast<display::TextField*>(splash->childByName(name)) : nullptr;
    return text ? text->text() : "";
}

void Application::keepPicture(const char* name)
{
    const char* folder = getenv("SCREENS");
    if (!folder)
        return;
    display::Display& display = _application->display();
    const Size window = get<device::Window>().pixels(), stage = display.stage().size();
    display::Bitmap whole(int(window.width), int(window.height));
    whole.fill(0x000000);
    whole.draw(display.picture({.scale = window.width / stage.width}), {});
    whole.draw(display.picture({.of = &display.topStage()}), {});
    std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << display::writePng(whole).text();
}
