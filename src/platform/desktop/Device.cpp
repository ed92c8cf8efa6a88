#include "desktop/Device.h"
#include "Kernel.h"
#include "base/Log.h"
#include "data/Json.h"
#include "desktop/DrawnPanels.h"
#include "desktop/Events.h"
#include "desktop/KitServer.h"
#include "desktop/StandIns.h"
#include "device/Alerts.h"
#include "device/Browser.h"
#include "device/Clipboard.h"
#include "device/DeviceInfo.h"
#include "device/Files.h"
#include "device/Input.h"
#include "device/MemoryWatch.h"
#include "device/NativeLog.h"
#include "device/PageView.h"
#include "device/Panels.h"
#include "device/Pictures.h"
#include "device/Script.h"
#include "device/SecureStore.h"
#include "device/Spinner.h"
#include "device/Vibration.h"
#include "device/Window.h"
#include "net/Address.h"
#include <filesystem>
#include <fstream>

namespace device {

namespace {

namespace fs = std::filesystem;

// The name of this player's folders if --home isn't given.
constexpr const char* folderName = "casino";

std::string standardFolder(const char* variable, const char* belowHome)
{
    if (const char* folder = std::getenv(variable); folder && *folder == '/')
        return std::string(folder) + "/" + folderName;
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/" + belowHome + "/" + folderName;
}

// The program is build/release/client, its content build/content/app.
std::string contentBesideProgram()
{
    std::error_code error;
    return (fs::read_symlink("/proc/self/exe", error).parent_path().parent_path() / "content/app").string();
}

Folders foldersFor(const StartOptions& options)
{
    std::string content = options.content.empty() ? contentBesideProgram() : options.content;
    if (!options.home.empty())
        return {content, options.home + "/cache", options.home + "/data"};
    return {content, standardFolder("XDG_CACHE_HOME", ".cache"), standardFolder("XDG_DATA_HOME", ".local/share")};
}

Value readScript(const std::string& path)
{
    std::ifstream file(path);
    if (!file)
        throw std::runtime_error("The script " + path + " can't be read.");
    std::string text{std::istreambuf_iterator<char>(file), {}};
    return json::read(text);
}

// Handles the script's events for life cycle and window. The other services listen to theirs themselves.
class RaisedEvents : public Scoped {
public:
    explicit RaisedEvents(Injector& injector)
        : _injector(injector)
    {
        listen(injector.get<Script>().raised, &RaisedEvents::hear);
    }

private:
    void hear(const std::string& event, const Value& fields);
    Injector& _injector;
};

void RaisedEvents::hear(const std::string& event, const Value& fields)
{
    LifeCycle& life = _injector.get<LifeCycle>();
    if (event == "life.deactivate")
        life.deactivate();
    else if (event == "life.activate")
        life.activate();
    else if (event == "life.invoke") {
        Invocation invocation{fields["reason"].textOr("openUrl")};
        for (const Value& argument : fields["arguments"].items())
            invocation.arguments.push_back(argument.toText());
        life.invoke(invocation);
    } else if (event == "window.renew") {
        if (Window* window = _injector.find<Window>())
            window->renewContext();
    }
}

}

void installDevice(Kernel& kernel, const StartOptions& options)
{
    Injector& injector = kernel.injector;
    Ref<Files> files = make<Files>(foldersFor(options));
    injector.value(files);
    injector.value(make<DeviceInfo>(options, *files));
    injector.singleton<net::AddressBook>();
    injector.get<net::AddressBook>().useSandbox(options.sandbox);
    injector.singleton<LifeCycle>();
    injector.singleton<Input>();
    injector.singleton<SecureStore>();
    injector.singleton<Script>();
    injector.singleton<Pages>();
    injector.singleton<Panels>();
    injector.singleton<Alerts>();
    injector.singleton<Spinner>();
    injector.singleton<Clipboard>();
    injector.singleton<Browser>();
    injector.singleton<Pictures>();
    injector.singleton<Vibration>();
    injector.singleton<NativeLog>();
    injector.singleton<MemoryWatch>();
    injector.singleton<KitServer>();
    installAds(injector);
    installAttribution(injector);
    installBilling(injector);
    installOfferWall(injector);
    installPush(injector);
    installSocialNetwork(injector);

    injector.get<LifeCycle>().invoke(options.invocation);
    Script& script = injector.get<Script>();
    injector.value<Ref<Scoped>>(make<RaisedEvents>(injector), "raised events");
    if (!options.script.empty())
        script.load(readScript(options.script));
}

Window& openWindow(Kernel& kernel, const StartOptions& options)
{
    Injector& injector = kernel.injector;
    const DeviceInfo& info = injector.get<DeviceInfo>();
    const std::string& icon = info.application.icon;
    Ref<Window> window = Window::open({.size = {double(info.screen.width), double(info.screen.height)},
        .title = info.application.name,
        .icon = icon.empty() ? std::nullopt : injector.get<Files>().read(Place::App, icon),
        .isOffscreen = options.offscreen});
    injector.value(window);
    injector.value(readEvents(*window, injector.get<Input>(), injector.get<LifeCycle>()), "events");
    return *window;
}

void showPanels(Kernel& kernel, display::Display& display, const StartOptions& options)
{
    Injector& injector = kernel.injector;
    injector.value(drawPanels(display, injector), "panels");
    NativeLog& nativeLog = injector.get<NativeLog>();
    nativeLog.isPrinted = nativeLog.takesTraces = options.trace; // without --trace the terminal stays quiet
    Script& script = injector.get<Script>();
    if (!options.panels)
        script.usually("alert", Value::map({{"answer", 0}, {"after", 1}}));
    else if (!options.offscreen) {
        script.askPlayer(&injector.get<Panels>());
        openMailbox(injector);
    }
}

}
