#include "core/LayoutUtil.h"
#include "device/Files.h"
#include "resources/AssetUrlBuilder.h"
#include "resources/IResourceCache.h"
#include "resources/Scene.h"
#include "resources/resourceTypes/DataResource.h"

using namespace resources;
using namespace resources::resourceTypes;
using Lines = Scene::Lines;

TEST(AssetAddresses, AreTheDevicesOwnBeforeAllOthers)
{
    Scene scene;
    AssetManifest& manifest = scene.resources.manifest;
    EXPECT_EQ(manifest.getLayoutSpecificUrl("images2/Common.png"), "tablet43/images2/Common.webp") << "everything may be there";
    manifest.setAssetManifest(
        "d41d8\ttablet43/images2/Common.webp\naa11\timages2/Common.jxr\nbb22\ttablet43/a.json\nplain.txt\n");
    const std::pair<const char*, const char*> cases[] = {
        {"images2/Common.png", "https://two.maker.example/d41d8.webp?orig=tablet43/images2/Common.webp"},
        {"images2/Common.jxr", "https://two.maker.example/d41d8.webp?orig=tablet43/images2/Common.webp"},
        {"a.json", "https://one.maker.example/bb22.json?orig=tablet43/a.json"},
        {"images2/Missing.png", "https://two.maker.example/images2/Missing.png?hash=1"},
        {"plain.txt", "https://two.maker.example/plain.txt?hash=1"},
        {"https://two.maker.example/d41d8.webp?orig=x", "https://two.maker.example/d41d8.webp?orig=x"},
        {"https://two.maker.example/x?hash=1", "https://two.maker.example/x?hash=1"},
    };
    for (const auto& [path, address] : cases)
        EXPECT_EQ(scene.resources.decorateUrl(path), address);
    util::LayoutUtil::layout = "";
    EXPECT_EQ(manifest.getLayoutSpecificUrl("images2/Common.png"), "images2/Common.jxr");

    IUrlBuilder& builder = scene.resources.assetUrlBuilder();
    EXPECT_EQ(builder.buildUrl("abc"), "https://one.maker.example/abc");
    EXPECT_EQ(builder.buildUrl("abc", {}, 1), "https://two.maker.example/abc");
    EXPECT_EQ(builder.buildUrl("b", Value::map({{"orig", ""}, {"x", nullptr}})), "https://one.maker.example/b");
}

TEST(AssetAddresses, WithoutAHostNothingArrives)
{
    Scene scene;
    scene.injector.value("", "assetUrls");
    auto builder = scene.injector.make<AssetUrlBuilder>();
    EXPECT_EQ(builder->buildUrl("abc"), "abc");
    EXPECT_NE(scene.logged().back().find("There is no content host for abc"), std::string::npos);
    auto nowhere
        = scene.resources.loadResource<DataResource>("abc", {.decorate = false}, nullptr, scene.tellFailure<DataResource>());
    scene.frames(10);
    EXPECT_EQ(scene.takeTold(), Lines({"abc failed"}));
}

TEST(AssetAddresses, PicturesAreFoundInTheirAtlases)
{
    AssetManifest manifest;
    EXPECT_EQ(manifest.getAtlasByTextureId("Common/Arrow"), "");
    EXPECT_THROW(manifest.getAtlasName("Common/Arrow"), std::logic_error);
    manifest.initializeTextureManifest(Value::map({{"Common", "Shared"}, {"Slots/Reels", "Reels"}}));
    EXPECT_EQ(manifest.getAtlasByTextureId("Common/Arrow"), "Shared");
    const std::pair<const char*, const char*> cases[] = {{"Common/Arrow", "Shared"}, {"Slots/Reels/Seven", "Reels"},
        {"Slots/Other/Seven", "Slots/Other"}, {"Other/Seven", ""}, {"Arrow", ""}, {"", ""}};
    for (const auto& [id, atlas] : cases)
        EXPECT_EQ(manifest.getAtlasName(id), atlas) << id;
}

// Files come from the game's own assets, then from the cache if the hash is the same, then from the content hosts.
TEST(DeviceCache, KeepsOneVersionOfEachFile)
{
    Scene scene;
    scene.writeApp("shipped.txt", text("shipped.json\n../stolen.json\n"));
    scene.writeApp("assets/shipped.json", text("[0]"));
    const char* path = "tablet43/a.json";
    auto& manifest = scene.resources.manifest;
    auto load = [&](const char* url, bool decorate = true) {
        auto resource = scene.resources.loadResource<JSONResource>(url, {.decorate = decorate});
        scene.frames(4);
        return resource->data()[0];
    };
    manifest.setAssetManifest(Value::map({{path, "h1"}, {"shipped.json", "newer"}}));
    scene.files[path] = text("[1]");
    EXPECT_EQ(load("a.json"), Value(1));
    EXPECT_EQ(load("a.json"), Value(1));
    EXPECT_EQ(load("shipped.json"), Value(0)) << "whatever hash is known";
    EXPECT_EQ(scene.asked(), Lines({path})) << "the second time it lies on the device";

    manifest.setAssetManifest(Value::map({{path, "h2"}}));
    scene.files[path] = text("[2]");
    EXPECT_EQ(load("a.json"), Value(2));
    EXPECT_EQ(scene.asked(), Lines({path}));
    auto& files = scene.injector.get<device::Files>();
    EXPECT_EQ(files.list(device::Place::Cache, "cachedAssets"), Lines({"cachedAssets/tablet43/a.json/h2.json"}));

    // A damaged file is loaded again.
    files.write(device::Place::Cache, "cachedAssets/tablet43/a.json/h2.json", text("[2"));
    EXPECT_EQ(load("a.json"), Value(2));
    EXPECT_EQ(scene.asked(), Lines({path}));
    EXPECT_EQ(load("https://two.maker.example/h2.json?orig=tablet43/a.json", false), Value(2));
    EXPECT_EQ(scene.asked(), Lines()) << "an address that names its file";
    EXPECT_EQ(scene.tally.samples.back(), "resource_cache_hit https://two.maker.example/h2.json?orig=tablet43/a.json");

    scene.injector.get<IResourceCache>().clearCache();
    EXPECT_EQ(files.list(device::Place::Cache, "cachedAssets"), Lines());
    EXPECT_EQ(load("a.json"), Value(2));
}

TEST(DeviceCache, WritesOnlyWhereItMay)
{
    Scene scene;
    auto& files = scene.injector.get<device::Files>();
    files.write(device::Place::Cache, "other/keep.txt", text("mine"));
    auto& cache = scene.injector.get<IResourceCache>();
    for (const char* address : {
             "https://one.maker.example/aa.json?orig=../other",
             "https://one.maker.example/aa.json?orig=/other",
             "https://one.maker.example/aa.json?orig=",
             "https://one.maker.example/..?orig=other",
             "https://one.maker.example/AA.json?orig=other",
             "https://maker.example.thief.example/aa.json?orig=other",
             "https://thief.example/aa.json?maker.example&orig=other",
             "https://notmaker.example/aa.json?orig=other",
             "http://one.maker.example/aa.json?orig=other",
             "https://one.maker.example/aa.json",
         })
        cache.cacheResource(address, text("x"));
    EXPECT_EQ(files.list(device::Place::Cache, "other"), Lines({"other/keep.txt"}));
    EXPECT_EQ(files.list(device::Place::Cache, "cachedAssets"), Lines());
    cache.cacheResource("https://maker.example/aa.json?orig=other", text("x"));
    EXPECT_EQ(files.list(device::Place::Cache, "cachedAssets"), Lines({"cachedAssets/other/aa.json"}));
    EXPECT_TRUE(cache.hasResource("other", "aa"));
    EXPECT_FALSE(cache.hasResource("other", "bb"));
}
