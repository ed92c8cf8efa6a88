#include "display/text/TextField.h"
#include "kit/TextRenderer.h"
#include "ui/ControlScreen.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/Scale9TiledImage.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZProgressBar.h"
#include "ui/controls/ZAZQuad.h"
#include "ui/controls/ZAZTextInput.h"
#include "ui/controls/ZAZTiledImage.h"
#include "ui/controls/ZAZToggleSwitch.h"
#include "ui/controls/ZAZTooltipButton.h"
#include "ui/controls/support/Gradient.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"

using namespace ui::controls;
using display::Texture;

namespace {

class Controls : public testing::Test {
protected:
    ControlScreen screen;
    Scope scope;
};

}

TEST_F(Controls, LabelsAndButtonsSpeakThePlayersLanguage)
{
    const auto speaks = [](auto& control, auto shown) {
        control.setPlainText("{UI.chips}");
        EXPECT_EQ(shown(), "{UI.chips}");
        control.setTranslation(util::i18n::Translation("{UI.chips}"));
        EXPECT_EQ(shown(), " chips");
        control.setData({1500});
        EXPECT_EQ(shown(), "1,500 chips");
        control.setPlainText("none");
        control.setTranslation({});
        EXPECT_EQ(shown(), "none");
        control.setData({2});
        EXPECT_EQ(shown(), "none") << "there is no translation any more";
        control.setTranslation(util::i18n::Translation("{UI.chips}"));
        EXPECT_EQ(shown(), "2 chips");
    };
    auto label = screen.add<LocLabel>();
    speaks(*label, [&] { return label->text(); });
    label->setText("see {UI.chips}");
    EXPECT_EQ(label->text(), " chips");

    auto button = screen.add<ZAZButton>();
    speaks(*button, [&] { return button->label(); });
    button->setLabel("");
    EXPECT_EQ(button->label(), "");
    button->setData({3});
    EXPECT_EQ(button->label(), "3 chips") << "an empty label keeps the translation";

    auto toggle = screen.add<ZAZButtonToggle>();
    toggle->setLabel("Sound");
    EXPECT_EQ(toggle->label(), "Sound");
    toggle->setSelected(true);
    EXPECT_EQ(toggle->label(), "ON");
    toggle->setSelected(false);
    EXPECT_EQ(toggle->label(), "OFF");
}

TEST_F(Controls, HiddenLabelsComeToLightAMomentLater)
{
    auto label = screen.add<LocLabel>();
    label->setVisible(false);
    label->setShowPlainText("10");
    screen.frames(5);
    label->setShowPlainText("11");
    screen.frames(5);
    EXPECT_FALSE(label->visible()) << "each text waits anew";
    EXPECT_EQ(label->text(), "11");
    screen.frames(3);
    EXPECT_TRUE(label->visible());
}

TEST_F(Controls, TranslationsCanBePictures)
{
    auto shows = [&](const char* text) {
        auto holder = make<LocLabelImage>();
        auto label = make<LocLabel>();
        label->setText(text);
        holder->addChild(label);
        for (const char* name : {"logo", "other"}) {
            auto picture = make<display::Quad>(10, 10);
            picture->setName(name);
            holder->addChild(picture);
        }
        std::string left;
        for (int i = 0; i < holder->numChildren(); ++i)
            left += holder->childAt(i) == label.get() ? "label " : holder->childAt(i)->name() + " ";
        return left;
    };
    EXPECT_EQ(shows("{UI.logo}"), "logo ");
    EXPECT_EQ(shows("{UI.broken}"), "label ");
    EXPECT_EQ(shows("Hello"), "label ");
}

TEST_F(Controls, LongTextsGetSmallerLetters)
{
    auto renderer = make<text::ZAZTextFieldTextRenderer>();
    screen.view->addChild(renderer);
    auto format = make<display::TextFormat>(display::TextSettings{.size = 20});
    renderer->setTextFormat(format);
    renderer->setText("A text of some length");
    const double own = renderer->measureText().width;
    EXPECT_GT(own, 100);

    renderer->setMaxWidth(own * 2 / 3);
    EXPECT_NEAR(renderer->measureText().width, own * 2 / 3, 1);
    EXPECT_LE(renderer->field().textWidth(), own * 2 / 3);
    EXPECT_GT(renderer->field().textWidth(), own * 0.6) << "no smaller than needed";
    renderer->setMaxWidth(own / 10);
    renderer->measureText();
    EXPECT_LE(renderer->field().textWidth(), own / 10 + 2) << "never smaller than minSize, but shorter";
    EXPECT_TRUE(renderer->field().text().ends_with("…"));
    renderer->setText("Level 1,234,567,890");
    renderer->measureText();
    EXPECT_EQ(renderer->field().text().find('1'), std::string::npos) << "half an amount would be another one";
    renderer->setText("A text of some length");
    renderer->setMaxWidth(1000);
    EXPECT_EQ(renderer->measureText().width, own);

    renderer->setWordWrap(true);
    renderer->setSize(own / 3, 40);
    renderer->measureText();
    EXPECT_LE(renderer->field().textHeight(), 40);
    EXPECT_GT(renderer->field().textHeight(), renderer->field().lineHeight());

    // A long message is cut at the end of its box.
    std::string message = "Ahoy";
    for (int i = 0; i < 200; ++i)
        message += " and good wind";
    renderer->setSize(unset, unset);
    renderer->setMaxWidth(200);
    renderer->setMaxHeight(60);
    renderer->setText(message);
    EXPECT_LE(renderer->measureText().height, 60);
    EXPECT_TRUE(renderer->field().text().ends_with("…"));
    EXPECT_LT(renderer->field().textHeight(), 62);
    renderer->setText("Ahoy");
    renderer->measureText();
    EXPECT_EQ(renderer->field().text(), "Ahoy");
}

TEST_F(Controls, LettersAreFilledInTheOrderOfTheirList)
{
    const text::TextFills plain({Value::map({{"_type", "GlowFilter"}, {"blurX", 3}})});
    EXPECT_EQ(plain.filters.size(), 1u);
    EXPECT_TRUE(plain.passes.empty());

    const text::TextFills fills({Value::map({{"_type", "GlowFilter"}}),
        Value::map({{"_type", "Gradient"}, {"colors", Value::list({1, 2, 3})}, {"ratios", Value::list({0, 255})}}),
        Value::map({{"_type", "DropShadowFilter"}}), "0x80FF0000", Value::map({{"_type", "BevelFilter"}})});
    ASSERT_EQ(fills.passes.size(), 2u);
    EXPECT_TRUE(fills.filters.empty());
    EXPECT_EQ(fills.passes[0].beforeFilters.size(), 1u);
    EXPECT_EQ(fills.passes[0].afterFilters.size(), 1u);
    ASSERT_EQ(fills.passes[0].gradient->stops.size(), 3u);
    EXPECT_EQ(fills.passes[0].gradient->stops[1].position, 128);
    EXPECT_EQ(fills.passes[1].color, Color(0xFF0000));
    EXPECT_NEAR(fills.passes[1].alpha, 128 / 255., 1e-9);
    EXPECT_EQ(fills.passes[1].afterFilters.size(), 1u);
    EXPECT_EQ(text::TextFills({-1}).passes[0].color, std::nullopt);

    auto gradient = make<support::Gradient>();
    gradient->colors = {1, 2, 3};
    gradient->ratios = {0, 1};
    EXPECT_EQ(gradient->fill().stops[1].position, 255) << "positions are rounded before they are scaled";
}

TEST_F(Controls, TooltipsStandBesideTheirButton)
{
    auto button = screen.add<ZAZTooltipButton>();
    button->setX(300);
    button->setY(300);
    button->setSize(100, 40);
    button->setTooltipPadding(5);
    button->tooltip().setSize(60, 20);
    button->setTooltipLabel("{UI.settingsON}");
    const std::pair<TooltipAlign, Point> places[] = {{TooltipAlign::Left, {-65, 10}}, {TooltipAlign::Top, {20, -25}},
        {TooltipAlign::Bottom, {20, 45}}, {TooltipAlign::Right, {105, 10}}};
    for (auto [align, place] : places) {
        button->setTooltipAlign(align);
        screen.frames(1);
        EXPECT_EQ((Point{button->tooltip().x(), button->tooltip().y()}), place) << int(align);
    }
    EXPECT_EQ(button->tooltip().text(), "ON");
    EXPECT_EQ(button->label(), "");

    button->setTooltipVisible(true);
    EXPECT_FALSE(button->tooltip().visible()) << "only the mouse decides";
    screen.hand.move({350, 320});
    EXPECT_TRUE(button->tooltip().visible());
    button->setEnabled(false);
    EXPECT_FALSE(button->tooltip().visible()) << "it hears of the mouse no more";
    button->setEnabled(true);
    screen.hand.move({351, 320});
    EXPECT_TRUE(button->tooltip().visible());
    screen.hand.press({350, 320});
    EXPECT_FALSE(button->tooltip().visible());
    screen.hand.release({350, 320});
    screen.hand.move({10, 10});
    EXPECT_FALSE(button->tooltip().visible());
    button->setTooltipMode(TooltipMode::Manual);
    EXPECT_TRUE(button->tooltip().visible());
}

TEST_F(Controls, SkinsTakeOverTheTextureScale)
{
    auto skin = [&] { return make<kit::Scale9Image>(make<kit::Scale9Textures>(screen.texture(30, 30), Rect{10, 10, 10, 10})); };
    auto button = screen.add<ZAZButton>();
    EXPECT_EQ(button->textureScale(), 1);
    auto first = skin(), later = skin();
    first->setTextureScale(3);
    button->setSkin(kit::ButtonSkin::Default, first);
    EXPECT_EQ(button->textureScale(), 3);
    button->setTextureScale(2);
    button->setSkin(kit::ButtonSkin::Hover, later);
    button->setSkin(kit::ButtonSkin::Down, make<display::Image>(screen.texture(4, 4)));
    EXPECT_EQ(first->textureScale(), 2);
    EXPECT_EQ(later->textureScale(), 2);

    auto input = screen.add<ZAZTextInput>();
    input->setTextureScale(2);
    auto background = skin();
    input->setBackgroundSkin(background);
    EXPECT_EQ(background->textureScale(), 2);
    EXPECT_EQ(input->textEditorText(), "");
}

TEST_F(Controls, SwitchesChangeOverWithEachTap)
{
    auto it = screen.add<ZAZToggleSwitch>();
    it->setSize(200, 40);
    auto lit = make<display::Quad>(10, 10), unlit = make<display::Quad>(10, 10);
    it->setBackground(it->On, make<display::Quad>(10, 10));
    it->setBackground(it->On, lit);
    it->setBackground(it->Off, unlit);
    it->setLabelColors(it->On, {0x00FF00, 0x111111});
    it->setLabelColors(it->Off, {0xFF0000, 0x222222});
    int changes = 0;
    it->on("change", scope.bind([&] { ++changes; }));
    screen.frames(2);
    EXPECT_EQ(it->numChildren(), 4) << "two captions, two backgrounds";
    EXPECT_EQ(it->caption(it->Off).x(), 100);
    EXPECT_EQ(unlit->width(), 100);
    EXPECT_EQ(unlit->x(), 100);
    EXPECT_FALSE(lit->visible());
    EXPECT_EQ(it->caption(it->On).color(), 0x111111);
    EXPECT_EQ(it->caption(it->Off).color(), 0xFF0000);

    screen.hand.tap({150, 20});
    EXPECT_TRUE(it->isSelected());
    EXPECT_EQ(changes, 1);
    screen.frames(1);
    EXPECT_TRUE(lit->visible());
    EXPECT_EQ(it->caption(it->On).color(), 0x00FF00);
    it->setSelected(false);
    it->enabled = false;
    screen.hand.tap({150, 20});
    EXPECT_FALSE(it->isSelected());
    EXPECT_EQ(changes, 1);
}

TEST_F(Controls, ImagesKeepTheirProportions)
{
    auto image = make<ZAZImage>(screen.texture(200, 100));
    auto size = [&] { return Size{image->width(), image->height()}; };
    image->setWidth(50);
    EXPECT_EQ(size(), (Size{50, 25}));
    image->setHeight(40);
    EXPECT_EQ(size(), (Size{50, 40}));
    image->setScaleX(2);
    EXPECT_EQ(size(), (Size{100, 40}));
    image->setWidth(30);
    EXPECT_EQ(size(), (Size{60, 40})) << "the scale multiplies the size";
    image->setScaleX(1);
    image->clearExplicitDimensions();
    image->setPivotX(15);
    image->setTexture(screen.texture(80, 60));
    EXPECT_EQ(size(), (Size{80, 60}));
    EXPECT_EQ(image->pivotX(), 40) << "still in the middle";

    auto frame = make<LayoutGroup>();
    frame->setSize(500, 400);
    frame->addChild(image);
    image->fillParent(0.8, 0.8);
    EXPECT_EQ(size(), (Size{400, 300}));
    image->setTexture(screen.texture(50, 100));
    image->fillParent(0.8, 0.8, 7, 3);
    EXPECT_EQ(size(), (Size{160, 320}));
    EXPECT_EQ(image->x(), 173);

    image->maintainAspectRatio = false;
    image->setWidth(10);
    EXPECT_EQ(size(), (Size{10, 320}));
    image->setTexture(nullptr);
    EXPECT_EQ(image->texture(), ZAZImage::dummyTexture());
}

TEST_F(Controls, ColoursAreAdjustedByKind)
{
    auto image = make<ZAZImage>(screen.texture(4, 4));
    auto shown = [&] {
        auto* filter = dynamic_cast<display::ColorMatrixFilter*>(image->filter().get());
        const auto channels = (filter ? filter->matrix() : display::ColorMatrix()).apply({0.5, 0.5, 0.5, 1});
        return Color::of(uint8_t(channels[0] * 255 + 0.5), uint8_t(channels[1] * 255 + 0.5), uint8_t(channels[2] * 255 + 0.5));
    };
    image->setBrightness(0.2);
    image->setBrightness(0.1);
    EXPECT_EQ(shown(), Color(0x999999)) << "the last one counts, not their sum";
    image->setMultColor(0xFF0000);
    EXPECT_EQ(shown(), Color(0x990000));
    image->setTint(Color(0x00FF00), 1, false);
    EXPECT_EQ(shown(), Color(0x00FF00)) << "alone";
    image->setMultColor(0xFFFFFF);
    image->setBrightness(0);
    image->setTint(0x00FF0000);
    EXPECT_EQ(shown(), Color(0x808080));
    image->setColorPercent(1.5);
    EXPECT_EQ(image->color(), Color(0xFFFFFF));
    image->setColorPercent(0.5);
    EXPECT_EQ(image->color(), Color(0x7F7F7F));
}

TEST_F(Controls, QuadsHaveTheirSizeInTheirCorners)
{
    auto quad = make<ZAZQuad>();
    quad->setHeight(30);
    EXPECT_EQ(quad->corner(3), (Point{1, 30}));
    quad->setScaleX(2);
    quad->setWidth(100);
    EXPECT_EQ(quad->width(), 200);
    quad->setPositions({0, 0}, {10, 5}, {0, 20}, {10, 25});
    quad->setWidth(50);
    EXPECT_EQ(quad->corner(1), (Point{50, 0}));
}

TEST_F(Controls, TilesFitTheirImage)
{
    auto row = make<ZAZTiledImage>(screen.texture(32, 64));
    row->setTileMode(TileMode::Horizontal);
    row->setHeight(128);
    EXPECT_EQ(row->textureScale(), 2);
    row->setTexture(screen.texture(32, 32));
    EXPECT_EQ(row->textureScale(), 4);
    row->setHeight(0); // draws nothing, and must not loop forever
    row->setWidth(1000);
    row->validate();

    // A texture of 50 x 50 with borders of 20 and a middle of 10.
    auto textures = make<kit::Scale9Textures>(screen.texture(50, 50), Rect{20, 20, 10, 10});
    auto frame = screen.add<Scale9TiledImage>(textures);
    frame->setWidth(105);
    frame->setHeight(100);
    frame->setX(10);
    EXPECT_THROW(frame->setTextures(nullptr), std::invalid_argument);
    for (display::DisplayObject* tiled :
        {static_cast<display::DisplayObject*>(frame.get()), static_cast<display::DisplayObject*>(row.get())}) {
        row->setHeight(32);
        display::DrawList calls;
        display::Painter painter(calls, {0, 0, 2000, 2000}, {});
        painter.draw(*tiled);
        EXPECT_EQ(calls.calls().size(), 1u) << "all copies at once";
    }
    const display::Bitmap picture = screen.picture();
    for (int x = 0; x < 130; ++x)
        ASSERT_EQ(picture.row(50)[size_t(x)].red == 255, x >= 10 && x < 115) << x;
    frame->setSnap(true);
    EXPECT_EQ(frame->width(), 110);
    frame->setWidth(75);
    EXPECT_EQ(frame->width(), 80);
    frame->setTextureScale(1e-9);
    frame->validate(); // must end despite the tiny scale
}

TEST_F(Controls, LayoutsFillThem)
{
    screen.show(R"({"controls": [
        {"id": "label", "_type": "ui.controls.LocLabel", "text": "{UI.chips}", "data": [5], "color": "0xFF0000", "bold": true},
        {"id": "button", "_type": "ui.controls.ZAZButton", "label": "{UI.settingsON}", "width": 120, "height": 40, "x": 50},
        {"id": "tip", "_type": "ui.controls.ZAZTooltipButton", "tooltipLabel": "{UI.settingsOFF}", "tooltipAlign": "top",
            "tooltipFilter": {"_type": "GlowFilter"}},
        {"id": "switch", "_type": "ui.controls.ZAZToggleSwitch", "width": 100, "height": 20, "onLabelText": "Yes"},
        {"id": "image", "_type": "display.Image", "tint": 2164195328, "width": 30, "height": 20},
        {"id": "quad", "_type": "ui.controls.ZAZQuad", "width": 30, "height": 20, "vertex2Color": "0x00FF00", "vertex2Alpha": 0.5}
    ]})");
    EXPECT_EQ(screen.control<LocLabel>("label").text(), "5 chips");
    EXPECT_EQ(screen.control<LocLabel>("label").color(), Color(0xFF0000));
    EXPECT_EQ(screen.control<ZAZButton>("button").label(), "ON");
    EXPECT_EQ(screen.control<ZAZButton>("button").id(), "PlainView-button");
    EXPECT_EQ(screen.control<ZAZTooltipButton>("tip").tooltip().text(), "OFF");
    EXPECT_TRUE(screen.control<ZAZTooltipButton>("tip").tooltipFilter());
    EXPECT_EQ(screen.control<ZAZToggleSwitch>("switch").caption(ZAZToggleSwitch::On).text(), "Yes");
    EXPECT_EQ(screen.place("quad"), (Rect{0, 0, 30, 20}));
    EXPECT_EQ(screen.control<ZAZQuad>("quad").cornerColor(2), Color(0x00FF00));
}
