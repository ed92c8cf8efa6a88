#include "display/Quad.h"
#include "kit/SlicedImage.h"
#include "kit/TiledImage.h"
#include "reflect/PropertyRef.h"
#include "support/Pictures.h"
#include "support/TestScreen.h"

using namespace kit;
using display::Bitmap;
using display::Pixel;
using display::Texture;

namespace {

// A frame with a wide left border: 30 x 20 points, the part that stretches is (10, 6, 12, 8).
Bitmap frame(int scale)
{
    Bitmap bitmap(30 * scale, 20 * scale);
    for (int y = 0; y < bitmap.height(); ++y)
        for (int x = 0; x < bitmap.width(); ++x) {
            bool isLeft = x < 10 * scale, isRight = x >= 22 * scale, isTop = y < 6 * scale, isBottom = y >= 14 * scale;
            bool isCorner = (isLeft || isRight) && (isTop || isBottom);
            bitmap.row(y)[x] = Pixel::of(isCorner ? 0xE0B040
                    : isLeft || isRight           ? 0xA04030
                    : isTop || isBottom           ? 0x3060A0
                                                  : 0xE8E8E0);
        }
    return bitmap;
}

Bitmap tile()
{
    Bitmap bitmap(16, 12);
    for (int y = 0; y < 12; ++y)
        for (int x = 0; x < 16; ++x)
            bitmap.row(y)[x] = Pixel::of(x == 0 || y == 0 ? 0x204020 : x < 8 ? 0x60A060 : 0x90D090);
    return bitmap;
}

}

TEST(Images, FillAnySizeInTheirOwnWay)
{
    TestScreen screen({480, 300});
    auto put = [&](auto image, double x, double y, double width, double height) {
        image->setX(x);
        image->setY(y);
        image->setWidth(width);
        image->setHeight(height);
        screen.stage().addChild(image);
        return image;
    };
    auto texture = Texture::fromBitmap(frame(2), {.scale = 2});
    auto grid = make<Scale9Textures>(texture, Rect{10, 6, 12, 8});
    put(make<Scale9Image>(grid), 10, 10, 30, 20);
    put(make<Scale9Image>(grid), 50, 10, 150, 60);
    put(make<Scale9Image>(grid, 2), 210, 10, 150, 60);
    put(make<Scale9Image>(grid), 370, 10, 9, 60); // smaller than the borders
    put(make<Scale9Image>(grid), 390, 10, 60, 6);
    put(make<Scale9Image>(grid), 10, 40, 0, 20);
    put(make<Scale9Image>(grid), 10, 90, 100, 40)->setColor(0x80FF80);
    // The grid is cut to the texture's size.
    put(make<Scale9Image>(make<Scale9Textures>(texture, Rect{-5, -5, 100, 15})), 120, 90, 100, 40);
    put(make<Scale3Image>(make<Scale3Textures>(texture, 10, 12)), 230, 90, 100, 40);
    put(make<Scale3Image>(make<Scale3Textures>(texture, 6, 8, Direction::Vertical)), 340, 90, 40, 80);
    auto turned = put(make<Scale9Image>(grid), 405, 90, 70, 30);
    turned->setRotation(0.4);

    auto tiles = Texture::fromBitmap(tile());
    put(make<TiledImage>(tiles), 10, 180, 100, 50);
    put(make<TiledImage>(tiles, 2.5), 120, 180, 100, 50);
    put(make<TiledImage>(tiles), 230, 180, 7, 50);
    put(make<TiledImage>(Texture::empty(0, 0)), 240, 180, 50, 50);
    put(make<TiledImage>(tiles, 0.001), 300, 180, 100, 50); // would need millions of tiles: the number is limited

    screen.frames(1);
    expectPicture(screen.picture({.background = 0x303038}), "kit/images");
}

TEST(Images, StartAsLargeAsTheirTexture)
{
    TestKernel kernel;
    auto textures = make<Scale9Textures>(Texture::empty(60, 40, {.scale = 2}), Rect{10, 6, 12, 8});
    auto image = make<Scale9Image>(textures, 2);
    EXPECT_EQ((Size{image->width(), image->height()}), (Size{60, 40}));
    EXPECT_EQ(image->borders(), (Size{36, 24}));
    image->setScaleX(-0.5);
    EXPECT_EQ(image->width(), 30);
    image->setWidth(100);
    image->setHeight(unset);
    EXPECT_EQ(image->width(), 50);
    EXPECT_EQ(image->height(), 40);
    EXPECT_EQ(textures->region(1, 0)->pixelWidth(), 24);
    EXPECT_EQ(textures->region(1, 0)->pixelHeight(), 12);

    // Textures of another class are refused. Data can create an image first and set its texture later.
    auto narrow = make<Scale3Textures>(Texture::empty(60, 40), 10, 20);
    EXPECT_FALSE(PropertyRef(classOf<Scale9Image>(), "textures").set(*image, narrow));
    EXPECT_FALSE(PropertyRef(classOf<TiledImage>(), "texture").set(*make<TiledImage>(), narrow));
    EXPECT_EQ(image->textures(), textures);
    auto made = classOf<Scale3Image>().make();
    EXPECT_TRUE(PropertyRef(classOf<Scale3Image>(), "textures").set(*made, narrow));
    EXPECT_EQ(made->exactClass().isA<Scale3Image>() ? static_cast<Scale3Image&>(*made).width() : 0, 60);
}
