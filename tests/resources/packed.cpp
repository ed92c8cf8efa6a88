#include "app/Features.h"
#include "core/DeviceProfile.h"
#include "core/LayoutUtil.h"
#include "device/DeviceInfo.h"
#include "net/Net.h"
#include "resources/IAssetManifestService.h"
#include "resources/ResourceBundle.h"
#include "resources/resourceTypes/TextureAtlasResource.h"
#include "support/game/TestGame.h"

using namespace resources;

// Reads lists and pictures that the packer has made, some of them from the server.
TEST(PackedContent, IsFoundByItsPaths)
{
    TestGame game;
    features::installCore(game);
    game.injector.value(TestGame::server, "serverUrl");
    game.injector.value("1.0.0", "appVersion");
    game.injector.value(game.time.epochMilliseconds(), "gameStartTime");
    game.injector.value("https://assets1.vesperoll.example/ https://assets2.vesperoll.example/", "assetUrls");
    game.injector.value("1", "buildStamp");
    features::installServer(game);
    features::installResources(game);
    util::LayoutUtil::layout = util::ASSET_PROFILE_MOBILE.path;
    game.injector.get<service::IAssetManifestService>().loadAssetManifest();
    game.frames(10);

    auto& resources = game.injector.get<ResourceManager>();
    ASSERT_EQ(resources.manifest.getAtlasName("Common/ScrollBarKnob2"), "Common");
    auto bundle = make<ResourceBundle>();
    bundle->addTextureAtlas("Common", {}, {.deferrable = false});
    bool isLoaded = false;
    Scope scope;
    bundle->load(scope.bind([&] { isLoaded = true; }));
    game.frames(20);
    ASSERT_TRUE(isLoaded);
    EXPECT_TRUE(bundle->getTextureAtlas("Common/ScrollBarKnob2")->scale9("Common/ScrollBarKnob2"));

    // The same file from a content host, by its hash.
    const std::string remote = resources.getFinalUrl("images2/Common.webp");
    EXPECT_NE(remote.find("?orig=images2/Common.webp"), remote.npos);
    auto picture = resources.loadResource<resourceTypes::TextureResource>(remote);
    game.frames(20);
    EXPECT_TRUE(picture->isLoaded());
    EXPECT_FALSE(picture->didFail());
}
