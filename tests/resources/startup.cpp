#include "app/Features.h"
#include "core/GraphicsUtil.h"
#include "core/LayoutUtil.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "display/Quad.h"
#include "net/Net.h"
#include "resources/IAssetManifestService.h"
#include "resources/IAssetUrlService.h"
#include "resources/IUrlBuilder.h"
#include "resources/ResourceBundle.h"
#include "resources/Scene.h"
#include "resources/resourceTypes/DataResource.h"
#include "resources/resourceTypes/TextureAtlasResource.h"
#include "server/GameSpecs.h"
#include "server/StartupData.h"
#include "viewLayout/ILayoutDataModel.h"
#include "viewLayout/ILayoutDataService.h"

using namespace resources;
using namespace resources::resourceTypes;
using Lines = Scene::Lines;

namespace {

struct Start : Scene {
    Start()
    {
        for (const char* name : {"AssetManifestLoadedSignal", "TextureManifestLoadedSignal", "ReloadClientSignal"})
            injector.get<BaseSignal>(name).add(scope.bind([this, name] { told.push_back(name); }));
    }
    service::IAssetManifestService& service() { return injector.get<service::IAssetManifestService>(); }
};

Bytes layoutPack(std::string_view name, const Value& layout)
{
    ByteWriter pack;
    pack.i32(int(8 + 2 + name.size() + 8)); // the offset of the layouts
    pack.i32(1);
    pack.text16(name);
    pack.i32(0);
    pack.i32(0);
    pack.bytes(amf::write(layout));
    return pack.take();
}

}

TEST(AssetManifestService, BringsTheListsOneAfterTheOther)
{
    Start scene;
    scene.writeApp("manifest.amf", amf::write(Value::map({{"a.txt", "aa"}, {"b.txt", "bb"}})));
    scene.writeApp("shipped.txt", text("texture-manifest.json\n"));
    scene.writeApp("assets/texture-manifest.json", text(R"({"Common":"Shared"})"));
    auto extra = make<dataModel::StartupData>();
    extra->extraAssetHashes["b.txt"] = "newer";
    scene.injector.get<model::GameSpecs>().setStartupData(extra.get());
    EXPECT_FALSE(scene.resources.manifest.isReady());
    scene.service().loadAssetManifest();
    EXPECT_EQ(scene.takeTold(), Lines());
    scene.frames(1);
    EXPECT_EQ(scene.takeTold(), Lines({"AssetManifestLoadedSignal"}));
    scene.frames(2);
    EXPECT_EQ(scene.takeTold(), Lines({"TextureManifestLoadedSignal"}));
    EXPECT_EQ(scene.resources.manifest.getAtlasName("Common/Arrow"), "Shared");
    EXPECT_EQ(scene.resources.manifest.hash("a.txt"), "aa");
    EXPECT_EQ(scene.resources.manifest.hash("b.txt"), "newer");
    EXPECT_EQ(scene.profile(), Lines());

    scene.files["asset_hash"] = text("cc\tSlotThemes/x.webp\ndd\ta.txt\n");
    std::string filter;
    scene.service().hashesByFilterLoadedSignal.add(scene.scope.bind([&](const std::string& name) { filter = name; }));
    scene.service().loadAssetHashesByFilter("Aztecs|SlotThemes/Common/");
    scene.frames(2);
    EXPECT_EQ(filter, "Aztecs|SlotThemes/Common/");
    EXPECT_EQ(scene.resources.manifest.hash("SlotThemes/x.webp"), "cc");
    EXPECT_EQ(scene.resources.manifest.hash("a.txt"), "dd");
}

// Requests before the asset lists are loaded wait for them, so that they use the right address.
TEST(AssetManifestService, KeepsAssetsWaitingForTheLists)
{
    Start scene;
    const std::string sheet = std::string(util::LayoutUtil::layout) + "a.txt";
    scene.writeApp("manifest.amf", amf::write(Value::map({{sheet, "aa"}})));
    scene.files[sheet] = text("for this device");
    scene.service().loadAssetManifest();
    const auto early = scene.resources.loadResource<BinaryDataResource>(
        "a.txt", scene.tell<BinaryDataResource>("sheet"), scene.tellFailure<BinaryDataResource>("sheet"));
    auto dropped = scene.resources.loadResource<BinaryDataResource>("b.txt");
    dropped.reset();
    EXPECT_EQ(scene.asked(), Lines());
    scene.frames(10);
    EXPECT_EQ(std::ranges::count(scene.told, "sheet loaded"), 1);
    EXPECT_EQ(scene.asked().at(0), sheet);
}

TEST(AssetUrlService, SendsTheGameToOtherHosts)
{
    Start scene;
    auto& urls = scene.resources.assetUrlBuilder();
    scene.injector.get<BaseSignal>("AssetUrlsLoadedSignal").add(scene.scope.bind([&scene] { scene.told.push_back("asked"); }));
    const std::string before = urls.assetUrls();
    for (const auto& [answer, hosts] :
        {std::pair<const char*, std::string>{"<html>404</html>", before}, {"https://new.example/\r\n", "https://new.example/"},
            {"https://a.example/  https://b.example/\n", "https://a.example/ https://b.example/"}}) {
        scene.files["asset_urls"] = text(answer);
        scene.injector.get<service::IAssetUrlService>().loadAssetUrls();
        scene.frames(4);
        EXPECT_EQ(scene.takeTold(), Lines({"asked"}));
        EXPECT_EQ(urls.assetUrls(), hosts) << answer;
    }
}

TEST(AssetManifestService, StartsAnewWithoutTheLists)
{
    Start scene;
    scene.service().loadAssetManifest();
    scene.frames(10);
    EXPECT_EQ(scene.takeTold(), Lines({"AssetManifestLoadedSignal", "ReloadClientSignal"}));
}

// The server sends the layouts, or the hash of a file on the content hosts.
TEST(LayoutDataService, BringsTheLayoutsOfAMachine)
{
    Start scene;
    features::installView(scene);
    auto& layouts = scene.injector.get<service::ILayoutDataService>();
    auto& store = scene.injector.get<model::ILayoutDataModel>();
    layouts.filteredLayoutsLoadedSignal.add(scene.scope.bind([&](const std::string& filter) { scene.told.push_back(filter); }));
    auto answer = [&](const char* key, const Value& value) {
        scene.files["layoutDataFiltered"]
            = amf::write(Value::map({{key, value}}), "com.vuviruzuvoruz.common.servlets.FilteredLayoutResponse");
    };
    answer("data", layoutPack("slots/Aztecs/flip.json", 1));
    layouts.loadLayoutsByFilter("Aztecs|Mummy");
    scene.frames(3);
    EXPECT_EQ(scene.takeTold(), Lines({"Aztecs|Mummy"}));
    EXPECT_EQ(store.getLayoutData("slots/Aztecs/flip.json"), 1);

    answer("assetHash", "d41d8");
    for (const char* file : {"missing", "damaged"}) {
        layouts.loadLayoutsByFilter("Neon");
        scene.frames(20);
        EXPECT_EQ(scene.takeTold(), Lines({"ReloadClientSignal"})) << file << ": the player would wait for ever";
        scene.files["d41d8"] = text("<html>");
    }
    scene.files["d41d8"] = layoutPack("slots/Neon/flip.json", 2);
    layouts.loadLayoutsByFilter("Neon");
    scene.frames(20);
    EXPECT_EQ(scene.takeTold(), Lines({"Neon"}));
    EXPECT_EQ(store.getLayoutData("slots/Neon/flip.json"), 2);
    EXPECT_EQ(scene.profile(), Lines());
}

TEST(Graphics, LinesAndBoxesAreAsThickAsTold)
{
    using util::GraphicsUtil;
    using End = GraphicsUtil::LineEnd;
    struct Case {
        Point end;
        double weight;
        End style;
        Rect bounds;
    };
    const Case cases[] = {
        {{0, 100}, 4, End::Auto, {-2, 0, 4, 100}},
        {{100, 0}, 4, End::Auto, {0, -2, 100, 4}},
        {{30, 40}, 10, End::Auto, {-4, -3, 38, 46}},
        {{30, 40}, 10, End::Vertical, {0, -5, 30, 50}},
        {{30, 40}, 10, End::Horizontal, {-5, 0, 40, 40}},
    };
    Scene scene;
    for (const Case& each : cases) {
        auto batch = make<display::QuadBatch>();
        GraphicsUtil::line(*batch, {0, 0}, each.end, {.color = 0xFF0000, .weight = each.weight}, each.style);
        const Rect bounds = batch->boundsThrough({});
        EXPECT_NEAR(bounds.x, each.bounds.x, 1e-4);
        EXPECT_NEAR(bounds.y, each.bounds.y, 1e-4);
        EXPECT_NEAR(bounds.width, each.bounds.width, 1e-4);
        EXPECT_NEAR(bounds.height, each.bounds.height, 1e-4);
        EXPECT_TRUE(batch->covers({each.end.x / 2, each.end.y / 2}));
    }

    auto batch = make<display::QuadBatch>();
    GraphicsUtil::box(*batch, {10, 10, 30, 20}, {.color = 0xFF0000, .weight = 2, .alpha = 0.5});
    scene.stage().setSize({64, 48});
    scene.stage().addChild(batch);
    const display::Bitmap picture = scene.picture({.background = 0x000000});
    const Color half = picture.pixel(20, 9).color();
    EXPECT_NEAR(half.red(), 128, 1);
    for (Point corner : {Point{9, 9}, Point{40, 9}, Point{9, 30}, Point{40, 30}, Point{9, 20}, Point{20, 30}})
        EXPECT_EQ(picture.pixel(int(corner.x), int(corner.y)).color(), half) << corner.x << " " << corner.y << " is covered once";
    EXPECT_EQ(picture.pixel(20, 20).color(), Color(0));
    EXPECT_EQ(picture.pixel(8, 9).color(), Color(0));

    const Ref<display::Texture> blurred = GraphicsUtil::createBackgroundBlur(*scene.display);
    EXPECT_EQ(blurred->pixelWidth(), 3);
    EXPECT_NEAR(blurred->width(), 60, 1e-9) << "as large as the screen";
}
