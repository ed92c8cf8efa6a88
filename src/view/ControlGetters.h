#pragma once
#include "display/Forward.h"
#include <string_view>

namespace kit {
class Label;
class Scale3Image;
class Scale9Image;
class ScrollContainer;
class Slider;
class TextInput;
class TiledImage;
}
namespace ui::controls {
class AnimatedDisplayObjectContainer;
class AnimatedLabel;
class LayoutGroup;
class LocLabel;
class Scale9TiledImage;
class VAVIvade;
class ZAZButton;
class ZAZHorizontalList;
class ZAZImage;
class ZAZList;
class ZAZParticleSystem;
class ZAZTextInput;
class ZAZTiledColumnsList;
class ZAZTiledRowsList;
class ZAZToggleSwitch;
class ZAZTooltipButton;
class ZAZVerticalList;
}

namespace view {

namespace controls = ui::controls;

// Without a control, these do nothing. The text is shown as it is, also on labels and buttons that translate.
void setShown(display::DisplayObject*, bool isShown);
void write(display::DisplayObject*, std::string_view text);

// Access to the controls of a layout by id and type: getButton("close"). Null if the control is missing or has another type; a
// missing one is logged, unless dontWarn is set. Include the header of the control's class. Views, mediators and list rows derive
// from this class; their layout() is searched.
template <class Owner> class ControlGetters {
    template <class T> T* as(display::DisplayObject* control) const { return dynamic_cast<T*>(control); }
    auto& asked() const { return static_cast<const Owner*>(this)->layout(); }
    using Id = std::string_view;

public:
    template <class T> T* getControl(std::string_view id, bool dontWarn = false, int index = -1) const
    {
        return as<T>(asked().getControl(id, dontWarn, index));
    }
    auto getControl(std::string_view id, bool dontWarn = false, int index = -1) const
    {
        return asked().getControl(id, dontWarn, index);
    }
    template <class T> T* getFromGroup(std::string_view group, int index, bool dontWarn = false) const
    {
        return as<T>(asked().getControlFromGroup(group, index, dontWarn));
    }
    auto getControlFromGroup(std::string_view group, int index, bool dontWarn = false) const
    {
        return asked().getControlFromGroup(group, index, dontWarn);
    }
    int getControlGroupLength(std::string_view group) const { return asked().getControlGroupLength(group); }
    bool hasControl(std::string_view id) const { return asked().hasControl(id); }

    // Show or hide a control, or write on it. "IfThere": the layout may lack it, which isn't logged.
    void setShown(Id id, bool isShown) const { view::setShown(getControl(id), isShown); }
    void setShownIfThere(Id id, bool isShown) const { view::setShown(getControl(id, true), isShown); }
    static void setShown(display::DisplayObject* control, bool isShown) { view::setShown(control, isShown); }
    void write(Id id, std::string_view text) const { view::write(getControl(id), text); }
    void writeIfThere(Id id, std::string_view text) const { view::write(getControl(id, true), text); }
    static void write(display::DisplayObject* control, std::string_view text) { view::write(control, text); }

    // The common types. The functions for groups take the group and the index of the member.
    auto getDisplayObject(Id id) const { return getControl(id); }
    auto getButton(Id id, bool dontWarn = false) const { return getControl<controls::ZAZButton>(id, dontWarn); }
    auto getTooltipButton(Id id) const { return getControl<controls::ZAZTooltipButton>(id); }
    auto getToggleSwitch(Id id, bool dontWarn = false) const { return getControl<controls::ZAZToggleSwitch>(id, dontWarn); }
    auto getSlider(Id id, bool dontWarn = false) const { return getControl<kit::Slider>(id, dontWarn); }

    auto getLabel(Id id, bool dontWarn = false) const { return getControl<kit::Label>(id, dontWarn); }
    auto getLocLabel(Id id, bool dontWarn = false) const { return getControl<controls::LocLabel>(id, dontWarn); }
    auto getAnimatedLabel(Id id, bool dontWarn = false) const { return getControl<controls::AnimatedLabel>(id, dontWarn); }
    auto getTextInput(Id id, bool dontWarn = false) const { return getControl<kit::TextInput>(id, dontWarn); }
    auto getZAZTextInput(Id id) const { return getControl<controls::ZAZTextInput>(id); }

    auto getImage(Id id, bool dontWarn = false) const { return getControl<display::Image>(id, dontWarn); }
    auto getZAZImage(Id id, bool dontWarn = false) const { return getControl<controls::ZAZImage>(id, dontWarn); }
    auto getScale3Image(Id id) const { return getControl<kit::Scale3Image>(id); }
    auto getScale9Image(Id id, bool dontWarn = false) const { return getControl<kit::Scale9Image>(id, dontWarn); }
    auto getScale9TiledImage(Id id, bool dontWarn = false) const { return getControl<controls::Scale9TiledImage>(id, dontWarn); }
    auto getTiledImage(Id id) const { return getControl<kit::TiledImage>(id); }
    auto getQuad(Id id) const { return getControl<display::Quad>(id); }
    auto getVAVIvade(Id id) const { return getControl<controls::VAVIvade>(id); }
    auto getZAZParticleSystem(Id id) const { return getControl<controls::ZAZParticleSystem>(id); }

    auto getLayoutGroup(Id id, bool dontWarn = false) const { return getControl<controls::LayoutGroup>(id, dontWarn); }
    auto getSprite(Id id, bool dontWarn = false) const { return getControl<display::Container>(id, dontWarn); }
    auto getAnimatedDisplayObjectContainer(Id id) const { return getControl<controls::AnimatedDisplayObjectContainer>(id); }
    auto getScrollContainer(Id id, bool dontWarn = false) const { return getControl<kit::ScrollContainer>(id, dontWarn); }
    auto getList(Id id, bool dontWarn = false) const { return getControl<controls::ZAZList>(id, dontWarn); }
    auto getVerticalList(Id id, bool dontWarn = false) const { return getControl<controls::ZAZVerticalList>(id, dontWarn); }
    auto getHorizontalList(Id id, bool dontWarn = false) const { return getControl<controls::ZAZHorizontalList>(id, dontWarn); }
    auto getTiledRowsList(Id id) const { return getControl<controls::ZAZTiledRowsList>(id); }
    auto getTiledColumnsList(Id id) const { return getControl<controls::ZAZTiledColumnsList>(id); }

    auto getButtonFromGroup(Id id, int i, bool dontWarn = false) const
    {
        return getFromGroup<controls::ZAZButton>(id, i, dontWarn);
    }
    auto getTooltipButtonFromGroup(Id id, int i, bool dontWarn = false) const
    {
        return getFromGroup<controls::ZAZTooltipButton>(id, i, dontWarn);
    }
    auto getLabelFromGroup(Id id, int i, bool dontWarn = false) const { return getFromGroup<kit::Label>(id, i, dontWarn); }
    auto getLocLabelFromGroup(Id id, int i, bool dontWarn = false) const
    {
        return getFromGroup<controls::LocLabel>(id, i, dontWarn);
    }
    auto getImageFromGroup(Id id, int i, bool dontWarn = false) const
    {
        return getFromGroup<controls::ZAZImage>(id, i, dontWarn);
    }
    auto getLayoutGroupFromGroup(Id id, int i, bool dontWarn = false) const
    {
        return getFromGroup<controls::LayoutGroup>(id, i, dontWarn);
    }
    auto getSpriteFromGroup(Id id, int i) const { return getFromGroup<display::Container>(id, i); }
    auto getQuadFromGroup(Id id, int i) const { return getFromGroup<display::Quad>(id, i); }
    auto getScale3ImageFromGroup(Id id, int i) const { return getFromGroup<kit::Scale3Image>(id, i); }
    auto getScale9ImageFromGroup(Id id, int i) const { return getFromGroup<kit::Scale9Image>(id, i); }
    auto getScale9TiledImageFromGroup(Id id, int i) const { return getFromGroup<controls::Scale9TiledImage>(id, i); }
    auto getZAZParticleSystemFromGroup(Id id, int i) const { return getFromGroup<controls::ZAZParticleSystem>(id, i); }
};

}
