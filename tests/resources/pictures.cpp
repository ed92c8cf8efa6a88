#include "base/Error.h"
#include "core/DeviceProfile.h"
#include "core/GraphicsUtil.h"
#include "core/VramUtils.h"
#include "data/Amf.h"
#include "display/Image.h"
#include "display/ImageFiles.h"
#include "display/TextureMemory.h"
#include "resources/ResourceBundle.h"
#include "resources/Scene.h"
#include "resources/resourceTypes/BitmapDataResource.h"
#include "resources/resourceTypes/BitmapFontResource.h"
#include "resources/resourceTypes/DataResource.h"
#include "resources/resourceTypes/SoundResource.h"
#include "resources/resourceTypes/TextureAtlasResource.h"

using namespace resources;
using namespace resources::resourceTypes;
using Lines = Scene::Lines;

namespace {

constexpr Color red = 0xFF0000, green = 0x00FF00;

// The colour at the top left of the screen when this texture is drawn there.
Color shown(Scene& scene, Ref<display::Texture> texture)
{
    auto image = make<display::Image>(std::move(texture));
    scene.stage().addChild(image);
    const Color color = scene.picture({.background = 0x000000}).pixel(2, 2).color();
    scene.stage().removeChild(*image);
    return color;
}

void putAtlas(Scene& scene, Color color)
{
    scene.files["tablet43/images2/Common.webp"] = display::writeWebp(plainPicture(16, 8, color), 100);
    scene.files["tablet43/images2/Common.json"] = atlasDescription("Common", "0.5");
}

}

TEST(Pictures, ComeBackWhenTheGpuHasLostThem)
{
    Scene scene;
    putAtlas(scene, red);
    scene.files["tablet43/images2/Letters.webp"] = display::writeWebp(plainPicture(16, 8, red), 100);
    scene.files["tablet43/images2/Letters.fnt"] = fontDescription();
    auto atlas = scene.resources.loadResource<TextureAtlasResource>({"images2/Common.webp", "images2/Common.json"});
    auto font = scene.resources.loadResource<BitmapFontResource>(
        {"images2/Letters.webp", "images2/Letters.fnt"}, {.properties = Value::map({{"useTextureScale", false}})});
    scene.frames(4);
    ASSERT_TRUE(atlas->isLoaded() && font->isLoaded());
    const Ref<display::Texture> left = atlas->textureAtlas()->texture("Common/Left");
    EXPECT_EQ(left->width(), 16) << "the atlas is half as sharp as the screen";
    EXPECT_EQ(font->bitmapFont()->glyph('A')->xAdvance, 8);
    EXPECT_EQ(shown(scene, left), red);
    scene.asked();

    putAtlas(scene, green);
    scene.window->renewContext();
    scene.frames(1);
    EXPECT_FALSE(atlas->isLoaded());
    scene.frames(4);
    EXPECT_TRUE(atlas->isLoaded() && font->isLoaded());
    EXPECT_EQ(scene.asked().size(), 4u);
    EXPECT_EQ(shown(scene, left), green) << "whoever shows it keeps it";
}

TEST(Pictures, AreSmallerOnceTheGpuWasFull)
{
    Scene scene;
    putAtlas(scene, red);
    const Bytes large = scene.files["tablet43/big.webp"] = display::writeWebp(plainPicture(200, 100, green), 100);
    scene.files["tablet43/theme.amf"]
        = amf::write(Value::map({{"index", Value::map({{"packed.webp", large}, {"another.webp", large}})}}), "DataBundle");
    auto theme = scene.resources.loadResource<DataBundleResource>("theme.amf");
    auto atlas = scene.resources.loadResource<TextureAtlasResource>({"images2/Common.webp", "images2/Common.json"});
    scene.frames(4);
    const Ref<display::Texture> left = atlas->textureAtlas()->texture("Common/Left");

    const int64_t before = display::TextureMemory::limit;
    display::TextureMemory::limit = display::TextureMemory::used() + 1000;
    auto big = scene.resources.loadResource<TextureResource>("big.webp", scene.tell<TextureResource>());
    auto packed = scene.resources.addResourceFromDataBundle(*theme, "packed.webp", classOf<TextureResource>());
    auto another = scene.resources.addResourceFromDataBundle(*theme, "another.webp", classOf<TextureResource>());
    scene.frames(2);
    display::TextureMemory::limit = before;
    EXPECT_EQ(scene.takeTold(), Lines()) << "not loaded and blank for good";
    scene.frames(6);
    EXPECT_TRUE(util::GraphicsUtil::useDownsample);
    EXPECT_TRUE(packed->isLoaded() && another->isLoaded());
    EXPECT_EQ(scene.takeTold(), Lines({"big loaded"}));
    EXPECT_EQ(big->texture()->pixelWidth(), 130);
    EXPECT_NEAR(big->texture()->width() * util::ViewportUtil::textureScale, 200, 0.01) << "its size on the screen stays";
    EXPECT_NEAR(left->width(), 16, 0.5);
    EXPECT_EQ(left->pixelWidth(), 5);
    EXPECT_EQ(shown(scene, left), red);

    putAtlas(scene, green);
    scene.files["tablet43/images2/New.webp"] = scene.files["tablet43/images2/Common.webp"];
    scene.files["tablet43/images2/New.json"] = atlasDescription("New");
    auto later = scene.resources.loadResource<TextureAtlasResource>({"images2/New.webp", "images2/New.json"});
    scene.frames(4);
    ASSERT_TRUE(later->isLoaded());
    EXPECT_EQ(later->textureAtlas()->scale9("New/Left")->x, 2) << "descriptions measure the picture in its full size";
    util::GraphicsUtil::useDownsample = false;
    for (const std::string& report : scene.takeReported())
        EXPECT_TRUE(report.ends_with(".createTextureFromBitmapData WebP error")) << report;
}

TEST(Pictures, FillTheGpuToMeasureIt)
{
    Scene scene;
    const int64_t before = display::TextureMemory::limit, used = display::TextureMemory::used();
    display::TextureMemory::limit = used + (int64_t(3) * 2048 * 2048 + 512 * 512) * 4;
    util::VramUtils::reset();
    EXPECT_EQ(util::VramUtils::maxVramMpx(), 12.8);
    EXPECT_EQ(display::TextureMemory::used(), used);
    display::TextureMemory::limit = before;
    EXPECT_EQ(util::VramUtils::maxVramMpx(), 12.8) << "measured once";
    util::VramUtils::reset();
}

// Textures in an unknown compression stay empty and are logged once.
TEST(Pictures, MayBeOfAnUnknownCompression)
{
    Scene scene;
    scene.files["tablet43/images2/Packed.webp"] = text(std::string("ATF\0\0\0\x02\x04\x03", 9) + std::string(64, 'x'));
    scene.files["tablet43/images2/Reels.webp"] = scene.files["tablet43/images2/Packed.webp"];
    scene.files["tablet43/images2/Reels.json"] = atlasDescription("Reels");
    auto one = scene.resources.loadResource<TextureResource>("images2/Packed.webp");
    auto atlas = scene.resources.loadResource<TextureAtlasResource>({"images2/Reels.webp", "images2/Reels.json"});
    scene.frames(6);
    ASSERT_TRUE(one->isLoaded() && atlas->isLoaded());
    EXPECT_FALSE(one->didFail() || atlas->didFail());
    EXPECT_EQ(one->texture()->pixelWidth(), 16);
    EXPECT_EQ(one->texture()->pixelHeight(), 8);
    EXPECT_EQ(shown(scene, atlas->textureAtlas()->texture("Reels/Left")), Color(0x000000));
    EXPECT_EQ(std::ranges::count_if(scene.logged(), [](const std::string& line) { return line.find("ATF") != line.npos; }), 1);
}

TEST(Files, ThatAreBrokenFailAfterAllAttempts)
{
    const Bytes picture = display::writeWebp(plainPicture(16, 8, red), 100);
    const Bytes cut = picture.slice(0, picture.size() / 2);
    struct Case {
        const char* what;
        const Class& type;
        Bytes content, description;
        bool isUseful = false;
        size_t withoutPixels = 0; // reports of pictures that can't be decoded
    };
    const Case cases[] = {
        {"no JSON", classOf<JSONResource>(), text("[1,\n2,\n3"), {}},
        {"JSON without a value", classOf<JSONResource>(), text("null"), {}},
        {"no XML", classOf<XMLResource>(), text("<a><b></a>"), {}},
        {"no bundle", classOf<DataBundleResource>(), text("abc"), {}},
        {"another value than a bundle", classOf<DataBundleResource>(), amf::write(Value::map({{"index", 1}})), {}},
        {"an unreadable bundle", classOf<SoundBundleResource>(), text("\x78\x9c\x01"), {}},
        {"half a picture in memory", classOf<BitmapDataResource>(), cut, {}},
        {"an atlas with half a picture", classOf<TextureAtlasResource>(), cut, atlasDescription("A"), false, 3},
        {"an atlas without a description", classOf<TextureAtlasResource>(), picture, text("{\"SubTexture\":")},
        {"an atlas larger than its picture", classOf<TextureAtlasResource>(), display::writeWebp(plainPicture(4, 4, red)),
            atlasDescription("A")},
        {"a font with an empty description", classOf<BitmapFontResource>(), picture, text("\n ")},
        {"a font with another description", classOf<BitmapFontResource>(), picture, text("<font/>")},
        {"a single picture becomes transparent", classOf<TextureResource>(), cut, {}, true, 3},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        Scene scene;
        scene.files["a.bin"] = each.content;
        scene.files["b.bin"] = each.description;
        Lines told;
        const Urls urls = each.description.isEmpty() ? Urls("https://two.maker.example/a.bin")
                                                     : Urls("https://two.maker.example/a.bin", "https://two.maker.example/b.bin");
        ResourceRef<BaseResource> resource(scene.resources.load(
            urls, each.type, {.decorate = false}, [&](BaseResource&) { told.push_back("loaded"); },
            [&](BaseResource&) { told.push_back("failed"); }));
        scene.frames(12);
        EXPECT_EQ(told, each.isUseful ? Lines({"failed", "loaded"}) : Lines({"failed"}));
        EXPECT_EQ(scene.asked().size(), each.description.isEmpty() ? 3u : 6u);
        EXPECT_EQ(resource->isLoaded(), each.isUseful);
        Lines reported = scene.takeReported();
        EXPECT_EQ(std::erase_if(reported,
                      [](const std::string& report) {
                          return report.ends_with("Resource.createTextureFromBitmapData WebP error (No BitmapData)");
                      }),
            each.withoutPixels);
        EXPECT_EQ(reported.size(), each.isUseful ? 0u : 1u);
    }
}

// Hosts that don't work often answer with an HTML page.
TEST(Files, OfAnAtlasAreNeverPages)
{
    Scene scene;
    putAtlas(scene, red);
    scene.contentType = "text/html";
    auto atlas = scene.resources.loadResource<TextureAtlasResource>(
        {"images2/Common.webp", "images2/Common.json"}, nullptr, scene.tellFailure<TextureAtlasResource>());
    scene.frames(6);
    EXPECT_EQ(scene.takeTold(), Lines({"Common failed"}));
    scene.contentType = "text/html; charset=utf-8";
    scene.resources.loadResource<TextureAtlasResource>(
        {"images2/Common.webp", "images2/Common.json"}, nullptr, scene.tellFailure<TextureAtlasResource>("again"));
    atlas.reset();
    atlas = scene.resources.loadResource<TextureAtlasResource>({"images2/Common.webp", "images2/Common.json"});
    scene.frames(6);
    EXPECT_TRUE(atlas->isLoaded());
}
