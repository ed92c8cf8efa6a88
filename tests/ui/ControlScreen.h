#pragma once
#include "app/Features.h"
#include "display/text/BitmapFont.h"
#include "server/StatsController.h"
#include "support/Fonts.h"
#include "texts/I18NManager.h"
#include "viewLayout/LayoutScreen.h"

// A view with the game's own controls, in English.
struct ControlScreen : LayoutScreen {
    explicit ControlScreen(Size pixels = {1024, 768})
        : LayoutScreen(util::DEVICE_PROFILE_IPAD, pixels)
    {
        addTestFonts(display::Fonts::current());
        features::installLanguages(*this);
        features::installUi(*this);
        texts().setBundles(json::read(R"({"UI": {"settingsON": "ON", "settingsOFF": "OFF", "chips": "{0,number} chips",
            "logo": "image:logo it", "broken": "image:logo"}})"));
    }
    util::i18n::I18NManager& texts() { return injector.get<util::i18n::I18NManager>(); }

    template <class T, class... A> Ref<T> add(A&&... arguments)
    {
        auto made = make<T>(std::forward<A>(arguments)...);
        view->addChild(made);
        return made;
    }
    static Ref<display::Texture> texture(int width, int height, Color color = 0xFFFFFF)
    {
        display::Bitmap bitmap(width, height);
        for (int y = 0; y < height; ++y)
            std::ranges::fill(bitmap.row(y), display::Pixel::of(color));
        return display::Texture::fromBitmap(bitmap);
    }
};

// A bitmap font like the packer's: digits, "," and "." of the same width, 20 pixels high.
inline Ref<display::BitmapFont> testFont(int width = 10)
{
    std::string characters;
    const std::string_view letters = " 0123456789,.";
    for (size_t i = 0; i < letters.size(); ++i) {
        characters += "<char id=\"" + std::to_string(int(letters[i])) + "\" x=\"" + std::to_string(int(i) * width)
            + "\" y=\"0\" width=\"" + std::to_string(letters[i] == ' ' ? 0 : width)
            + "\" height=\"20\" xoffset=\"0\" yoffset=\"2\" xadvance=\"" + std::to_string(width) + "\"/>";
    }
    return make<display::BitmapFont>(ControlScreen::texture(int(letters.size()) * width, 20),
        "<font><info size=\"20\"/><common lineHeight=\"24\" base=\"18\" scaleW=\""
            + std::to_string(letters.size() * size_t(width)) + "\" scaleH=\"20\" pages=\"1\"/><chars>" + characters
            + "</chars></font>");
}
