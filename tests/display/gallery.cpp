#include "display/Canvas.h"
#include "display/Filters.h"
#include "display/Image.h"
#include "display/QuadBatch.h"
#include "display/Sprite3D.h"
#include "support/Pictures.h"
#include "support/TestScreen.h"
#include <gtest/gtest.h>
#include <numbers>

using namespace display;

namespace {

// A coin with a soft edge on a transparent background.
Bitmap coin(int size)
{
    Bitmap bitmap(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            double dx = (x + 0.5) / size - 0.5, dy = (y + 0.5) / size - 0.5, far = std::hypot(dx, dy) * 2;
            double alpha = std::clamp((1 - far) * size / 2, 0., 1.);
            bool isRim = far > 0.8, isMark = std::abs(dx) < 0.08 && std::abs(dy) < 0.25;
            Color color = isRim ? 0xC07800 : isMark ? 0x8A4B00 : dx + dy < 0 ? 0xFFE070 : 0xF0B020;
            bitmap.row(y)[x] = Pixel::of(color, alpha);
        }
    return bitmap;
}

Bitmap checks(int size, int cells)
{
    Bitmap bitmap(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x)
            bitmap.row(y)[x] = Pixel::of((x * cells / size + y * cells / size) % 2 ? 0x3060C0 : 0xE8F0FF);
    return bitmap;
}

template <class T> Ref<T> put(Container& parent, Ref<T> object, double x, double y)
{
    object->setX(x);
    object->setY(y);
    parent.addChild(object);
    return object;
}

}

TEST(Drawing, OneSceneWithEverything)
{
    TestScreen screen({960, 640});
    Stage& stage = screen.stage();
    put(stage, make<Quad>(960, 640, 0x204030), 0, 0);
    auto texture = Texture::fromBitmap(coin(64));
    auto board = Texture::fromBitmap(checks(32, 4), {.mipmaps = true});

    // Quads: plain, transparent, slanted, with four colours.
    put(stage, make<Quad>(60, 60, 0xD03030), 10, 10);
    put(stage, make<Quad>(60, 60, 0x30D030), 40, 30)->setAlpha(0.5);
    auto slanted = put(stage, make<Quad>(60, 60, 0xFFFFFF), 120, 10);
    slanted->setCorner(1, 80, 20);
    slanted->setCorner(3, 50, 80);
    auto gradient = put(stage, make<Quad>(80, 80), 220, 10);
    for (int i = 0; i < 4; ++i)
        gradient->setCornerColor(i, std::array{0xFF0000, 0x00FF00, 0x0000FF, 0xFFFF00}[i]);
    gradient->setCornerAlpha(3, 0);

    // Smoothing, enlarged and reduced.
    int column = 0;
    for (Smoothing smoothing : {Smoothing::None, Smoothing::Bilinear, Smoothing::Trilinear}) {
        auto large = put(stage, make<Image>(board), 320 + column * 90, 10);
        large->setSmoothing(smoothing);
        large->setWidth(80);
        large->setHeight(50);
        auto small = put(stage, make<Image>(board), 320 + column * 90, 64);
        small->setSmoothing(smoothing);
        small->setScaleX(0.7);
        small->setScaleY(0.7);
        small->setRotation(0.2);
        ++column;
    }

    // Blend modes on a bright and a dark background.
    column = 0;
    for (BlendMode mode :
        {BlendMode::Normal, BlendMode::Add, BlendMode::Multiply, BlendMode::Screen, BlendMode::Erase, BlendMode::None}) {
        double x = 10 + column++ * 100;
        put(stage, make<Quad>(45, 80, 0x806040), x, 110);
        put(stage, make<Quad>(45, 80, 0xB0C0E0), x + 45, 110);
        put(stage, make<Image>(texture), x + 13, 118)->setBlendMode(mode);
    }

    // Masks: round, nested, on an image; one shape for two objects.
    auto round = make<Canvas>();
    round->circle(40, 40, 40);
    auto portrait = put(stage, make<Container>(), 10, 210);
    put(*portrait, make<Quad>(80, 80, 0xF0F0F0), 0, 0);
    auto inner = put(*portrait, make<Container>(), 0, 0);
    put(*inner, make<Quad>(80, 80, 0xD04080), 0, 0);
    auto triangle = make<Canvas>();
    triangle->polygon({{40, 5}, {75, 75}, {5, 75}});
    inner->setMask(triangle);
    portrait->setMask(round);
    put(*portrait, make<Quad>(80, 12, 0x203080), 0, 34);
    put(stage, make<Quad>(80, 80, 0x40A0D0), 100, 210)->setMask(round);
    auto byImage = put(stage, make<Quad>(64, 64, 0xFFFFFF), 190, 218);
    byImage->setMask(make<Image>(texture));
    auto timer = make<Canvas>();
    std::vector<Point> pie{{40, 40}};
    for (int i = 0; i <= 40; ++i)
        pie.push_back(
            {40 + 60 * std::sin(i / 40. * 0.7 * 2 * std::numbers::pi), 40 - 60 * std::cos(i / 40. * 0.7 * 2 * std::numbers::pi)});
    timer->polygon(pie);
    auto timed = put(stage, make<Quad>(80, 80, 0x50E060), 270, 210);
    put(stage, timer, 270, 210);
    timed->setMask(timer);

    // Clip rectangles: straight, rotated, nested.
    for (double angle : {0., 0.4}) {
        auto clipped = put(stage, make<Container>(), 400 + angle * 350, 250);
        clipped->setClipRect(Rect{-35, -35, 70, 70});
        clipped->setRotation(angle);
        auto ground = put(*clipped, make<Image>(board), -60, -60);
        ground->setScaleX(4);
        ground->setScaleY(4);
        auto deeper = put(*clipped, make<Container>(), 0, 0);
        deeper->setClipRect(Rect{-20, -20, 60, 60});
        put(*deeper, make<Image>(texture), -32, -32);
    }

    // Canvas: alpha, a concave polygon, a large circle.
    auto canvas = put(stage, make<Canvas>(), 620, 110);
    canvas->beginFill(0xFFC040);
    canvas->circle(60, 60, 60);
    canvas->beginFill(0x2040A0, 0.6);
    canvas->polygon({{0, 0}, {120, 0}, {120, 120}, {90, 120}, {90, 30}, {30, 30}, {30, 120}, {0, 120}});
    canvas->beginFill(0xFFFFFF);
    canvas->rectangle({50, 50, 20, 20});

    // Filters
    auto filters = std::vector<Ref<Filter>>{nullptr, make<ColorMatrixFilter>(ColorMatrix::saturation(-1)),
        make<ColorMatrixFilter>(ColorMatrix::hue(0.6)), make<ColorMatrixFilter>(ColorMatrix::factors(0.4, 0.8, 1, 1)),
        make<BlurFilter>(8, 8, 2), make<GlowFilter>(0xFFFF80, 1, 16, 16, 2, 2), make<GlowFilter>(0xFF0000, 1, 12, 12, 1, 2, true),
        make<DropShadowFilter>(8, 45, 0, 0.7, 6, 6), make<DropShadowFilter>(8, 45, 0, 0.7, 0, 0), make<BevelFilter>(3, 45)};
    column = 0;
    for (const Ref<Filter>& filter : filters)
        put(stage, make<Image>(texture), 16 + column++ * 94, 320)->setFilter(filter);
    auto group = put(stage, make<Container>(), 16, 410);
    for (int i = 0; i < 3; ++i)
        put(*group, make<Image>(texture), i * 40, 0);
    group->setFilter(make<DropShadowFilter>(6, 90, 0x000080, 1, 10, 10, 1, 3));
    group->setAlpha(0.8);

    // 3D: a card rotated around each axis, with flat children.
    for (int i = 0; i < 4; ++i) {
        auto card = put(stage, make<Sprite3D>(), 260 + i * 130, 450);
        put(*card, make<Image>(board), -50, -40)->setWidth(100);
        card->childAt(0)->setHeight(80);
        put(*card, make<Image>(texture), -32, -32);
        card->setRotationX(i == 0 || i == 3 ? 1 : 0);
        card->setRotationY(i == 1 || i == 3 ? 1 : 0);
        card->setRotationZ(i >= 2 ? 0.5 : 0);
    }

    // A batch with several textures, and a flattened container that changes afterwards.
    auto batch = put(stage, make<QuadBatch>(), 16, 520);
    auto stamp = make<Image>(texture);
    stamp->setScaleX(0.5);
    stamp->setScaleY(0.5);
    for (int i = 0; i < 8; ++i) {
        stamp->setX(i * 36);
        stamp->setTexture(i % 3 ? texture : board);
        batch->add(*stamp, 1 - i * 0.1);
    }
    auto flattened = put(stage, make<Container>(), 330, 510);
    put(*flattened, make<Image>(texture), 0, 0);
    put(*flattened, make<Quad>(30, 30, 0xFF00FF), 40, 40);
    flattened->flatten();
    flattened->childAt(0)->setX(500);
    flattened->setScaleX(1.4);

    expectPicture(screen.picture(), "display/everything");
}
