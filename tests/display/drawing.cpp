#include "display/Canvas.h"
#include "display/Corners.h"
#include "display/Filters.h"
#include "display/Image.h"
#include "display/QuadBatch.h"
#include "support/TestScreen.h"
#include <gtest/gtest.h>
#include <numbers>

using namespace display;

namespace {

// Counts its draw calls.
class Watched : public Quad {
public:
    using Quad::Quad;
    void paint(Painter& painter) override
    {
        ++painted;
        Quad::paint(painter);
    }
    int painted = 0;
};

template <class T> Ref<T> put(Container& parent, Ref<T> object, double x = 0, double y = 0)
{
    object->setX(x);
    object->setY(y);
    parent.addChild(object);
    return object;
}

size_t callsFor(DisplayObject& object)
{
    DrawList list;
    Painter(list, {0, 0, 100, 100}, {}).draw(object);
    return list.calls().size();
}

}

TEST(Drawing, NeighboursThatDrawAlikeAreOneCall)
{
    TestKernel kernel;
    auto sheet = Texture::empty(64, 64), other = Texture::empty(64, 64);
    auto stage = make<Container>();
    for (int i = 0; i < 50; ++i) {
        auto image = put(*stage, make<Image>(sheet->part({double(i), 0, 8, 8})), i, 10);
        image->setAlpha(0.5 + i * 0.01);
        image->setRotation(i);
    }
    EXPECT_EQ(callsFor(*stage), 1u);
    put(*stage, make<Quad>(10, 10), 150, 0);
    put(*stage, make<Image>(sheet), -64, 0);
    EXPECT_EQ(callsFor(*stage), 1u) << "what lies outside the picture is left out";
    stage->childAt(20)->setBlendMode(BlendMode::Add);
    EXPECT_EQ(callsFor(*stage), 3u);
    static_cast<Image*>(stage->childAt(40))->setTexture(other);
    EXPECT_EQ(callsFor(*stage), 5u);

    auto batch = make<QuadBatch>();
    auto stamp = make<Image>(sheet);
    for (int i = 0; i < 10; ++i) {
        stamp->setX(i);
        stamp->setTexture(i < 5 ? sheet : other);
        batch->add(*stamp);
    }
    EXPECT_EQ(callsFor(*batch), 2u);
    EXPECT_EQ(batch->boundsThrough({}), (Rect{0, 0, 73, 64}));
}

TEST(Drawing, PolygonsOfAnyShapeAreFilledOnce)
{
    std::vector<Point> comb{{0, 0}}, star, crossing{{0, 0}, {10, 10}, {10, 0}, {0, 10}};
    for (int i = 0; i < 20; ++i)
        comb.insert(comb.end(), {{i * 2., 10}, {i * 2. + 1, 10}, {i * 2. + 1, 1}, {i * 2. + 2, 1}});
    comb.push_back({40, 0});
    for (int i = 0; i < 10; ++i) {
        double angle = i * std::numbers::pi / 5, radius = i % 2 ? 4 : 10;
        star.push_back({std::cos(angle) * radius, std::sin(angle) * radius});
    }
    auto areaOf = [](std::span<const Point> corners) {
        double area = 0;
        for (size_t i = 0; i < corners.size(); ++i) {
            Point a = corners[i], b = corners[(i + 1) % corners.size()];
            area += (a.x * b.y - a.y * b.x) / 2;
        }
        return std::abs(area);
    };
    for (std::vector<Point> polygon : {comb, star, {{0, 0}, {5, 0}, {10, 0}, {10, 10}, {0, 10}}})
        for (int direction = 0; direction < 2; ++direction) {
            std::ranges::reverse(polygon);
            std::vector<uint16_t> triangles = triangulate(polygon);
            double area = 0;
            for (size_t i = 0; i < triangles.size(); i += 3)
                area += areaOf(std::array{polygon[triangles[i]], polygon[triangles[i + 1]], polygon[triangles[i + 2]]});
            EXPECT_NEAR(area, areaOf(polygon), 1e-6) << polygon.size() << " corners";
        }
    EXPECT_LE(triangulate(crossing).size(), 6u) << "comes to an end";
    EXPECT_TRUE(triangulate(std::vector<Point>(2)).empty());

    TestKernel kernel;
    auto canvas = make<Canvas>();
    canvas->polygon(star);
    EXPECT_TRUE(canvas->covers({9, 0}));
    EXPECT_FALSE(canvas->covers({7, 4})) << "between two points of the star";
    canvas->polygon(std::vector<Point>(10001, Point{1, 1}));
    canvas->circle(0, 0, NAN);
    canvas->clear();
    canvas->circle(100, 100, 100);
    EXPECT_NEAR(canvas->boundsThrough(Transform::turned(1)).width, 200, 1e-6);
}

TEST(Drawing, AStillEffectIsDrawnOnce)
{
    TestScreen screen({200, 200});
    auto glowing = put(screen.stage(), make<Container>(), 50, 50);
    auto shape = put(*glowing, make<Watched>(40, 40, 0x00FF00));
    auto texture = Texture::empty(4, 4);
    put(*glowing, make<Image>(texture));
    auto other = put(screen.stage(), make<Quad>(10, 10, 0x0000FF));
    auto glow = make<GlowFilter>(0xFF0000, 1, 10, 10, 4);
    glowing->setFilter(glow);
    auto drawnAfter = [&](auto change) {
        int before = shape->painted;
        change();
        EXPECT_TRUE(screen.display->draw());
        return shape->painted - before;
    };
    EXPECT_EQ(drawnAfter([] {}), 1);
    EXPECT_EQ(screen.picture().pixel(48, 70).red, 255) << "it shines beyond the edge";
    EXPECT_EQ(drawnAfter([&] { other->setX(30); }), 0);
    EXPECT_EQ(drawnAfter([&] { glowing->setX(60); }), 0);
    EXPECT_EQ(drawnAfter([&] { glowing->setAlpha(0.5); }), 0);
    EXPECT_EQ(drawnAfter([&] { glow->setColor(0xFFFFFF); }), 1) << "from now on the content is kept";
    EXPECT_EQ(drawnAfter([&] { glow->setColor(0x00FFFF); }), 0);
    EXPECT_EQ(drawnAfter([&] { glow->setStrength(1); }), 0);
    EXPECT_EQ(drawnAfter([&] { glowing->setScaleX(2), glowing->setScaleY(2); }), 1) << "as sharp as it shows";
    EXPECT_EQ(drawnAfter([&] { texture->upload(Bitmap(4, 4), 1); }), 1);
    EXPECT_EQ(drawnAfter([&] { shape->setColor(0x808080); }), 1);
}

TEST(Drawing, ADisplayCanSearchForSilentChanges)
{
    class Silent : public Quad {
    public:
        void shrink() { _vertices[1].x = 0; }
    };
    TestScreen screen({100, 100});
    auto quad = put(screen.stage(), make<Silent>());
    screen.display->draw();
    screen.display->comparesPictures = true;
    EXPECT_FALSE(screen.display->draw());
    quad->shrink();
    EXPECT_THROW(screen.display->draw(), std::logic_error);
}

TEST(Drawing, FlattenedContainersKeepTheirPicture)
{
    TestScreen screen({100, 100});
    auto group = put(screen.stage(), make<Container>());
    auto shape = put(*group, make<Watched>(10, 10, 0xFF0000));
    group->flatten();
    shape->setColor(0x00FF00);
    group->setX(20);
    int painted = shape->painted;
    EXPECT_EQ(screen.picture().pixel(25, 5), Pixel::of(0xFF0000));
    EXPECT_EQ(shape->painted, painted);
    group->setAlpha(0.5);
    EXPECT_EQ(screen.picture().pixel(25, 5), Pixel::of(0xFF0000, 0.5));
    group->flatten();
    EXPECT_EQ(screen.picture().pixel(25, 5), Pixel::of(0x00FF00, 0.5));
    shape->setMask(make<Quad>(5, 10));
    group->flatten();
    EXPECT_EQ(screen.picture().pixel(27, 5), Pixel()) << "with a mask inside it is drawn as ever";
    shape->setMask(nullptr);
    group->flatten();
    EXPECT_EQ(screen.picture().pixel(27, 5), Pixel::of(0x00FF00, 0.5));
}

TEST(Drawing, MasksLieInOneAnother)
{
    TestScreen screen({100, 100});
    // A mask that is masked itself, and a rotated clip rectangle.
    auto shape = make<Container>();
    auto cut = put(*shape, make<Quad>(40, 40));
    cut->setMask(make<Quad>(20, 40));
    auto turned = put(*shape, make<Container>(), 70, 20);
    turned->setRotation(std::numbers::pi / 4);
    turned->setClipRect(Rect{-10, -10, 20, 20});
    put(*turned, make<Quad>(100, 100), -50, -50);
    auto shown = put(screen.stage(), make<Quad>(100, 100, 0xFF0000));
    shown->setMask(shape);
    Bitmap picture = screen.picture();
    EXPECT_EQ(picture.pixel(10, 10), Pixel::of(0xFF0000));
    EXPECT_EQ(picture.pixel(30, 10), Pixel());
    EXPECT_EQ(picture.pixel(70, 20), Pixel::of(0xFF0000));
    EXPECT_EQ(picture.pixel(70, 32), Pixel::of(0xFF0000));
    EXPECT_EQ(picture.pixel(78, 28), Pixel());

    shown->setMask(make<Container>());
    EXPECT_EQ(screen.picture().pixel(10, 10), Pixel()) << "an empty mask hides everything";

    // More nested masks than the stencil buffer can count: the innermost ones are ignored.
    shown->setMask(nullptr);
    Container* inside = &screen.stage();
    for (int i = 0; i < 250; ++i) {
        inside = put(*inside, make<Container>()).get();
        inside->setMask(make<Quad>(90, 90));
        if (i > 200)
            inside->setRotation(0.0001), inside->setClipRect(Rect{-1, -1, 200, 200});
    }
    put(*inside, make<Quad>(100, 100, 0x0000FF));
    picture = screen.picture();
    EXPECT_EQ(picture.pixel(50, 50), Pixel::of(0x0000FF));
    EXPECT_EQ(picture.pixel(95, 50), Pixel::of(0xFF0000));
}

TEST(Drawing, PicturesOfObjects)
{
    TestScreen screen({100, 100});
    auto group = put(screen.stage(), make<Container>(), 20, 30);
    put(*group, make<Quad>(20, 10, 0xFF0000), -10, 0);
    put(*group, make<Quad>(20, 10, 0x00FF00), 10, 0)->setAlpha(0.5);
    group->setScaleX(2);
    Bitmap picture = screen.picture({.of = group.get()});
    EXPECT_EQ(std::pair(picture.width(), picture.height()), std::pair(80, 10));
    EXPECT_EQ(picture.pixel(0, 0), Pixel::of(0xFF0000));
    EXPECT_EQ(picture.pixel(79, 9), Pixel::of(0x00FF00, 0.5));
    picture = screen.picture({.of = group.get(), .scale = 0.33, .background = 0x0000FF});
    EXPECT_EQ(std::pair(picture.width(), picture.height()), std::pair(26, 3));
    EXPECT_EQ(picture.pixel(25, 1), (Pixel{0, 128, 127, 255}));
    EXPECT_TRUE(screen.picture({.of = make<Container>().get()}).isEmpty());
}

TEST(Filters, ColourMatricesFollowTheirFormulas)
{
    struct {
        ColorMatrix matrix;
        std::array<double, 4> from, to;
    } cases[]{
        {{}, {0.2, 0.4, 0.6, 0.8}, {0.2, 0.4, 0.6, 0.8}},
        {ColorMatrix::brightness(0.5), {0.2, 0.4, 0.6, 0.8}, {0.7, 0.9, 1, 0.8}},
        {ColorMatrix::saturation(-1), {1, 0, 0, 1}, {0.213, 0.213, 0.213, 1}},
        {ColorMatrix::saturation(0), {1, 0.5, 0, 1}, {1, 0.5, 0, 1}},
        {ColorMatrix::hue(0), {1, 0.5, 0, 1}, {1, 0.5, 0, 1}},
        {ColorMatrix::hue(1), {1, 1, 1, 1}, {1, 1, 1, 1}},
        {ColorMatrix::hue(0.5), {0.5, 0, 0, 1}, {0, 0.178, 0, 1}},
        {ColorMatrix::brightness(-0.2) * ColorMatrix::factors(0.5, 1, 1, 1), {0.6, 0.6, 0.6, 1}, {0.2, 0.4, 0.4, 1}},
    };
    for (const auto& [matrix, from, to] : cases) {
        auto result = matrix.apply(from);
        for (int i = 0; i < 4; ++i)
            EXPECT_NEAR(result[i], to[i], 1e-3) << i << " of case " << &matrix - &cases[0].matrix;
    }

    // On nested groups: the inner filter, then the alpha, then the outer filter.
    TestScreen screen({50, 50});
    auto outer = put(screen.stage(), make<Container>()), inner = put(*outer, make<Container>());
    put(*inner, make<Quad>(50, 50, 0x406080));
    inner->setFilter(make<ColorMatrixFilter>(ColorMatrix::brightness(0.25)));
    inner->setAlpha(0.5);
    outer->setFilter(make<ColorMatrixFilter>(ColorMatrix::factors(0.5, 1, 1, 0.5)));
    outer->setAlpha(0.8);
    Pixel pixel = screen.picture().pixel(25, 25);
    EXPECT_NEAR(pixel.alpha, 51, 1);
    EXPECT_NEAR(pixel.red, (0x40 + 64) / 2 * 0.2, 1.5);
    EXPECT_NEAR(pixel.green, (0x60 + 64) * 0.2, 1.5);
    EXPECT_NEAR(pixel.blue, (0x80 + 64) * 0.2, 1.5);
}
