#include "Shown.h"
#include "display/ImageFiles.h"
#include "net/Net.h"
#include "net/scripted/ScriptedTransport.h"
#include "resources/Forward.h"
#include "service/Forward.h"
#include "service/IAssetManifestService.h"
#include "service/ILayoutDataService.h"
#include "service/ITranslationService.h"
#include "ui/controls/Controls.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"
#include "util/DeviceProfile.h"
#include "util/Forward.h"
#include "util/i18n/Translation.h"
#include "view/Forward.h"
#include "viewLayout/Forward.h"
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
    util::installCore(*this);
    injector.value(TestGame::server, "serverUrl");
    injector.value("1", "appVersion");
    injector.value(time.epochMilliseconds(), "gameStartTime");
    injector.value("https://assets1.vesperoll.example/", "assetUrls");
    injector.value("1", "buildStamp");
    injector.value("VESPEROLL", "product");
    injector.value(std::vector<std::string>{"map:4001"}, "availableGames");
    service::installServices(*this);
    util::i18n::installTranslations(*this);
    viewLayout::installViewLayout(*this);
    resources::installResources(*this);
    view::installViews(*this);
    ui::installControls(*this);
    util::DEVICE_PROFILE_N10.apply(*display, {1280, 800});
    injector.get<service::IAssetManifestService>().loadAssetManifest();
    injector.get<service::ILayoutDataService>().loadLayoutData();
    injector.get<service::ITranslationService>().loadTranslations();
    services->makeTextRenderer = [] { return make<ui::controls::text::ZAZTextFieldTextRenderer>(); };

    injector.share<display::Container>(stage(), "contextView");
    view::installPopups(*this);
    for (const char* layer : {view::Layer::GAME, view::Layer::HUD, view::Layer::OVERLAY, view::Layer::POPUP, view::Layer::FLOATER})
        get<view::ViewLayerManager>().addLayer(layer);
    popups = &get<view::PopupManager>();
    frames(10);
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
