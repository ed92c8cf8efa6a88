#include "support/game/Shown.h"
#include "app/Screen.h"
#include "core/DeviceProfile.h"
#include "display/ImageFiles.h"
#include "doors/Languages.h"
#include "net/Net.h"
#include "resources/IAssetManifestService.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"
#include "viewLayout/ILayoutDataService.h"
#include "viewLayout/ViewLayout.h"
#include <fstream>

Shown::Shown()
    : TestScreen({1280, 800}, packedContent() + "/app")
    , casino(packedShelf(), time)
{
    auto transport = std::make_unique<net::ScriptedTransport>(*this);
    transport->answerWith([this](const net::WireRequest& request) { return answerOf(casino, request); });
    net::installNet(*this, std::move(transport));
    const Ref<display::Container> root = make<app::Screen>();
    stage().addChild(root);
    injector.value(root, "contextView");
    using namespace features;
    installCore(*this);
    installViewLayout(*this);
    viewLayout::ViewLayout::useDevice(util::DEVICE_PROFILE_N10, *display, {1280, 800});
    _start.emplace(*this,
        std::initializer_list<Install*>{installGames, installServer, installLanguages, installResources, installView, installUi,
            installPopups, installCelebrations, installAccounts, installEvents, installLobby});
    services->makeTextRenderer = [] { return make<ui::controls::text::ZAZTextFieldTextRenderer>(); };
    for (const char* layer :
        {view::Layer::GAME, view::Layer::HUD, view::Layer::OVERLAY, view::Layer::POPUP, view::Layer::FLOATER})
        get<view::ViewLayerManager>().addLayer(layer);
    popups = &get<view::PopupManager>();

    get<service::IAssetManifestService>().loadAssetManifest();
    get<service::ILayoutDataService>().loadLayoutData();
    get<service::ITranslationService>().loadTranslations();
    frames(10);
}

void Shown::start()
{
    get<BaseSignal>("InitializeLobbySignal").add(scope.bind([this] { get<BaseSignal>("DisplayLobbySignal").dispatch(); }));
    _start->begin();
    seconds(0.5);
}

int Shown::count(std::string_view signal)
{
    auto [found, isNew] = _counts.emplace(signal, 0);
    if (isNew)
        get<BaseSignal>(found->first).add(scope.bind([&count = found->second] { ++count; }));
    return found->second;
}

void Shown::keepPicture(const char* name)
{
    if (const char* folder = getenv("SCREENS"))
        std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << display::writePng(picture()).text();
}
