#include "display/text/GradientFill.h"
#include "display/text/TextEffects.h"
#include "display/text/TextField.h"
#include "kit/GroupedList.h"
#include "kit/PageIndicator.h"
#include "kit/Panels.h"
#include "kit/Services.h"
#include "kit/TextEditor.h"
#include "kit/TextInput.h"
#include "kit/ToggleSwitch.h"
#include "support/Pictures.h"
#include "ui/ControlScreen.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/ZAZTextInput.h"
#include "ui/controls/ZAZTooltipButton.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"
#include "viewLayout/SampleBundle.h"
#include <fstream>

using namespace ui::controls;

namespace {

Ref<display::TextFormat> format(double size, bool bold = false)
{
    return make<display::TextFormat>(
        display::TextSettings{.font = "MyriadProCondensed", .size = size, .color = 0xF4F1E4, .bold = bold});
}

class GalleryTheme : public kit::Theme {
public:
    explicit GalleryTheme(display::Container& root)
        : Theme(root)
    {
        kit::Services::current().makeTextRenderer = []() -> Ref<kit::TextRenderer> {
            auto renderer = make<text::ZAZTextFieldTextRenderer>();
            renderer->setEmbedFonts(true);
            return renderer;
        };
        setUp<LocLabel>([](LocLabel& label) { label.textRenderer().setTextFormat(format(20)); });
        setUp<LocLabel>("title", [](LocLabel& label) { label.textRenderer().setTextFormat(format(58, true)); });
        setUp<kit::Label>([](kit::Label& label) { label.textRenderer().setTextFormat(format(16)); });
        setUpFamily<ZAZButton>([](ZAZButton& button) {
            button.setLabelFormat(format(22, true));
            button.setDisabledLabelFormat(make<display::TextFormat>(
                display::TextSettings{.font = "MyriadProCondensed", .size = 22, .color = 0xC8C8C8, .bold = true}));
            button.setPadding({2, 10, 4, 10});
        });
        setUpFamily<kit::DefaultItemRenderer>([](kit::DefaultItemRenderer& row) {
            for (kit::TextRenderer* text : {&row.textRenderer(), &row.accessoryRenderer()})
                text->setTextFormat(format(16));
        });
        setUp<kit::Header>([](kit::Header& header) { header.titleRenderer().setTextFormat(format(18, true)); });
        setUp<kit::Button>([](kit::Button& button) { button.setLabelFormat(format(18, true)); });
        setUp<kit::Button>("pickerList-button", [](kit::Button& button) { button.setLabelFormat(format(20, true)); });
        setUp<kit::PageIndicator>([](kit::PageIndicator& indicator) {
            auto dot = [](Color color) { return [color] { return make<display::Quad>(10, 10, color); }; };
            indicator.setSymbols(dot(0x8FA39B), dot(0xF2C14E));
        });
        setUp<kit::Button>("toggleSwitch-onTrack",
            [](kit::Button& track) { track.setSkin(kit::ButtonSkin::Default, make<display::Quad>(10, 10, 0x8FA39B)); });
        setUp<kit::Button>("toggleSwitch-thumb",
            [](kit::Button& thumb) { thumb.setSkin(kit::ButtonSkin::Default, make<display::Quad>(26, 26, 0xF2C14E)); });
        setUp<kit::ToggleSwitch>([](kit::ToggleSwitch& toggle) {
            for (kit::TextRenderer* text : {&toggle.onRenderer(), &toggle.offRenderer()})
                text->setTextFormat(format(14, true));
        });
        setUp<ZAZTextInput>([](ZAZTextInput& input) { input.editor().setTextFormat(format(20)); });
    }
};

// Draws golden digits like those of the packer.
Ref<display::BitmapFont> paintFont(ControlScreen& screen)
{
    constexpr int width = 44, height = 70, scale = 2;
    const std::string_view letters = " 0123456789,";
    display::Bitmap sheet(int(letters.size()) * width * scale, height * scale);
    std::string characters;
    for (size_t i = 0; i < letters.size(); ++i) {
        auto tile = make<display::Container>();
        auto frame = make<display::Quad>(width, height);
        frame->setAlpha(0);
        tile->addChild(frame);
        auto letter = make<display::TextField>();
        letter->setFormat({.font = "MyriadProCondensed", .size = 50, .bold = true});
        letter->setPasses({{.beforeFilters = {},
            .gradient = display::GradientFill{.stops = {{0xFFF6D8, 1, 60}, {0xF2C14E, 1, 130}, {0xA8641B, 1, 210}}},
            .afterFilters = {make<display::GlowFilter>(0x4A1708, 1, 3, 3, 8)}}});
        letter->setText(letters.substr(i, 1));
        letter->setX(4);
        letter->setY(4);
        tile->addChild(letter);
        sheet.draw(
            screen.display->picture({.of = tile.get(), .scale = scale}), display::Transform::moved(double(i) * width * scale, 0));
        const int advance = int((letter->textWidth() + 1) * scale);
        characters += "<char id=\"" + std::to_string(int(letters[i])) + "\" x=\"" + std::to_string(int(i) * width * scale)
            + "\" y=\"0\" width=\"" + std::to_string(width * scale) + "\" height=\"" + std::to_string(height * scale)
            + "\" xoffset=\"-8\" yoffset=\"0\" xadvance=\"" + std::to_string(advance) + "\"/>";
    }
    return make<display::BitmapFont>(display::Texture::fromBitmap(sheet, {.scale = scale}),
        "<font><info size=\"50\"/><common lineHeight=\"140\" base=\"110\" pages=\"1\"/><chars>" + characters + "</chars></font>");
}

}

TEST(Gallery, ShowsTheGamesControlsInTheirStates)
{
    ControlScreen screen;
    auto theme = screen.injector.make<GalleryTheme>(screen.stage());
    screen.texts().setBundles(
        json::read(R"({"UI": {"play": "Play", "long": "Invite your friends", "tip": "Help", "jackpot": "Jackpot!",
        "balance": "Balance: {0,number}", "sentence": "Collect all six lanterns to open the next harbour"}})"));
    screen.bundle = make<SampleBundle>();
    std::ifstream file("tests/ui/layouts/gallery.json");
    screen.show(std::string(std::istreambuf_iterator<char>(file), {}));
    screen.control<ZAZButton>("hover").setState(kit::ButtonState::Hover);
    screen.control<ZAZButton>("down").setState(kit::ButtonState::Down);
    auto& win = screen.control<OdometerLabel>("win");
    win.setFont(paintFont(screen));
    screen.frames(1);
    win.configureStep(1, 1);
    win.forceValue(28'499);
    win.setTargetValue(28'500);
    screen.frames(20);
    screen.stage().setSize({956, 585});
    expectPicture(screen.picture({.background = Color(0x16352B)}), "ui/gallery");
    theme->dispose();
}
