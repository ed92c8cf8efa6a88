#include "ui/theme/VuzoDesktopTheme.h"
#include "core/LayoutUtil.h"
#include "display/Image.h"
#include "kit/ButtonGroup.h"
#include "kit/GroupedList.h"
#include "kit/Label.h"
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
#include "kit/ToggleSwitch.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureAtlasResource.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZTextInput.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/controls/ZAZTooltipButton.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"

namespace ui::theme {

using namespace controls;
using kit::ButtonIcon;
using kit::ButtonSkin;

bool VuzoDesktopTheme::UseEmbeddedFonts = true;

namespace {

constexpr Rect inputGrid{2, 2, 148, 18}, borderGrid{2, 2, 2, 2}, headerGrid{0, 0, 4, 28};
// points of a slider's track that keep their size, and points that are stretched
constexpr double trackFirst = 2, trackSecond = 75;

Ref<display::TextFormat> textFormat(double size, Color color, bool bold = false)
{
    return make<display::TextFormat>(
        display::TextSettings{.font = VuzoDesktopTheme::DEFAULT_FONT, .size = size, .color = color, .bold = bold});
}

Ref<display::TextFormat> deviceFormat(Color color = VuzoDesktopTheme::PRIMARY_TEXT_COLOR)
{
    return make<display::TextFormat>(display::TextSettings{.font = "_sans", .size = 11, .color = color, .embedded = false});
}

}

VuzoDesktopTheme::VuzoDesktopTheme(display::Container& root, Ref<display::TextureAtlas> atlas)
    : Theme(root, BACKGROUND_COLOR)
    , _atlas(std::move(atlas))
    , _input(sliced("text-input-background-skin", inputGrid))
    , _disabledInput(sliced("text-input-background-disabled-skin", inputGrid))
    , _border(sliced("simple-border-background-skin", borderGrid))
    , _horizontalTrack(make<kit::Scale3Textures>(_atlas->texture("hslider-track-skin"), trackFirst, trackSecond))
    , _verticalTrack(
          make<kit::Scale3Textures>(_atlas->texture("vslider-track-skin"), trackFirst, trackSecond, kit::Direction::Vertical))
{
    kit::Services::current().makeTextRenderer = [] {
        auto renderer = make<text::ZAZTextFieldTextRenderer>();
        renderer->setEmbedFonts(UseEmbeddedFonts);
        renderer->setSnapToPixels(false);
        return renderer;
    };
    setUpTexts();
    setUpButtons();
    setUpRanges();
    setUpScrollers();
    setUpRows();
    setUpPanels();
}

double VuzoDesktopTheme::originalDPI() const
{
    return util::LayoutUtil::deviceDpi();
}

void VuzoDesktopTheme::disposing()
{
    _commonSheet.reset();
    Theme::disposing();
}

Ref<display::DisplayObject> VuzoDesktopTheme::image(std::string_view name) const
{
    return make<display::Image>(_atlas->texture(name));
}

Ref<kit::Scale9Textures> VuzoDesktopTheme::sliced(std::string_view name, const Rect& grid) const
{
    return make<kit::Scale9Textures>(_atlas->texture(name), grid);
}

// Texts

void VuzoDesktopTheme::setUpTexts()
{
    setUpEach<kit::Label, LocLabel>([](kit::Label& label) {
        label.textRenderer().setTextFormat(textFormat(12, PRIMARY_TEXT_COLOR, true));
        label.setTouchable(false);
    });
    setUpEach<kit::TextInput, ZAZTextInput>([this](kit::TextInput& input) { dressInput(input); });
}

void VuzoDesktopTheme::dressInput(kit::TextInput& input) const
{
    input.setMinWidth(22);
    input.setMinHeight(22);
    input.setPadding({2, 4, 2, 4});
    input.editor().setTextFormat(deviceFormat());
    input.promptRenderer().setTextFormat(deviceFormat());
    input.setBackgroundSkin(make<kit::Scale9Image>(_input));
    input.setBackgroundDisabledSkin(make<kit::Scale9Image>(_disabledInput));
}

// Buttons

void VuzoDesktopTheme::setUpButtons()
{
    setUpEach<kit::Button, ZAZButton, ZAZButtonToggle, ButtonWithTooltip>([this](kit::Button& button) { dressButton(button); });
    setUp<kit::Check>([this](kit::Check& check) { dressChoice(check, "check"); });
    setUpEach<kit::Radio, ZAZRadioButton, RadioButtonWithTooltip>([this](kit::Radio& radio) { dressChoice(radio, "radio"); });
    // Buttons that are parts of other controls, which set their skins.
    for (const char* part :
        {"slider-thumb", "slider-minimumTrack", "slider-maximumTrack", "scrollBar-thumb", "scrollBar-minimumTrack",
            "scrollBar-maximumTrack", "scrollBar-decrementButton", "scrollBar-incrementButton", "simpleScrollBar-thumb"})
        setUp<kit::Button>(part, [](kit::Button&) {});
}

void VuzoDesktopTheme::dressButton(kit::Button& button) const
{
    button.setLabelFormat(textFormat(11, PRIMARY_TEXT_COLOR));
    button.setDisabledLabelFormat(textFormat(11, DISABLED_TEXT_COLOR));
    button.setSelectedLabelFormat(textFormat(11, DISABLED_TEXT_COLOR));
    button.setPadding({2, 10, 2, 10});
    button.setGap(2);
    button.setMinWidth(12);
    button.setMinHeight(12);
}

void VuzoDesktopTheme::dressChoice(kit::Button& button, const std::string& kind) const
{
    constexpr std::pair<ButtonIcon, const char*> icons[]
        = {{ButtonIcon::Up, "up"}, {ButtonIcon::Hover, "hover"}, {ButtonIcon::Down, "down"}, {ButtonIcon::Disabled, "disabled"},
            {ButtonIcon::SelectedUp, "selected-up"}, {ButtonIcon::SelectedHover, "selected-hover"},
            {ButtonIcon::SelectedDown, "selected-down"}, {ButtonIcon::SelectedDisabled, "selected-disabled"}};
    for (const auto& [icon, state] : icons)
        button.setIcon(icon, image(kind + "-" + state + "-icon"));
    button.setLabelFormat(deviceFormat());
    button.setDisabledLabelFormat(deviceFormat(DISABLED_TEXT_COLOR));
    button.setHorizontalAlign(kit::HorizontalAlign::Left);
    button.setVerticalAlign(kit::VerticalAlign::Middle);
    button.setGap(4);
}

// Bars

void VuzoDesktopTheme::setUpRanges()
{
    setUp<kit::Slider>([this](kit::Slider& slider) { dressSlider(slider); });
    setUp<kit::ProgressBar>([this](kit::ProgressBar& bar) { dressProgressBar(bar); });
    setUp<kit::SimpleScrollBar>([this](kit::SimpleScrollBar& bar) { dressScrollBar(bar); });
    setUp<kit::ScrollBar>([this](kit::ScrollBar& bar) {
        for (kit::Button* end : {&bar.decrementButton(), &bar.incrementButton()}) { // they take space, but show nothing
            auto clear = make<display::Quad>(1, 1);
            clear->setAlpha(0);
            end->setSkin(ButtonSkin::Default, clear);
        }
        dressScrollBar(bar);
    });
}

void VuzoDesktopTheme::dressSlider(kit::Slider& slider) const
{
    const bool isVertical = slider.direction() == kit::Direction::Vertical;
    const double overhang = -_atlas->texture("vslider-thumb-up-skin")->height() / 2;
    slider.setMinimumPadding(overhang);
    slider.setMaximumPadding(overhang);
    const std::string thumb = isVertical ? "vslider-thumb-" : "hslider-thumb-";
    constexpr std::pair<ButtonSkin, const char*> skins[] = {{ButtonSkin::Default, "up-skin"}, {ButtonSkin::Hover, "hover-skin"},
        {ButtonSkin::Down, "down-skin"}, {ButtonSkin::Disabled, "disabled-skin"}};
    for (const auto& [skin, name] : skins)
        slider.thumb().setSkin(skin, image(thumb + name));
    slider.minimumTrack().setSkin(ButtonSkin::Default, make<kit::Scale3Image>(isVertical ? _verticalTrack : _horizontalTrack));
}

void VuzoDesktopTheme::dressProgressBar(kit::ProgressBar& bar) const
{
    auto background = make<kit::Scale9Image>(_border);
    background->setWidth(background->height() * 30);
    bar.setBackgroundSkin(background);
    bar.setFillSkin(image("progress-bar-fill-skin"));
    bar.setPadding({1, 1, 1, 1});
}

void VuzoDesktopTheme::dressScrollBar(kit::PagedRange& bar)
{
    const bool isVertical = bar.direction() == kit::Direction::Vertical;
    if (isVertical)
        bar.thumb().setHorizontalAlign(kit::HorizontalAlign::Left);
    else
        bar.thumb().setVerticalAlign(kit::VerticalAlign::Top);
    bar.thumb().setPadding(isVertical ? kit::Padding{0, 0, 0, 4} : kit::Padding{4, 0, 0, 0});
    if (_commonSheet && _commonSheet->textureAtlas())
        return dressFromSheet(bar);
    _waitingBars.emplace_back(&bar);
    if (!_commonSheet)
        _commonSheet = resources::ResourceManager::instance().loadResource<resources::resourceTypes::TextureAtlasResource>(
            {"images2/Common.webp", "images2/Common.json"}, bind(&VuzoDesktopTheme::dressWaitingBars));
}

void VuzoDesktopTheme::dressWaitingBars()
{
    for (const Weak<kit::PagedRange>& bar : std::exchange(_waitingBars, {})) {
        if (bar)
            dressFromSheet(*bar);
    }
}

void VuzoDesktopTheme::dressFromSheet(kit::PagedRange& bar) const
{
    const display::TextureAtlas& sheet = *_commonSheet->textureAtlas();
    auto dress = [&](kit::Button& part, std::string_view name) {
        const Ref<display::Texture> texture = sheet.texture(name);
        if (!texture || part.skin(ButtonSkin::Default)) // another skin may have been set before the atlas was loaded
            return;
        auto skin = make<kit::Scale9Image>(make<kit::Scale9Textures>(texture, sheet.scale9(name).value_or(Rect())));
        skin->setSmoothing(display::Smoothing::None);
        part.setSkin(ButtonSkin::Default, skin);
    };
    dress(bar.thumb(), "Common/ScrollBarKnob2");
    if (auto* whole = dynamic_cast<kit::ScrollBar*>(&bar))
        dress(whole->minimumTrack(), "Common/ScrollBarBody2");
    bar.invalidate(); // its scroller must reserve space for it
}

// Scrollers

void VuzoDesktopTheme::setUpScrollers()
{
    auto bar = [](kit::Direction direction) {
        return [direction]() -> Ref<kit::PagedRange> {
            auto made = make<kit::ScrollBar>();
            made->setDirection(direction);
            return made;
        };
    };
    auto dress = [bar](kit::Scroller& scroller) {
        scroller.setHorizontalScrollBarFactory(bar(kit::Direction::Horizontal));
        scroller.setVerticalScrollBarFactory(bar(kit::Direction::Vertical));
        scroller.setInteractionMode(kit::InteractionMode::Mouse);
        scroller.setScrollBarDisplayMode(kit::ScrollBarDisplayMode::Fixed);
        scroller.setHorizontalScrollPolicy(kit::ScrollPolicy::Auto);
        scroller.setVerticalScrollPolicy(kit::ScrollPolicy::Auto);
    };
    setUpEach<kit::ScrollContainer, ZAZList, ZAZVerticalList, ZAZHorizontalList, ZAZTiledList, ZAZTiledColumnsList,
        ZAZTiledRowsList>(dress);
    setUp<kit::List>([dress](kit::List& list) {
        dress(list);
        list.setPadding({1, 1, 1, 1});
    });
    setUp<kit::ScrollText>([dress](kit::ScrollText& text) {
        dress(text);
        text.setTextFormat(deviceFormat());
        text.setPadding({8, 8, 8, 8});
    });
}

// Rows and lists

void VuzoDesktopTheme::setUpRows()
{
    setUpFamily<kit::DefaultItemRenderer>([this](kit::DefaultItemRenderer& row) {
        using Row = kit::DefaultItemRenderer;
        row.setSkin(Row::Up, image("item-renderer-up-skin"));
        row.setSkin(Row::Hover, image("item-renderer-hover-skin"));
        row.setSkin(Row::Down, image("item-renderer-selected-up-skin"));
        row.setSkin(Row::Selected, image("item-renderer-selected-up-skin"));
        for (kit::TextRenderer* text : {&row.textRenderer(), &row.accessoryRenderer()}) {
            text->setTextFormat(deviceFormat());
            text->setDisabledTextFormat(deviceFormat(DISABLED_TEXT_COLOR));
        }
        row.setPadding({2, 6, 2, 6});
        row.setGap(2);
        row.setMinWidth(22);
        row.setMinHeight(22);
        row.more = _atlas->texture("list-accessory-drill-down-icon");
        row.makePicture = [this, &row](const std::string& address) {
            auto picture = make<ZAZImage>();
            picture->setHeight(18);
            picture->setImageUrl(address, bind([row = Weak(&row)] { // the width is known only now
                if (row)
                    row->invalidate();
            }));
            return picture;
        };
    });
    setUp<kit::GroupedItemRenderer>([this](kit::GroupedItemRenderer& row) {
        row.setSkin(
            kit::DefaultItemRenderer::Heading, make<kit::Scale9Image>(sliced("grouped-list-header-background-skin", headerGrid)));
        row.setMinHeadingHeight(18);
    });
    setUp<kit::GroupedList>([this](kit::GroupedList& list) {
        list.setBackgroundSkin(make<kit::Scale9Image>(_border));
        list.setPadding({1, 1, 1, 1});
    });
    setUp<kit::PickerList>([this](kit::PickerList& picker) {
        picker.list().setBackgroundSkin(make<kit::Scale9Image>(_border));
        picker.list().setPadding({1, 1, 1, 1});
        picker.list().setMaxHeight(110);
    });
    setUp<kit::List>("pickerList-list", [](kit::List&) {}); // the picker list sets its look
    setUp<kit::Button>("pickerList-button", [this](kit::Button& button) {
        dressButton(button);
        constexpr std::pair<ButtonIcon, const char*> icons[] = {{ButtonIcon::Default, "up"}, {ButtonIcon::Hover, "hover"},
            {ButtonIcon::Down, "down"}, {ButtonIcon::Disabled, "disabled"}};
        for (const auto& [icon, state] : icons)
            button.setIcon(icon, image("picker-list-" + std::string(state) + "-icon"));
        button.setGap(std::numeric_limits<double>::infinity());
        button.setHorizontalAlign(kit::HorizontalAlign::Left);
        button.setIconPosition(kit::IconPosition::Right);
        button.setPadding({2, 6, 2, 10});
    });
}

void VuzoDesktopTheme::setUpPanels()
{
    setUpFamily<kit::Screen>([this](kit::Screen& screen) { screen.originalDPI = originalDPI(); });
    setUp<kit::Header>([this](kit::Header& header) {
        header.setBackgroundSkin(make<kit::Scale9Image>(sliced("header-background-skin", headerGrid)));
        header.titleRenderer().setTextFormat(deviceFormat());
        header.setPadding({2, 6, 2, 6});
    });
    setUp<kit::Callout>([this](kit::Callout& callout) {
        callout.setBackgroundSkin(make<kit::Scale9Image>(sliced("panel-background-skin", {6, 6, 2, 2})));
        using Side = kit::Callout::Side;
        for (Side side : {Side::Top, Side::Right, Side::Bottom, Side::Left}) { // space for an arrow that is invisible
            auto clear = make<display::Quad>(8, 8);
            clear->setAlpha(0);
            callout.setArrowSkin(side, clear);
        }
        callout.setPadding({6, 10, 6, 10});
        callout.stagePadding = 16;
    });
    setUp<kit::ButtonGroup>([](kit::ButtonGroup& group) { group.setGap(4); });
    setUp<kit::PageIndicator>([this](kit::PageIndicator& indicator) {
        auto symbol
            = [this](const char* name) { return [texture = _atlas->texture(name)] { return make<display::Image>(texture); }; };
        indicator.setSymbols(symbol("page-indicator-normal-skin"), symbol("page-indicator-selected-skin"));
        indicator.setGap(12);
        indicator.setPadding({12, 12, 12, 12});
        indicator.setMinTouchWidth(12);
        indicator.setMinTouchHeight(12);
    });
    setUp<kit::ToggleSwitch>([](kit::ToggleSwitch& toggle) {
        for (kit::TextRenderer* text : {&toggle.onRenderer(), &toggle.offRenderer()}) {
            text->setTextFormat(deviceFormat());
            text->setDisabledTextFormat(deviceFormat(DISABLED_TEXT_COLOR));
        }
    });
    setUp<kit::Button>("toggleSwitch-onTrack", [this](kit::Button& track) {
        track.setSkin(ButtonSkin::Default, make<kit::Scale9Image>(sliced("button-selected-up-skin", {6, 6, 52, 10})));
    });
    setUp<kit::Button>("toggleSwitch-thumb", [this](kit::Button& thumb) {
        dressButton(thumb);
        const double side = _atlas->texture("button-up-skin")->height();
        thumb.setSkin(ButtonSkin::Default, make<kit::Scale9Image>(sliced("button-up-skin", {6, 6, 70, 10})));
        thumb.setSize(side, side);
    });
}

}
