#pragma once
#include "display/TextureAtlas.h"
#include "kit/Button.h"
#include "kit/Theme.h"
#include "resources/ResourceRef.h"

namespace kit {
class Label;
class PagedRange;
class ProgressBar;
class Scale3Textures;
class Scale9Textures;
class Scroller;
class Slider;
class TextInput;
}

namespace ui::theme {

// What the controls of the game look like before anybody says more. Layouts speak later, so their values count.
class VuzoDesktopTheme : public kit::Theme {
public:
    static constexpr const char* DEFAULT_FONT = "MyriadProCondensed";
    static constexpr Color PRIMARY_TEXT_COLOR = 0xFFFFFF, DISABLED_TEXT_COLOR = 0xC8C8C8;
    static bool UseEmbeddedFonts; // false: the device's own, for languages whose letters ours lack

    VuzoDesktopTheme(display::Container& root, Ref<display::TextureAtlas> atlas);

protected:
    void disposing() override;

private:
    void setUpTexts();
    void setUpButtons();
    void setUpRanges();
    void setUpScrollers();
    void setUpRows();
    void setUpPanels();
    template <class... C, class F> void setUpEach(F function) { (setUp<C>(function), ...); }

    void dressButton(kit::Button&) const;
    void dressChoice(kit::Button&, const std::string& kind) const;
    void dressSlider(kit::Slider&) const;
    void dressInput(kit::TextInput&) const;
    void dressProgressBar(kit::ProgressBar&) const;

    // Scroll bars wear pictures of the game's common sheet, as soon as that is there.
    void dressScrollBar(kit::PagedRange&);
    void dressWaitingBars();
    void dressFromSheet(kit::PagedRange&) const;

    Ref<display::DisplayObject> image(std::string_view name) const;
    Ref<kit::Scale9Textures> sliced(std::string_view name, const Rect& grid) const;

    const Ref<display::TextureAtlas> _atlas;
    const Ref<kit::Scale9Textures> _input, _disabledInput, _border;
    const Ref<kit::Scale3Textures> _horizontalTrack, _verticalTrack;
    resources::ResourceRef<resources::resourceTypes::TextureAtlasResource> _commonSheet;
    std::vector<Weak<kit::PagedRange>> _waitingBars;
};

}
