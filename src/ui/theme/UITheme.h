#pragma once
#include "display/TextureAtlas.h"
#include "kit/Theme.h"

namespace ui::theme {

// A plain look for tools: black letters of a bitmap font, and buttons. The atlas contains "button-up-skin", "button-down-skin"
// and "tahoma30_0", the characters of the font.
class UITheme : public kit::Theme {
public:
    static constexpr int originalDPI = 72;
    static constexpr bool scaleToDPI = false;

    UITheme(display::Container& root, Ref<display::TextureAtlas>, std::string_view fontDescription);
};

}
