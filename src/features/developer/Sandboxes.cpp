#include "chat/ExtendedChatModel.h"
#include "display/Display.h"
#include "display/Touch.h"
#include "kit/Label.h"
#include "kit/ListSource.h"
#include "kit/Slider.h"
#include "kit/TextInput.h"
#include "poker/PokerData.h"
#include "poker/table/TablePanels.h"
#include "time/Tween.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZList.h"
#include "ui/controls/ZAZQuad.h"
#include "view/offerDialog.h"
#include "wiring/Injector.h"

namespace {

using display::EventType;
using display::TouchPhase;

// Opens a palette and takes the colour under the finger, as it appears on the screen. Each new colour sends a Change event.
class ColorPicker : public display::Container {
public:
    ColorPicker(display::Display& display, const Ref<display::DisplayObject>& palette)
        : _display(display)
        , _palette(*palette)
    {
        constexpr double rim = 2.5;
        addChild(make<display::Quad>(palette->width() + 2 * rim, palette->height() + 2 * rim));
        palette->setX(rim);
        palette->setY(rim);
        addChild(palette);
        setVisible(false);
        listen(_palette, EventType::Touch, &ColorPicker::pick);
    }
    Color currentValue;
    void togglePalette() { setVisible(!visible()); }

private:
    void pick(const display::TouchEvent& event)
    {
        const display::Touch* touch = event.touch(&_palette);
        if (!touch || touch->phase() == TouchPhase::Cancelled || !_palette.bounds(&_palette).contains(touch->position(&_palette)))
            return;
        const Point at = touch->position();
        currentValue = _display.picture({.background = _display.stage().color()}).pixel(int(at.x), int(at.y)).color();
        dispatch(EventType::Change);
        if (touch->phase() == TouchPhase::Ended)
            togglePalette();
    }

    display::Display& _display;
    display::DisplayObject& _palette;
};

// Tests colour adjustments on a picture and an area. The unchanged picture is shown beside them.
class ColorTestDialogMediator : public mediator::BaseDialog2ViewMediator {
    static constexpr struct {
        const char *input, *button, *value;
    } colors[] = {{"colorInput", "colorShowPickerBtn", "colorValue"},
        {"multColorInput", "multColorShowPickerBtn", "multColorValue"}, {"tintInput", "tintShowPickerBtn", "tintValue"}};
    static constexpr const char* adjustments[] = {"brightness", "saturation", "hue", "tint"};

    void registerListeners() override
    {
        _image = getZAZImage("variable");
        _area = getControl<ui::controls::ZAZQuad>("testQuad");
        _startColor = _area->color();
        _picker = make<ColorPicker>(*_display, getControl("palette"));
        getControl<display::Container>("paletteParent")->addChild(_picker);
        listen(*_picker, EventType::Change, &ColorTestDialogMediator::picked);
        for (size_t i = 0; i < std::size(colors); ++i) {
            addButtonListeners(colors[i].button, [this, i] {
                _picking = i;
                _picker->togglePalette();
            });
            listen(*getTextInput(colors[i].input), EventType::FocusOut, [this, i] { showColor(i); });
        }
        for (const char* name : adjustments)
            listen(slider(name), EventType::Change, [this, name] { adjust(name); });
        listen(*getTextInput("imageURL"), EventType::FocusOut, &ColorTestDialogMediator::showPicture);
        addButtonListeners("reset", &ColorTestDialogMediator::reset);
        reset();
    }
    kit::Slider& slider(const std::string& name) const { return *getControl<kit::Slider>(name + "Slider"); }
    template <class F> void forBoth(F change)
    {
        change(*_image);
        change(*_area);
    }

    void reset()
    {
        for (const char* name : adjustments)
            slider(name).setValue(0);
        for (const auto& color : colors) {
            getTextInput(color.input)->setText("");
            setContextValue(color.value, _startColor.rgb);
        }
        forBoth([](auto& each) {
            each.setTint(0, 0);
            each.setMultColor(0xFFFFFF);
            each.setBrightness(0);
            each.setSaturation(0);
            each.setHue(0);
        });
        _image->setColor(0xFFFFFF);
        _area->setColor(_startColor);
    }
    std::optional<Color> typed(size_t i) const
    {
        const std::string text = getTextInput(colors[i].input)->text();
        const double number = text.empty() ? unset : readNumber(text);
        return isSet(number) ? std::optional(Color(toUint32(number))) : std::nullopt;
    }
    void showColor(size_t i)
    {
        const auto color = typed(i);
        if (!color)
            return;
        setContextValue(colors[i].value, color->rgb);
        forBoth([&](auto& each) {
            if (i == 0)
                each.setColor(*color);
            else if (i == 1)
                each.setMultColor(*color);
            else
                each.setTint(*color, slider("tint").value());
        });
    }
    void adjust(const std::string& name)
    {
        const double value = slider(name).value();
        setContextValue(name, value);
        if (name == "tint")
            return showColor(2);
        forBoth([&](auto& each) {
            if (name == "brightness")
                each.setBrightness(value);
            else if (name == "saturation")
                each.setSaturation(value);
            else
                each.setHue(value);
        });
    }
    void showPicture()
    {
        auto& input = *getTextInput("imageURL");
        const Ref<display::DisplayObject> found = layout().getImage(input.text());
        if (!found)
            return;
        const auto* plain = dynamic_cast<const display::Image*>(found.get());
        if (!plain) { // it consists of several parts
            input.setText("");
            return input.setPrompt("INVALID ASSET!");
        }
        const Ref<display::Texture> texture = plain->texture();
        for (auto* image : {_image, getZAZImage("constant")}) {
            image->setTexture(texture);
            image->setWidth(texture->width());
            image->setHeight(texture->height());
        }
    }

    void picked()
    {
        std::ostringstream text;
        text << "0x" << std::hex << _picker->currentValue.rgb;
        getTextInput(colors[_picking].input)->setText(text.str());
        showColor(_picking);
    }

    size_t _picking = 0;
    Ref<ColorPicker> _picker;
    Color _startColor;
    ui::controls::ZAZImage* _image = nullptr;
    ui::controls::ZAZQuad* _area = nullptr;
    Inject<display::Display> _display;
};

// Shows how an amount of chips is stacked on a table, from above and in perspective.
class ChipStackMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        auto& slider = *getControl<kit::Slider>("totalValue");
        listen(slider, EventType::Change, &ChipStackMediator::rebuild);
        if (const Ref<kit::Button> thumb = getButton("customThumb")) {
            for (const auto state : {kit::ButtonSkin::Default, kit::ButtonSkin::Hover, kit::ButtonSkin::Down})
                slider.thumb().setSkin(state, thumb);
            slider.invalidate();
        }
        const auto eye = layout().getDataModel<dataModel::poker::PokerTableViewData>("tableViewData");
        if (auto* space = getControl("container3D"); space && eye)
            view().processManager().tweens.add("toPerspective",
                Tween::to(*space, 1, {{"rotationX", eye->rotationX}, {"y", eye->y}, {"z", eye->z}}, {.ease = ease::quadOut}));
        rebuild();
    }
    void rebuild()
    {
        const double value = std::floor(getControl<kit::Slider>("totalValue")->value());
        setContextValue("totalValue", value);
        for (const char* id : {"2D", "3D"}) {
            auto& group = *getControl<display::Container>(id);
            group.removeChildren(0, -1, true);
            build(group, value);
        }
    }
    void build(display::Container& group, double value)
    {
        constexpr double worths[]
            = {100'000'000, 25'000'000, 5'000'000, 1'000'000, 500'000, 100'000, 25'000, 5000, 1000, 500, 100, 25, 5, 1};
        std::vector<std::pair<double, int>> stacks; // value and number of chips, ascending
        for (const double worth : worths) {
            if (const int count = int(std::floor(value / worth))) {
                stacks.insert(stacks.begin(), {worth, count});
                value -= count * worth;
            }
        }
        const size_t front = stacks.size() > 2 ? (stacks.size() + 1) / 2 : stacks.size();
        std::array<Ref<display::Container>, 2> rows;
        for (size_t row = 0; row < rows.size(); ++row) {
            rows[row] = made("chipStackRowStyle", group);
            rows[row]->setX(rows[row]->width() / 2 * double(row));
            rows[row]->setY(rows[row]->x());
        }
        for (size_t i = 0; i < stacks.size(); ++i) {
            const bool isSecondRow = i >= front;
            const Ref<display::Container> stack
                = made("chipStackStyle", *rows[isSecondRow], Value::map({{"stack", i - (isSecondRow ? front : 0)}}));
            for (int number = 0; number < stacks[i].second; ++number) {
                const Ref<display::Container> chip = made("chipStyle", *stack, Value::map({{"chip", number}}));
                auto* image = dynamic_cast<display::Image*>(chip->childByName("chipImage"));
                if (!image)
                    continue;
                image->setTexture(layout().getTexture("Chips/Chip_" + numberText(stacks[i].first)));
                const double room = std::abs(chip->width() - image->width());
                chip->setX(chip->x() + room - random().uniform() * 2 * room);
            }
        }
    }
    // The layout places stacks and chips by their numbers.
    Ref<display::Container> made(const char* style, display::Container& parent, Value numbers = {})
    {
        return Ref(dynamic_cast<display::Container*>(layout().instantiateStyle(style, &parent, numbers).get()));
    }
};

// Tests where the lines of chat messages break, with random texts.
class WordWrapMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        getList("chatMessages")->setDataProvider(_lines);
        auto *sample = getLabel("sandboxLabel"), *stats = getLabel("statsLabel");
        if (sample && stats) {
            constexpr double lineHeight = 40;
            sample->validate();
            stats->setPlainText(std::to_string(std::lround(sample->height() / lineHeight)) + " lines");
        }
        addButtonListeners("addBubbleButton", &WordWrapMediator::addBubble);
        addButtonListeners("addMessageButton", [this] {
            using dataModel::ExtendedChatData;
            const std::string text = "#" + std::to_string(++_counter) + ": " + letters(100 + int(random().uniform() * 100));
            _lines->add(ExtendedChatData::pokerActionOther(ExtendedChatData::plain(text)));
            _lines->add(ExtendedChatData::pokerHandDisplay({"ah", "2h", "3h", "4h", "5h"}));
        });
    }
    void addBubble()
    {
        const auto* make = _injector->find<view::MakeChatBubble>("PokerChatBubbleView");
        if (!make)
            return;
        const auto bubble = (*make)(letters(int(random().uniform() * 100)));
        bubble->setX(500);
        bubble->setY(500);
        view().addChild(bubble);
    }
    std::string letters(int count)
    {
        static constexpr std::string_view alphabet = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPRTUVWYZ"
                                                     "!#$%&'()*+,-./:;<=>?@[]^_`{|}~                 ";
        std::string text;
        while (count-- > 0)
            text += alphabet[size_t(random().uniform() * double(alphabet.size()))];
        return text;
    }

    int _counter = 0;
    Inject<Injector> _injector;
    Ref<kit::ListCollection> _lines = make<kit::ListCollection>();
};

}

namespace features {

void installSandboxes(Kernel& k)
{
    view::offerDialog<ColorTestDialogMediator>(k, "ColorTestDialogView", "dialogs/ColorTestDialogLayout.json");
    view::offerDialog<ChipStackMediator>(k, "ChipStackView", "poker/table/PokerSandboxChipsLayout.json");
    view::offerDialog<mediator::BaseDialog2ViewMediator>(k, "MovingPicturesView", "dialogs/MovingPicturesDialogLayout.json");
    view::offerDialog<WordWrapMediator>(k, "PokerChatWordWrapSandboxView", "poker/frontend/pokerChatWordWrapSandboxLayout.json");
}

}
