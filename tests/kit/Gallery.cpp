#include "kit/Gallery.h"
#include "Kernel.h"
#include "display/Image.h"
#include "display/Stage.h"
#include "kit/Button.h"
#include "kit/ButtonGroup.h"
#include "kit/GroupedList.h"
#include "kit/Label.h"
#include "kit/List.h"
#include "kit/ListSource.h"
#include "kit/PageIndicator.h"
#include "kit/Panels.h"
#include "kit/PickerList.h"
#include "kit/ScrollContainer.h"
#include "kit/ScrollText.h"
#include "kit/Services.h"
#include "kit/SlicedImage.h"
#include "kit/Slider.h"
#include "kit/TextEditor.h"
#include "kit/TextInput.h"
#include "kit/TextRenderer.h"
#include "kit/ToggleSwitch.h"

using namespace kit;
using display::Bitmap;
using display::Pixel;
using display::Texture;

namespace {

struct Shape {
    double size, radius;
    Color top, bottom, rim;
    double rimWidth = 1;
    double mark = 0; // radius of a dot in the middle; negative: a tick
};

// Draws a shape with two pixels for each point and a soft edge.
Ref<Texture> draw(const Shape& shape)
{
    constexpr int scale = 2;
    const int side = int(shape.size * scale);
    Bitmap bitmap(side, side);
    auto mix = [](Color a, Color b, double share) {
        auto channel = [&](int from, int to) { return uint8_t(std::lround(from + (to - from) * std::clamp(share, 0., 1.))); };
        return Color::of(channel(a.red(), b.red()), channel(a.green(), b.green()), channel(a.blue(), b.blue()));
    };
    auto distanceToLine = [](Point p, Point a, Point b) {
        Point way = b - a, to = p - a;
        double along = std::clamp((to.x * way.x + to.y * way.y) / (way.x * way.x + way.y * way.y), 0., 1.);
        return std::hypot(to.x - way.x * along, to.y - way.y * along);
    };
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const Point p{(x + 0.5) / scale, (y + 0.5) / scale};
            const double half = shape.size / 2, straight = half - shape.radius;
            const double dx = std::max(0., std::abs(p.x - half) - straight), dy = std::max(0., std::abs(p.y - half) - straight);
            const double inside = shape.radius - std::hypot(dx, dy); // the distance from the edge
            Color color = mix(shape.rim, mix(shape.top, shape.bottom, p.y / shape.size), (inside - shape.rimWidth) * scale + 0.5);
            if (shape.mark) {
                const double depth = shape.mark > 0
                    ? shape.mark - std::hypot(p.x - half, p.y - half)
                    : 1.2 - std::min(distanceToLine(p, {4, 8.5}, {7, 11.5}), distanceToLine(p, {7, 11.5}, {12, 5}));
                color = mix(color, 0xFFFFFF, depth * scale + 0.5);
            }
            bitmap.row(y)[x] = Pixel::of(color, std::clamp(inside * scale + 0.5, 0., 1.));
        }
    return Texture::fromBitmap(bitmap, {.scale = scale});
}

Ref<Scale9Image> panel(const Shape& shape)
{
    const double border = std::min(shape.size / 2 - 0.5, std::max(shape.radius, shape.rimWidth) + 1);
    return make<Scale9Image>(
        make<Scale9Textures>(draw(shape), Rect{border, border, shape.size - 2 * border, shape.size - 2 * border}));
}

Ref<display::TextFormat> format(double size, Color color, bool bold = false)
{
    return make<display::TextFormat>(
        display::TextSettings{.font = "MyriadProCondensed", .size = size, .color = color, .bold = bold});
}

constexpr Color felt = 0x16352B, gold = 0xF2C14E, darkGold = 0xB07A1E, night = 0x10211C, pale = 0xF4F1E4, grey = 0x8FA39B;

class GalleryTheme : public Theme {
public:
    explicit GalleryTheme(display::Container& root)
        : Theme(root)
    {
        setUp<Label>([](Label& label) { label.textRenderer().setTextFormat(format(14, pale)); });
        setUp<Button>([](Button& button) {
            look(button, {ButtonSkin::Default, ButtonSkin::Hover, ButtonSkin::Down, ButtonSkin::Disabled}, 0xD8453A, 0x98241E);
            look(button,
                {ButtonSkin::DefaultSelected, ButtonSkin::SelectedHover, ButtonSkin::SelectedDown, ButtonSkin::SelectedDisabled},
                0x3F9C5A, 0x1F6136);
            button.setLabelFormat(format(16, 0xFFFFFF, true));
            button.setDisabledLabelFormat(format(16, 0xB8B8B0, true));
            button.setPadding({5, 14, 6, 14});
            button.setGap(6);
        });
        setUp<Check>([](Check& check) { choice(check, 4, -1); });
        setUp<Radio>([](Radio& radio) { choice(radio, 8, 3.5); });
        for (const char* part :
            {"slider-thumb", "slider-minimumTrack", "slider-maximumTrack", "scrollBar-thumb", "scrollBar-minimumTrack",
                "scrollBar-maximumTrack", "scrollBar-decrementButton", "scrollBar-incrementButton", "simpleScrollBar-thumb"})
            setUp<Button>(part, [](Button&) {});
        setUp<Slider>([](Slider& slider) {
            thumb(slider.thumb(), {22, 11, gold, darkGold, 0xFFF3CF, 1.5});
            slider.minimumTrack().setSkin(ButtonSkin::Default, panel({8, 4, night, 0x1C3A31, 0x0A1512}));
            slider.maximumTrack().setSkin(ButtonSkin::Default, panel({8, 4, 0x40584F, 0x50685F, 0x0A1512}));
        });
        setUp<ScrollBar>([](ScrollBar& bar) {
            thumb(bar.thumb(), {12, 6, 0x7FA394, 0x5B7F70, 0xA8C4B8});
            bar.minimumTrack().setSkin(ButtonSkin::Default, panel({12, 6, night, night, 0x0A1512}));
            for (Button* end : {&bar.decrementButton(), &bar.incrementButton()})
                thumb(*end, {12, 3, 0x7FA394, 0x5B7F70, 0xA8C4B8});
        });
        setUp<SimpleScrollBar>([](SimpleScrollBar& bar) { thumb(bar.thumb(), {8, 4, 0x7FA394, 0x5B7F70, 0xA8C4B8}); });
        setUpFamily<Scroller>([](Scroller& scroller) {
            scroller.setHorizontalScrollBarFactory([] { return make<SimpleScrollBar>(); });
            scroller.setVerticalScrollBarFactory([] { return make<SimpleScrollBar>(); });
            scroller.setScrollBarDisplayMode(ScrollBarDisplayMode::Fixed);
            scroller.setInteractionMode(InteractionMode::Both);
            scroller.setBackgroundSkin(panel({14, 5, night, 0x17302A, 0x41655A}));
            scroller.setBackgroundSkin(panel({14, 5, 0x24413A, 0x24413A, 0x35544B}), Scroller::Disabled);
            scroller.setPadding({4, 4, 4, 4});
        });
        setUp<ScrollText>([](ScrollText& text) {
            text.setTextFormat(format(14, pale));
            text.setPadding({6, 8, 6, 8});
        });
        setUp<ProgressBar>([](ProgressBar& bar) {
            bar.setBackgroundSkin(panel({16, 8, night, 0x1C3A31, 0x0A1512}));
            bar.setFillSkin(panel({12, 6, 0xFFE08A, 0xD9972B, 0xFFF3CF}));
            bar.setFillSkin(panel({12, 6, 0x9AA8A2, 0x75837D, 0xB8C4BE}), ProgressBar::Disabled);
            bar.setPadding({2, 2, 2, 2});
        });
        setUpFamily<DefaultItemRenderer>([](DefaultItemRenderer& row) {
            using Row = DefaultItemRenderer;
            row.setSkin(Row::Up, panel({12, 4, 0x1C3A31, 0x1C3A31, 0x35544B}));
            row.setSkin(Row::Hover, panel({12, 4, 0x35544B, 0x24413A, 0x7FA394}));
            row.setSkin(Row::Selected, panel({12, 4, 0xD8453A, 0x98241E, 0xFFD9A0}));
            row.setSkin(Row::Heading, panel({12, 4, darkGold, darkGold, gold}));
            for (TextRenderer* text : {&row.textRenderer(), &row.accessoryRenderer()})
                text->setTextFormat(format(14, pale));
            row.setPadding({3, 8, 4, 8});
            row.setGap(6);
            row.more = draw({12, 6, gold, darkGold, 0xFFF3CF});
        });
        setUp<Button>("toggleSwitch-onTrack", [](Button& track) {
            track.setSkin(ButtonSkin::Default, panel({24, 12, night, 0x1C3A31, 0x7FA394}));
        });
        setUp<Button>("toggleSwitch-thumb", [](Button& button) {
            thumb(button, {24, 12, gold, darkGold, 0xFFF3CF, 1.5});
            button.setSize(24, 24);
        });
        setUp<ToggleSwitch>([](ToggleSwitch& toggle) {
            for (TextRenderer* text : {&toggle.onRenderer(), &toggle.offRenderer()})
                text->setTextFormat(format(12, pale, true));
        });
        setUpFamily<Panel>([](Panel& box) {
            box.setBackgroundSkin(panel({20, 7, 0x24413A, night, gold}));
            box.setPadding({6, 10, 6, 10});
        });
        setUp<Header>([](Header& header) { header.titleRenderer().setTextFormat(format(16, gold, true)); });
        setUp<PageIndicator>([](PageIndicator& indicator) {
            indicator.setSymbols(
                [] {
                    return make<display::Image>(draw({10, 5, night, night, grey}));
                },
                [] {
                    return make<display::Image>(draw({10, 5, gold, darkGold, 0xFFF3CF}));
                });
            indicator.setGap(8);
        });
        setUp<ButtonGroup>([](ButtonGroup& group) { group.setGap(6); });
        setUp<TextInput>([](TextInput& input) {
            input.setBackgroundSkin(panel({14, 5, night, 0x17302A, 0x41655A}));
            input.setBackgroundFocusedSkin(panel({14, 5, night, 0x17302A, gold, 1.5}));
            input.setBackgroundDisabledSkin(panel({14, 5, 0x24413A, 0x24413A, 0x35544B}));
            input.editor().setTextFormat(format(16, pale));
            input.editor().setDisabledTextFormat(format(16, grey));
            input.promptRenderer().setTextFormat(format(16, grey));
            input.setPadding({5, 8, 5, 8});
        });
    }

private:
    static void look(Button& button, std::array<ButtonSkin, 4> states, Color top, Color bottom)
    {
        const Color rim = 0xFFD9A0;
        button.setSkin(states[0], panel({20, 7, top, bottom, rim}));
        button.setSkin(states[1], panel({20, 7, Color(top.rgb + 0x101810), top, 0xFFFFFF}));
        button.setSkin(states[2], panel({20, 7, bottom, bottom, darkGold}));
        button.setSkin(states[3], panel({20, 7, 0x5C6B65, 0x48564F, 0x7C8A84}));
    }
    static void thumb(Button& button, const Shape& shape)
    {
        Shape hovered = shape, pressed = shape;
        hovered.top = hovered.rim = 0xFFFFFF;
        pressed.top = shape.bottom;
        button.setSkin(ButtonSkin::Default, panel(shape));
        button.setSkin(ButtonSkin::Hover, panel(hovered));
        button.setSkin(ButtonSkin::Down, panel(pressed));
        button.setSkin(ButtonSkin::Disabled, panel({shape.size, shape.radius, 0x5C6B65, 0x48564F, 0x7C8A84}));
    }
    static void choice(Button& button, double radius, double mark)
    {
        auto icon = [&](Color color, Color rim, double mark) {
            return make<display::Image>(draw({16, radius, color, color, rim, 1.5, mark}));
        };
        button.setIcon(ButtonIcon::Up, icon(night, grey, 0));
        button.setIcon(ButtonIcon::Hover, icon(0x24413A, 0xFFFFFF, 0));
        button.setIcon(ButtonIcon::Down, icon(0x35544B, gold, 0));
        button.setIcon(ButtonIcon::Disabled, icon(0x35544B, 0x5C6B65, 0));
        button.setIcon(ButtonIcon::SelectedUp, icon(0x2F8A4C, pale, mark));
        button.setIcon(ButtonIcon::SelectedHover, icon(0x3FA45E, 0xFFFFFF, mark));
        button.setIcon(ButtonIcon::SelectedDown, icon(0x1F6136, gold, mark));
        button.setIcon(ButtonIcon::SelectedDisabled, icon(0x5C6B65, 0x7C8A84, mark));
        button.setLabelFormat(format(14, pale));
        button.setDisabledLabelFormat(format(14, grey));
        button.setHorizontalAlign(HorizontalAlign::Left);
        button.setGap(6);
    }
};

// A row with a player's name and place.
class GalleryRow : public ItemRenderer {
public:
    GalleryRow()
    {
        addChild(_back);
        addChild(_chosen);
        for (const auto& label : {_place, _name}) {
            label->setY(4);
            addChild(label);
        }
        _place->setX(6);
        _name->setX(24);
    }

protected:
    void draw() override
    {
        setMeasuredSize(86, 26);
        for (const auto& back : {_back, _chosen}) {
            back->setWidth(actualWidth());
            back->setHeight(actualHeight());
            back->setAlpha((back == _back ? 0.3 : 1) * (owner() && owner()->isEnabled() ? 1 : 0.4));
        }
        _chosen->setVisible(isSelected());
        _place->setText(std::to_string(index() + 1));
        _place->textRenderer().setTextFormat(format(14, isSelected() ? pale : gold, true));
        _name->setText(data().toText());
        _name->textRenderer().setTextFormat(format(14, owner() && owner()->isEnabled() ? pale : grey));
    }

private:
    const Ref<Scale9Image> _back = panel({12, 4, 0, 0, 0x707070});
    const Ref<Scale9Image> _chosen = panel({12, 4, 0xD8453A, 0x98241E, 0xFFD9A0});
    const Ref<Label> _place = make<Label>(), _name = make<Label>();
};

class Gallery {
public:
    explicit Gallery(display::Container& parent)
        : _parent(parent)
    {
        constexpr const char* states[] = {"up", "hover", "down", "disabled"};
        title("Buttons", 20, 16);
        for (int i = 0; i < 8; ++i) {
            auto button = put<Button>(20 + i % 4 * 92, 40 + i / 4 * 40);
            button->setLabel(states[i % 4]);
            button->setWidth(84);
            button->setToggle(true);
            button->setSelected(i >= 4);
            setState(*button, i % 4);
        }
        int column = 0;
        for (IconPosition position : {IconPosition::Left, IconPosition::Right, IconPosition::Top, IconPosition::Bottom}) {
            auto button = put<Button>(20 + column++ * 92, 122);
            button->setIcon(ButtonIcon::Default, make<display::Image>(draw({14, 7, gold, darkGold, 0xFFF3CF, 1.5})));
            button->setIconPosition(position);
            button->setLabel("Coins");
            button->setSize(84, 46);
        }
        auto longer = put<Button>(20, 178);
        longer->setLabel("As wide as its label");
        auto apart = put<Button>(200, 178);
        apart->setIcon(ButtonIcon::Default, make<display::Image>(draw({14, 7, gold, darkGold, 0xFFF3CF, 1.5})));
        apart->setGap(std::numeric_limits<double>::infinity());
        apart->setIconPosition(IconPosition::Right);
        apart->setLabel("At the edges");
        apart->setWidth(180);

        title("Checks and radio buttons", 420, 16);
        auto radios = put<Control>(0, 0);
        for (int i = 0; i < 8; ++i) {
            auto check = put<Check>(420 + i / 4 * 75, 42 + i % 4 * 24);
            auto radio = put<Radio>(570 + i / 4 * 75, 42 + i % 4 * 24, i < 4 ? &_parent : radios.get());
            make<ToggleGroup>()->add(*radio);
            for (Button* button : {static_cast<Button*>(check.get()), static_cast<Button*>(radio.get())}) {
                button->setLabel(states[i % 4]);
                button->setSelected(i >= 4);
                setState(*button, i % 4);
            }
        }

        title("Sliders and scroll bars", 20, 226);
        for (int i = 0; i < 4; ++i) {
            auto slider = put<Slider>(20, 252 + i * 30);
            slider->setWidth(180);
            slider->setValue(std::array{0., 0.4, 0.7, 1.}[size_t(i)]);
            slider->setTrackLayout(i == 1 ? TrackLayout::Split : TrackLayout::Single);
            slider->setEnabled(i != 2);
            auto upright = make<Slider>();
            upright->setDirection(Direction::Vertical); // the theme uses other skins for it
            put(upright, 220 + i * 30, 250);
            upright->setHeight(116);
            upright->setValue(slider->value());
            upright->setEnabled(i != 2);
            auto bar = i % 2 ? Ref<PagedRange>(put<SimpleScrollBar>(360, 256 + i * 30))
                             : Ref<PagedRange>(put<ScrollBar>(360, 256 + i * 30));
            bar->setWidth(160);
            bar->setRange(0, 100, 30 * i);
            bar->setPage(i < 2 ? 40 : 400);
            bar->setStep(5);
            bar->setEnabled(i != 2);
        }

        title("Progress", 560, 226);
        for (int i = 0; i < 5; ++i) {
            auto bar = put<ProgressBar>(560, 254 + i * 24);
            bar->setWidth(140);
            bar->setValue(std::array{0., 0.01, 0.35, 0.6, 1.}[size_t(i)]);
            bar->setEnabled(i != 3);
        }

        title("Text", 20, 390);
        const char* texts[] = {"", "Anna", "A disabled one", "secret", "Far too long a text for the little room that it has"};
        for (int i = 0; i < 5; ++i) {
            auto input = put<TextInput>(20 + i % 3 * 170, 414 + i / 3 * 40);
            input->setWidth(160);
            input->setPrompt("Your name");
            input->setDisplayAsPassword(i == 3);
            input->setText(texts[i]);
            input->setEnabled(i != 2);
            if (i == 1) {
                input->setFocus();
                input->selectRange(1, 3);
            }
        }
        double x = 524;
        for (double size : {8, 11, 14, 17}) {
            auto label = put<Label>(x, 0);
            label->setText("Jackpot");
            label->textRenderer().setTextFormat(format(size, gold, size > 12));
            label->validate();
            label->setY(434 - label->baseline());
            x += label->width() + 8;
        }
        for (double scale : {0.5, 1., 2.}) {
            auto scaled = put<Button>(360 + scale * 95, 452 + 15 * (2 - scale));
            scaled->setLabel("Scaled");
            scaled->setScaleX(scale);
            scaled->setScaleY(scale);
        }
    }

    // Lists and scrollers, to the right of the other controls.
    void showScrollers()
    {
        title("Lists", 740, 16);
        for (int i = 0; i < 3; ++i) {
            auto list = put<List>(740 + i * 116, 42);
            auto rows = make<VerticalLayout>();
            rows->setGap(2);
            list->setLayout(rows);
            list->setItemRendererFactory([] { return make<GalleryRow>(); });
            list->setDataProvider(make<ListCollection>(std::vector<Value>{
                "Anna", "Bela", "Carlos", "Dana", "Emil", "Fatima", "Goran", "Hanna", "Ivo", "Jette", "Karim", "Lena"}));
            list->setAllowMultipleSelection(i == 1);
            list->setSelectedIndices(i == 1 ? std::vector{1, 2, 4} : std::vector{2});
            list->setSize(106, 166);
            list->setVerticalScrollPosition(i == 1 ? 14 : 0);
            list->setEnabled(i != 2);
        }
        title("What scrolls", 740, 226);
        for (int i = 0; i < 3; ++i) {
            auto container = put<ScrollContainer>(740 + i * 116, 252);
            container->setSize(106, 112);
            for (int coin = 0; coin < 40; ++coin) {
                auto image = make<display::Image>(draw({22, 11, gold, darkGold, 0xFFF3CF, 1.5}));
                image->setX(4 + coin % (i == 1 ? 8 : 3) * 27 + coin / 3 % 2 * 5);
                image->setY(4 + coin / (i == 1 ? 8 : 3) * 25);
                container->addChild(image);
            }
            container->setVerticalScrollPosition(38);
            container->setEnabled(i != 2);
        }
        title("Long texts", 740, 390);
        for (int i = 0; i < 2; ++i) {
            auto text = put<ScrollText>(740 + i * 174, 414);
            text->setSize(164, 88);
            text->setIsHTML(true);
            text->setText("<b>House rules.</b> The dealer stands on seventeen. A pair may be split once, and both hands "
                          "play on. <font color='#F2C14E'>Blackjack pays three to two.</font> Insurance pays two to one.");
            text->setEnabled(i != 1);
        }
    }

    // Controls that only layouts use, below the others.
    void showChoices()
    {
        title("Choosing", 20, 520);
        for (int i = 0; i < 4; ++i) {
            auto toggle = put<ToggleSwitch>(20 + i % 2 * 80, 546 + i / 2 * 34);
            toggle->setSelected(i % 2);
            toggle->setEnabled(i < 2);
        }
        const Value fruit = Value::list({"Apple", "Cherry", "Fig", "Lemon", "Plum"});
        for (int i = 0; i < 3; ++i) {
            auto picker = put<PickerList>(200, 546 + i * 34);
            picker->setPrompt("Choose a fruit");
            picker->list().setDataProvider(make<ListCollection>(fruit));
            picker->list().setSelectedIndex(i - 1);
            picker->setEnabled(i < 2);
            picker->setWidth(150);
        }
        for (int i = 0; i < 3; ++i) {
            auto pages = put<PageIndicator>(20, 620 + i * 24);
            pages->setPageCount(5);
            pages->setSelectedIndex(2 * i);
        }
        auto answers = put<ButtonGroup>(370, 546);
        answers->setDataProvider(Value::list({"Yes", "By no means", Value::map({{"label", "Later"}, {"isEnabled", false}})}));

        title("Lists without rows of their own", 540, 520);
        auto row = [](const char* label, const Value& icon, const Value& accessory) {
            return Value::map({{"label", label}, {"icon", icon}, {"accessory", accessory}});
        };
        const Ref<Texture> coin = draw({14, 7, gold, darkGold, 0xFFF3CF, 1.5});
        auto list = put<List>(540, 546);
        auto lines = make<VerticalLayout>();
        lines->setHorizontalAlign(HorizontalRowAlign::Justify);
        list->setLayout(lines);
        list->setDataProvider(make<ListCollection>(std::vector<Value>{
            "Plain", row("With an icon", coin, {}), row("And more behind it", coin, true), row("Chips", {}, "1,200")}));
        list->setSelectedIndex(1);
        list->setSize(190, 122);
        auto groups = put<GroupedList>(740, 546);
        groups->setDataProvider(make<ListCollection>(Value::list(
            {Value::map({{"header", "Fruit"}, {"children", Value::list({"Apple", "Fig"})}, {"footer", "Two of them"}}),
                Value::map({{"header", "Stones"}, {"children", Value::list({"Flint", "Jade", "Onyx"})}})})));
        groups->setSelectedIndex(2);
        groups->setSize(160, 122);

        title("Panels", 420, 146);
        auto header = put<Header>(420, 170);
        header->setTitle("The harbour");
        header->setWidth(140);
        auto callout = put<Callout>(572, 170);
        auto label = make<Label>();
        label->setText("It says what lies here");
        label->setX(10);
        label->setY(6);
        callout->addChild(label);
    }

private:
    template <class C> Ref<C> put(double x, double y, display::Container* parent = nullptr)
    {
        return put(make<C>(), x, y, parent);
    }
    template <class C> Ref<C> put(const Ref<C>& control, double x, double y, display::Container* parent = nullptr)
    {
        control->setX(x);
        control->setY(y);
        (parent ? *parent : _parent).addChild(control);
        return control;
    }
    void title(const char* text, double x, double y)
    {
        auto label = put<Label>(x, y);
        label->setText(text);
        label->textRenderer().setTextFormat(format(15, gold, true));
    }
    static void setState(Button& button, int state)
    {
        if (state == int(ButtonState::Disabled))
            button.setEnabled(false);
        else
            button.setState(ButtonState(state));
    }

    display::Container& _parent;
};

}

Ref<kit::Theme> showGallery(Kernel& kernel, display::Stage& stage)
{
    Services::current().makeTextRenderer = [] {
        auto renderer = make<FieldTextRenderer>();
        renderer->setEmbedFonts(true);
        return renderer;
    };
    auto theme = kernel.injector.make<GalleryTheme>(stage);
    stage.setColor(felt);
    showControls(stage);
    return theme;
}

void showControls(display::Container& parent)
{
    Gallery gallery(parent);
    gallery.showScrollers();
    gallery.showChoices();
}
