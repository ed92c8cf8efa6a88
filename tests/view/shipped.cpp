#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "display/ImageFiles.h"
#include "display/text/Fonts.h"
#include "model/ILayoutDataModel.h"
#include "net/Net.h"
#include "net/scripted/ScriptedTransport.h"
#include "service/Forward.h"
#include "service/IAssetManifestService.h"
#include "service/ILayoutDataService.h"
#include "support/TestScreen.h"
#include "support/game/TestGame.h"
#include "ui/controls/Controls.h"
#include "ui/listItemRenderer/ProfileListItemRenderer.h"
#include "util/DeviceProfile.h"
#include "util/Forward.h"
#include "view/BaseView.h"
#include "view/Forward.h"
#include "viewLayout/Forward.h"
#include "viewLayout/LayoutLibrary.h"
#include <filesystem>
#include <fstream>

namespace {

// The game's own layouts, art and texts on some device.
struct Shipped : TestScreen {
    Shipped(const util::DeviceProfile& profile, Size pixels)
        : TestScreen(pixels)
    {
        std::filesystem::copy(packedContent() + "/app", options.content,
            std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
        net::installNet(*this, std::make_unique<net::ScriptedTransport>(*this));
        util::installCore(*this);
        injector.value("https://game.example/", "serverUrl");
        injector.value("1", "appVersion");
        injector.value(time.epochMilliseconds(), "gameStartTime");
        injector.value("https://one.example/", "assetUrls");
        injector.value("1", "buildStamp");
        service::installServices(*this);
        viewLayout::installViewLayout(*this);
        resources::installResources(*this);
        view::installViews(*this);
        ui::installControls(*this);
        classes.add<ui::listItemRenderer::ProfileListItemRenderer>();
        profile.apply(*display, pixels);
        injector.get<service::IAssetManifestService>().loadAssetManifest();
        injector.get<service::ILayoutDataService>().loadLayoutData();
        frames(10);
    }
    // Whether the game has all its controls already.
    bool isKnown(const std::vector<viewLayout::LayoutEntry>& entries) const
    {
        return std::ranges::all_of(entries, [&](const auto& entry) { return entry.type && isKnown(entry.children); });
    }
};

}

// On a wide tablet and a wide phone. Those with views that are not there yet have to wait.
TEST(ShippedLayouts, ShowWithAllTheirPictures)
{
    for (const auto& [profile, pixels] :
        {std::pair(&util::DEVICE_PROFILE_N10, Size{1280, 800}), {&util::DEVICE_PROFILE_N5, Size{1280, 720}}}) {
        Shipped game(*profile, pixels);
        auto& store = game.injector.get<model::ILayoutDataModel>();
        auto& library = game.injector.get<viewLayout::LayoutLibrary>();
        const Value layouts = store.getAllLayoutData();
        int shown = 0;
        for (const auto& [key, data] : layouts.entries()) {
            const std::string name{std::string_view(key)};
            if (!data.has("controls") || !game.isKnown(library.prepare(name, data, store)->controls))
                continue;
            auto view = make<view::BaseView>(name);
            game.stage().addChild(view);
            game.seconds(0.5);
            EXPECT_TRUE(view->isLoaded()) << name;
            EXPECT_EQ(view->layout().numDeferred(), 0u) << name;
            if (const char* folder = getenv("SCREENS")) // to look at them
                std::ofstream(
                    std::string(folder) + "/" + std::to_string(int(pixels.height)) + "-" + std::to_string(shown) + ".png",
                    std::ios::binary)
                    << display::writePng(game.picture()).text();
            view->removeFromParent(true);
            ++shown;
        }
        EXPECT_GT(shown, 0);
    }
}
