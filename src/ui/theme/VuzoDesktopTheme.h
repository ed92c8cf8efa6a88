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

// The default look of the game's controls. Layouts are applied later, so their values replace these.
class VuzoDesktopTheme : public kit::Theme {
public:
    static constexpr const char* DEFAULT_FONT = "MyriadProCondensed";
    static constexpr Color BACKGROUND_COLOR = 0x000000, PRIMARY_TEXT_COLOR = 0xFFFFFF, DISABLED_TEXT_COLOR = 0xC8C8C8;
    static bool UseEmbeddedFonts; // false: use the device's fonts, for languages whose letters the game's fonts lack

    VuzoDesktopTheme(display::Container& root, Ref<display::TextureAtlas> atlas);
    double originalDPI() const; // the density for which its sizes are meant: the device's own
    static constexpr bool scaleToDPI = false; // all sizes are points of the stage, whatever the density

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

    // Sets the pictures of scroll bars when the common atlas is loaded.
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
