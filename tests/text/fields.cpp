#include "base/Error.h"
#include "display/Image.h"
#include "display/TextureMemory.h"
#include "display/text/BitmapFont.h"
#include "display/text/TextField.h"
#include "reflect/PropertyRef.h"
#include "support/Fonts.h"
#include "support/Pictures.h"
#include "support/TestScreen.h"
#include <epoxy/gl.h>

using namespace display;

namespace {

class TextFields : public testing::Test {
protected:
    void SetUp() override { addTestFonts(Fonts::current()); }

    Ref<TextField> put(std::string_view text, double x, double y, const TextSettings& format)
    {
        auto field = make<TextField>();
        field->setFormat(format);
        field->setText(text);
        field->setX(x);
        field->setY(y);
        screen.stage().addChild(field);
        return field;
    }

    void show(int frames)
    {
        for (int frame = 0; frame < frames; ++frame) {
            screen.frames(1);
            screen.display->draw();
        }
    }

    TestScreen screen{{960, 640}};
};

constexpr const char* condensed = "MyriadProCondensed";

void expectSame(const Bitmap& picture, const Bitmap& expected, const char* when)
{
    int most = 0;
    for (int y = 0; y < expected.height(); ++y)
        for (int x = 0; x < expected.width(); ++x) {
            Pixel one = picture.pixel(x, y), other = expected.pixel(x, y);
            most = std::max(
                {most, std::abs(one.red - other.red), std::abs(one.green - other.green), std::abs(one.alpha - other.alpha)});
        }
    EXPECT_LE(most, 2) << when;
}

}

// The area of a window has whole pixels, so it can be a part of a pixel narrower than the stage.
TEST_F(TextFields, AreSharpInAWindowOfAnySize)
{
    screen.stage().setSize({960.9, 640});
    screen.display->setViewport({0, 0, 960, 640});
    for (int i = 0; i < 20; ++i)
        put("Sharp letters", 45.3 * i, 31.7 * i, {.font = condensed, .size = 14, .color = 0xFFFFFF});
    show(3);
    Bitmap window(960, 640);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    for (int y = 0; y < window.height(); ++y)
        glReadPixels(0, window.height() - 1 - y, window.width(), 1, GL_RGBA, GL_UNSIGNED_BYTE, window.row(y).data());
    expectSame(window, screen.picture({.background = 0x000000}), "the window");
}

TEST_F(TextFields, OneSceneWithEverything)
{
    screen.stage().setColor(0x203040);
    screen.stage().addChild(make<Quad>(960, 640, 0x203040));
    double y = 8;
    for (double size : {9., 12., 16., 24., 34.}) {
        put("The quick brown fox jumps 1,234,567 times", 10, y, {.font = condensed, .size = size, .color = 0xFFFFFF});
        y += size * 1.3;
    }
    // The same line with several scales, at fractions of pixels, rotated, stretched and mirrored.
    y = 10;
    for (double scale : {0.5, 1., 1.5, 2.25}) {
        auto field = put("Scaled by the tree", 640.4, y + 0.3, {.font = "MyriadPro", .size = 14, .color = 0xFFE080});
        field->setScaleX(scale);
        field->setScaleY(scale);
        y += 14 * scale * 1.3;
    }
    put("Turned by a little", 640, 120, {.font = condensed, .size = 18, .color = 0xFFFFFF})->setRotation(0.15);
    put("Stretched", 790, 116, {.font = condensed, .size = 18, .color = 0xFFFFFF})->setScaleX(2);
    put("Mirrored", 940, 150, {.font = condensed, .size = 18, .color = 0xFFFFFF})->setScaleX(-1);

    // Alignments in a box with wrapped lines.
    double x = 10;
    for (TextAlign align : {TextAlign::Left, TextAlign::Center, TextAlign::Right, TextAlign::Justify}) {
        screen.stage().addChild(make<Quad>(150, 88, 0x304860))->setX(x);
        screen.stage().childAt(screen.stage().numChildren() - 1)->setY(160);
        auto field = put("Lines that wrap in a box stand where their alignment puts them, up to the last.", x, 160,
            {.font = "MyriadPro", .size = 14, .color = 0xFFFFFF, .align = align});
        field->setWordWrap(true);
        field->setWidth(150);
        x += 160;
    }
    auto arabic = put(
        "هذا نص عربي مع English في الوسط", x, 160, {.font = condensed, .size = 18, .color = 0xFFFFFF, .align = TextAlign::Right});
    arabic->setWordWrap(true);
    arabic->setWidth(150);

    auto markup = put("", 10, 262, {.font = condensed, .size = 20, .color = 0xFFFFFF});
    markup->setMarkup("Plain, <b>bold</b>, <i>leaning</i>, <u>underlined</u>, <font color='#FFB030' size='30'>large</font> and "
                      "<font face='MinionPro'>from <b>another</b> family</font> &amp; &lt;more&gt;");
    put("Letters apart", 740, 262, {.font = condensed, .size = 20, .color = 0xFFFFFF, .letterSpacing = 4});

    // Effects and fills
    GradientFill gold{.stops = {{0xFFFFC0, 1, 0}, {0xFFB000, 1, 128}, {0x803000, 1, 255}}};
    TextSettings title{.font = condensed, .size = 44, .color = 0xFFFFFF, .bold = true};
    put("Glow", 16, 306, title)->setEffects({make<GlowFilter>(0xFF2000, 1, 10, 10, 2, 2)});
    put("Shadow", 130, 306, title)->setEffects({make<DropShadowFilter>(4, 45, 0, 0.8, 4, 4)});
    title.color = 0xE0A020;
    put("Bevel", 280, 306, title)
        ->setEffects({make<BevelFilter>(2, 45, 0xFFFFFF, 1, 0, 1, 3, 3, 1, 2), make<GlowFilter>(0x301000, 1, 4, 4, 8)});
    put("Gradient", 400, 306, title)->setPasses({{.gradient = gold}});
    put("Outlined", 580, 306, title)
        ->setPasses({{.beforeFilters = {make<GlowFilter>(0xFFFFFF, 1, 4, 4, 8)},
            .gradient = gold,
            .afterFilters = {make<DropShadowFilter>(3, 90, 0, 0.8, 6, 6, 1, 2)}}});
    put("Two passes", 750, 306, title)
        ->setPasses(
            {{.gradient = gold, .afterFilters = {make<GlowFilter>(0x000000, 1, 3, 3, 6)}}, {.color = 0xFFFFFF, .alpha = 0.3}});
    gold.type = GradientFill::Radial;
    auto large = put("WIN 250", 10, 380, {.font = condensed, .size = 90, .color = 0xFFFFFF, .bold = true});
    large->setPasses({{.gradient = gold}});
    large->setScaleX(2);
    large->setScaleY(2);
    put("Larger than any page of glyphs", 600, 420, {.font = "MinionPro", .size = 200, .color = 0x80C0FF})->setAlpha(0.5);

    expectPicture(screen.picture(), "text/everything");
}

TEST_F(TextFields, LookTheSameAfterAnyWay)
{
    auto fill = [&] {
        put("Counter 1,234", 10.3, 10.6, {.font = condensed, .size = 22, .color = 0xFFFFFF});
        put("Effect", 200.7, 10.2, {.font = condensed, .size = 40, .color = 0xFFFFFF})->setEffects({make<GlowFilter>()});
    };
    fill();
    show(3);
    Bitmap expected = screen.picture();
    EXPECT_FALSE(screen.display->draw()) << "a still text is drawn once";

    // Scaled up from nothing, as popups are.
    Stage& stage = screen.stage();
    for (double scale = 0; scale < 1; scale += 0.07) {
        stage.childAt(0)->setScaleX(scale);
        stage.childAt(0)->setScaleY(scale);
        stage.childAt(1)->setScaleX(scale);
        stage.childAt(1)->setScaleY(scale);
        show(1);
    }
    for (int child : {0, 1}) {
        stage.childAt(child)->setScaleX(1);
        stage.childAt(child)->setScaleY(1);
    }
    show(3);
    expectSame(screen.picture(), expected, "after growing");
    EXPECT_FALSE(screen.display->draw());

    screen.window->renewContext();
    show(2);
    expectSame(screen.picture(), expected, "with a new context");

    stage.removeChildren(0, -1, true);
    fill();
    expectSame(screen.picture(), expected, "made anew");
}

TEST_F(TextFields, KeepTheirGlyphsWithinBounds)
{
    std::string letters;
    for (char letter = '!'; letter < 127; ++letter)
        letters += letter;
    auto field = put(letters, 10, 10, {.font = condensed, .size = 20, .color = 0xFFFFFF});
    field->setWidth(900);
    field->setWordWrap(true);
    int64_t most = 0;
    for (int size = 20; size < 140; size += 4) {
        field->setFormat(TextSettings{.font = condensed, .size = double(size), .color = 0xFFFFFF});
        show(1);
        most = std::max(most, TextureMemory::used());
    }
    EXPECT_LE(most, 12 * 4 * 1024 * 1024);
    Bitmap grown = screen.picture();
    screen.stage().removeChildren(0, -1, true);
    auto fresh = put(letters, 10, 10, {.font = condensed, .size = 136, .color = 0xFFFFFF});
    fresh->setWidth(900);
    fresh->setWordWrap(true);
    expectSame(screen.picture(), grown, "in full pages");
    screen.window->renewContext();
    show(2);
    expectSame(screen.picture(), grown, "with several new pages");

    // Invalid sizes
    for (double size : {0., -5., 1e300, unset, std::numeric_limits<double>::infinity()}) {
        put("A", 10, 10, {.font = condensed, .size = size})->setEffects({make<GlowFilter>()});
        put(std::string(3000, 'A'), 10, 10, {.font = condensed, .size = size, .leading = size});
    }
    show(2);
}

TEST_F(TextFields, GoOnWithoutMemoryOfTheGpu)
{
    int reports = 0;
    screen.reporter = [&](std::exception_ptr, std::string_view) { ++reports; };
    int64_t limit = std::exchange(TextureMemory::limit, 0);
    auto plain = put("Plain", 10, 10, {.font = condensed, .size = 20, .color = 0xFFFFFF});
    auto glowing = put("Glowing", 100, 10, {.font = condensed, .size = 20, .color = 0xFFFFFF});
    glowing->setEffects({make<GlowFilter>()});
    show(5);
    EXPECT_EQ(reports, 2) << "one for each text";

    TextureMemory::limit = limit;
    plain->setText("Plain again");
    glowing->setText("Glowing again");
    show(2);
    Bitmap picture = screen.picture();
    auto shows = [&](const TextField& field) {
        for (int x = 0; x < field.width(); ++x)
            if (picture.pixel(int(field.x()) + x, 22).red > 200)
                return true;
        return false;
    };
    EXPECT_TRUE(shows(*plain));
    EXPECT_TRUE(shows(*glowing));
    EXPECT_EQ(reports, 2);
}

TEST_F(TextFields, FollowTheirSettings)
{
    auto format = make<TextFormat>(TextSettings{.font = condensed, .size = 20});
    auto field = make<TextField>();
    field->setFormat(*format);
    field->setText("Some words in a row");
    double width = field->width();
    EXPECT_EQ(width, field->textWidth());
    EXPECT_EQ(field->height(), field->lineHeight());
    EXPECT_NEAR(field->widthAt(10), width / 2, 1e-9);

    format->size = 40;
    EXPECT_EQ(field->width(), width) << "values are taken when they are set";
    field->setFormat(*format);
    EXPECT_NEAR(field->width(), 2 * width, 1e-9);

    field->setWidth(100);
    EXPECT_EQ(field->textHeight(), field->lineHeight());
    field->setWordWrap(true);
    EXPECT_GT(field->textHeight(), 2 * field->lineHeight());
    EXPECT_EQ(field->width(), 100);
    EXPECT_EQ(field->bounds(field.get()), (Rect{0, 0, 100, field->textHeight()}));
    field->setWidth(unset);
    field->setHeight(500);
    EXPECT_EQ(field->bounds(field.get()), (Rect{0, 0, 2 * width, 500}));

    field->setMarkup("<b>Bold</b>");
    EXPECT_EQ(field->text(), "Bold");
    field->setText("<b>Bold</b>");
    EXPECT_EQ(field->text(), "<b>Bold</b>");

    const Class& type = Class::of<TextField>();
    PropertyRef(type, "format").set(*field, Value::map({{"size", 10}, {"font", condensed}}));
    PropertyRef(type, "text").set(*field, "Some words in a row");
    EXPECT_NEAR(field->width(), width / 2, 1e-9);
}

TEST_F(TextFields, BitmapFontsMeasureInPoints)
{
    std::string description = R"(<?xml version="1.0"?><font><info face="Gold" size="-32"/>
        <common lineHeight="40" base="30" scaleW="64" scaleH="64" pages="1"/><pages><page id="0" file="gold.png"/></pages>
        <chars count="3">
        <char id="49" x="0" y="0" width="20" height="30" xoffset="1" yoffset="4" xadvance="22" page="0"/>
        <char id="50" x="20" y="0" width="20" height="30" xoffset="2" yoffset="4" xadvance="24" page="0"/>
        <char id="32" x="0" y="0" width="0" height="0" xoffset="0" yoffset="0" xadvance="10" page="0"/></chars>
        <kernings count="1"><kerning first="49" second="50" amount="-2"/></kernings></font>)";
    // The same font with half the pixels, and one whose pixels are points.
    for (auto [side, scale, factor] : {std::tuple{64, 2., 0.5}, {32, 1., 0.5}, {64, 1., 1.}}) {
        auto font = make<BitmapFont>(Texture::empty(side, side, {.scale = scale}), description);
        EXPECT_EQ(font->size(), 32);
        EXPECT_EQ(font->lineHeight(), 40 * factor);
        EXPECT_EQ(font->baseline(), 30 * factor);
        const BitmapGlyph& two = *font->glyph('2');
        EXPECT_EQ(two.xAdvance, 24 * factor);
        EXPECT_EQ(two.kerning('1'), -2 * factor);
        EXPECT_EQ(two.kerning('2'), 0);
        EXPECT_EQ(two.makeImage()->width(), 20 * factor);
        EXPECT_FALSE(font->glyph(' ')->texture);
        EXPECT_FALSE(font->glyph('x'));
    }

    auto broken = [&](std::string_view from, std::string_view to) {
        std::string text = description;
        text.replace(text.find(from), from.size(), to);
        return text;
    };
    for (const std::string& text : {std::string("no font"), broken("pages=\"1\"", "pages=\"2\""), broken("x=\"20\"", "x=\"50\""),
             broken("lineHeight=\"40\"", ""), broken("width=\"20\"", "width=\"many\""), broken("scaleW=\"64\"", "scaleW=\"0\"")})
        EXPECT_THROW(make<BitmapFont>(Texture::empty(64, 64), text), DataError) << text;
}
