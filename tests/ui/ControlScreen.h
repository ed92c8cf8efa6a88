#pragma once
#include "service/StatsController.h"
#include "support/Fonts.h"
#include "ui/controls/Controls.h"
#include "util/i18n/I18NManager.h"
#include "util/i18n/Translation.h"
#include "viewLayout/LayoutScreen.h"

// A view with the game's controls, in English.
struct ControlScreen : LayoutScreen {
    explicit ControlScreen(Size pixels = {1024, 768})
        : LayoutScreen(util::DEVICE_PROFILE_IPAD, pixels)
    {
        addTestFonts(display::Fonts::current());
        util::i18n::installTranslations(*this);
        ui::installControls(*this);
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
