#include "Shown.h"
#include "app/Features.h"
#include "core/DeviceProfile.h"
#include "display/ImageFiles.h"
#include "doors/Accounts.h"
#include "doors/Languages.h"
#include "net/Net.h"
#include "resources/IAssetManifestService.h"
#include "server/EncryptedStorage.h"
#include "server/GameSpecService.h"
#include "server/IsInteractive.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"
#include "viewLayout/ILayoutDataService.h"
#include "viewLayout/ViewLayout.h"
#include <filesystem>
#include <fstream>

Shown::Shown()
    : TestScreen({1280, 800})
    , casino(packedShelf(), time)
{
    std::filesystem::copy(packedContent() + "/app", options.content,
        std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
    auto transport = std::make_unique<net::ScriptedTransport>(*this);
    transport->answerWith([this](const net::WireRequest& request) { return answerOf(casino, request); });
    net::installNet(*this, std::move(transport));
    features::installCore(*this);
    features::installGames(*this);
    for (const auto& [name, value] :
        {std::pair{"serverUrl", TestGame::server}, {"assetUrls", "https://assets1.vesperoll.example/"}, {"appVersion", "1.0.0"},
            {"buildStamp", "1"}, {"product", "VESPEROLL"}, {"platform", "ANDROID"}, {"subPlatform", "GOOGLE_PLAY"},
            {"appStoreUrl", "https://store.vesperoll.example/vesperoll"}})
        injector.value(value, name);
    injector.value(time.epochMilliseconds(), "gameStartTime");
    injector.value(std::vector<std::string>{"map:4001"}, "availableGames");
    features::installServer(*this);
    features::installLanguages(*this);
    features::installViewLayout(*this);
    features::installResources(*this);
    features::installView(*this);
    features::installUi(*this);
    viewLayout::ViewLayout::useDevice(util::DEVICE_PROFILE_N10, *display, {1280, 800});
    services->makeTextRenderer = [] { return make<ui::controls::text::ZAZTextFieldTextRenderer>(); };

    _root = make<display::Container>();
    stage().addChild(_root);
    injector.value(_root, "contextView");
    features::installPopups(*this);
    features::installAccounts(*this);
    features::installEvents(*this);
    features::installLogin(*this);
    features::installNavigation(*this);
    for (const char* layer :
        {view::Layer::GAME, view::Layer::HUD, view::Layer::OVERLAY, view::Layer::POPUP, view::Layer::FLOATER})
        get<view::ViewLayerManager>().addLayer(layer);
    popups = &get<view::PopupManager>();

    get<service::IAssetManifestService>().loadAssetManifest();
    get<service::ILayoutDataService>().loadLayoutData();
    get<service::ITranslationService>().loadTranslations();
    frames(10);
    get<model::IsInteractive>().preloader = false;
}

void Shown::start()
{
    auto& guest = get<model::PersistentGuestUtil>();
    guest.init(&get<model::IEncryptedStorage>());
    injector.value(guest.zazDevice(), "zazDevice");
    get<service::GameSpecService>().loadStartupData();
    seconds(0.2);
    get<service::GameSpecService>().loadGameSpecs();
    seconds(0.2);
    armBarriers();
    injector.value(std::function<void()>([this] { armBarriers(); }), "resetInitSignals");
    get<BaseSignal>("LoadPlayerSignal").add(scope.bind([this] { get<service::IPlayerService>().updatePlayerData(true); }));
    get<BaseSignal>("InitialDataBarrier").dispatch();
    seconds(0.5);
}

void Shown::armBarriers()
{
    _barriers.clear();
    auto barrier = [this](const char* outgoing, std::vector<std::string> incoming) {
        _barriers.push_back(make<signals::SignalBarrier>(outgoing, outgoing, std::move(incoming)));
    };
    barrier("LoginSuccessSignal", {"ZAZLoginSuccessSignal", "ZAZAccountActiveSignal"});
    barrier("LoadPlayerSignal", {"LoginProcessedSignal"});
    barrier("DisplayLobbySignal", {"PlayerDataLoadedSignal"});
}

int Shown::count(std::string_view signal)
{
    auto [found, isNew] = _counts.emplace(signal, 0);
    if (isNew)
        get<BaseSignal>(found->first).add(scope.bind([&count = found->second] { ++count; }));
    return found->second;
}

void Shown::tap(display::DisplayObject* object)
{
    ASSERT_TRUE(object);
    const Rect box = object->bounds(&stage());
    const double scale = options.screen.width / stage().size().width; // the hand counts in pixels
    hand.tap(Point{box.x + box.width / 2, box.y + box.height / 2} * scale);
}

void Shown::keepPicture(const char* name)
{
    if (const char* folder = getenv("SCREENS"))
        std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << display::writePng(picture()).text();
}
