#include "display/Filters.h"
#include "display/Image.h"
#include "display/TextureAtlas.h"
#include "display/TextureMemory.h"
#include "support/TestScreen.h"
#include <gtest/gtest.h>

using namespace display;

namespace {

Bitmap filled(int width, int height, Color color)
{
    Bitmap bitmap(width, height);
    bitmap.fill(color);
    return bitmap;
}

// The left half is red, the right half green.
Bitmap halves(int width, int height)
{
    Bitmap bitmap = filled(width, height, 0xFF0000);
    bitmap.fill(Rect{width / 2., 0, width / 2., double(height)}, 0x00FF00);
    return bitmap;
}

Value region(std::string_view name, double x, double y, double width, double height)
{
    return Value::map({{"name", name}, {"x", x}, {"y", y}, {"width", width}, {"height", height}});
}

Value atlasOf(std::initializer_list<Value> regions)
{
    return Value::map({{"imagePath", "Common.png"}, {"SubTexture", Value::list(regions)}});
}

}

TEST(Atlases, GivePartsGridsAndColoursInPoints)
{
    for (double scale : {1., 2., 0.75}) {
        SCOPED_TRACE(scale);
        auto texture = Texture::empty(200, 100, {.scale = scale});
        Value panel = region("Common/Panel", 100, 20, 60, 40);
        panel.set("scale9", "20,12,20,16");
        Value guide = region("Common/PanelColor", 0, 0, 1, 1);
        guide.set("color", "0xcf8600");
        auto atlas = make<TextureAtlas>(
            texture, atlasOf({guide, panel, region("Common/Pan", 0, 50, 100, 50), region("Map/A", 0, 0, 2, 2)}));

        Ref<Texture> part = atlas->texture("Common/Panel");
        ASSERT_TRUE(part);
        EXPECT_EQ(part, atlas->texture("Common/Panel"));
        EXPECT_EQ(part->pixelWidth(), 60);
        EXPECT_DOUBLE_EQ(part->width(), 60 / scale);
        EXPECT_DOUBLE_EQ(part->height(), 40 / scale);
        Rect grid = atlas->scale9("Common/Panel").value();
        EXPECT_DOUBLE_EQ(grid.x, 20 / scale);
        EXPECT_DOUBLE_EQ(grid.y, 12 / scale);
        EXPECT_DOUBLE_EQ(grid.width, 20 / scale);
        EXPECT_DOUBLE_EQ(grid.height, 16 / scale);
        EXPECT_FALSE(atlas->scale9("Common/Pan"));
        EXPECT_EQ(atlas->color("Common/PanelColor"), "0xcf8600");
        EXPECT_FALSE(atlas->color("Common/Panel"));
        EXPECT_FALSE(atlas->texture("common/panel"));
        EXPECT_FALSE(atlas->texture("Common/Pane"));

        auto common = atlas->textures("Common/");
        ASSERT_EQ(common.size(), 3u);
        EXPECT_EQ(common[0]->pixelWidth(), 100);
        EXPECT_EQ(common[1], part);
        EXPECT_NEAR(atlas->usage(), (2400 + 1 + 5000 + 4) / 20000., 1e-9);

        // Uploading a smaller bitmap doesn't change the size in points, and neither that of parts and grids.
        texture->upload(Bitmap(130, 65), scale * 0.65);
        EXPECT_NEAR(part->width(), 60 / scale, 1e-9);
        EXPECT_NEAR(atlas->scale9("Common/Panel")->x, 20 / scale, 1e-9);
    }
}

TEST(Atlases, OneBrokenRegionFailsTheWhole)
{
    auto texture = Texture::empty(100, 100);
    auto with = [](std::string_view key, Value value) {
        Value entry = region("a", 0, 0, 10, 10);
        entry.set(key, std::move(value));
        return entry;
    };
    for (const Value& broken : {with("x", 91), with("y", -1), with("width", 0), with("height", "many"), with("scale9", "1,2,3"),
             with("scale9", "1,2,3,x"), with("scale9", "6,6,6,6"), with("scale9", "-1,0,2,2")})
        EXPECT_THROW(make<TextureAtlas>(texture, atlasOf({region("b", 0, 0, 1, 1), broken})), DataError) << broken.toText();
    EXPECT_THROW(make<TextureAtlas>(texture, Value("text")), DataError);
    EXPECT_THROW(make<TextureAtlas>(nullptr, atlasOf({})), DataError);
}

TEST(Textures, AreForLife)
{
    TestScreen screen({100, 100});
    auto texture = Texture::fromBitmap(halves(40, 20), {.scale = 2});
    auto right = make<Image>(texture->part({20, 0, 20, 20}));
    screen.stage().addChild(right);
    EXPECT_EQ(right->width(), 10);
    auto middle = [&] { return screen.picture().pixel(5, 5); };
    EXPECT_EQ(middle(), Pixel::of(0x00FF00));
    screen.frames(2);
    EXPECT_FALSE(screen.display->draw());

    // New pixels cause a redraw; images keep their size for any number of pixels.
    texture->upload(halves(26, 13), 1.3);
    EXPECT_TRUE(screen.display->draw());
    EXPECT_EQ(middle(), Pixel::of(0x00FF00));
    EXPECT_EQ(right->width(), 10);
    texture->replace(13, 0, filled(50, 50, 0x0000FF));
    EXPECT_EQ(middle(), Pixel::of(0x0000FF)) << "what lies beyond the edge is left out";

    texture->release();
    EXPECT_EQ(middle(), Pixel());
    EXPECT_EQ(texture->pixelWidth(), 26);
    texture->upload(halves(40, 20), 2);
    EXPECT_EQ(middle(), Pixel::of(0x00FF00));
    texture->dispose();
    texture->upload(halves(40, 20), 2);
    EXPECT_EQ(middle(), Pixel());
}

TEST(Textures, ComeBackAfterTheContextWasLost)
{
    TestScreen screen({100, 100});
    Scope scope;
    std::string told;
    auto place = [&](Ref<Texture> texture, double x) {
        auto image = make<Image>(texture);
        image->setX(x);
        screen.stage().addChild(image);
        return texture;
    };
    auto kept = place(Texture::fromBitmap(filled(10, 10, 0xFF0000), {.keepBitmap = true}), 0);
    auto second = place(Texture::fromBitmap(filled(10, 10, 0x00FF00)), 20);
    auto lost = place(Texture::fromBitmap(filled(10, 10, 0x0000FF)), 40);
    auto released = place(Texture::fromBitmap(filled(10, 10, 0xFFFFFF)), 60);
    released->release();
    auto glowing = make<Quad>(10, 10, 0xFFFF00);
    glowing->setX(80);
    glowing->setFilter(make<GlowFilter>());
    screen.stage().addChild(glowing);
    kept->onRestore = scope.bind([&] { told += "kept "; });
    second->onRestore = scope.bind([&] {
        told += "second ";
        second->upload(filled(10, 10, 0x00FF00), 1);
    });
    lost->onRestore = scope.bind([&] { told += "lost "; });
    released->onRestore = scope.bind([&] { told += "released "; });
    Bitmap before = screen.picture();
    int64_t used = TextureMemory::used();

    screen.window->renewContext();
    screen.frames(1);
    EXPECT_EQ(told, "second lost ") << "those that need it, in order of creation";
    Bitmap after = screen.picture();
    EXPECT_EQ(after.pixel(5, 5), before.pixel(5, 5));
    EXPECT_EQ(after.pixel(25, 5), before.pixel(25, 5));
    EXPECT_EQ(after.pixel(45, 5), Pixel()) << "transparent, not garbage";
    EXPECT_EQ(after.pixel(85, 5), before.pixel(85, 5)) << "effects come back by themselves";
    EXPECT_EQ(after.pixel(85, 5).alpha, 255);
    EXPECT_EQ(TextureMemory::used(), used);
    EXPECT_FALSE(released->name());
}

TEST(Textures, TellWhenTheGpuHasNoRoom)
{
    TestScreen screen({100, 100});
    int64_t limit = std::exchange(TextureMemory::limit, TextureMemory::used() + 1000);
    try {
        Texture::empty(16, 16);
        ADD_FAILURE();
    } catch (const GpuError& error) {
        EXPECT_EQ(error.code(), 3691);
        EXPECT_EQ(error.details()["code"], Value(3691));
    }
    auto small = Texture::empty(15, 15);
    small = nullptr;
    screen.endFrame();
    EXPECT_NO_THROW(Texture::empty(15, 15)) << "what is gone counts no more";
    TextureMemory::limit = limit;
    EXPECT_THROW(Texture::empty(8193, 1), GpuError);
    EXPECT_EQ(screen.display->largestTexture(), 8192);
}
