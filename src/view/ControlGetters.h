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
class AnimatedLabel;
class LayoutGroup;
class LocLabel;
class Scale9TiledImage;
class ZAZButton;
class ZAZHorizontalList;
class ZAZImage;
class ZAZList;
class ZAZTextInput;
class ZAZTiledColumnsList;
class ZAZTiledRowsList;
class ZAZToggleSwitch;
class ZAZTooltipButton;
class ZAZVerticalList;
}

namespace view {

// Access to the controls of a layout by id and type: getButton("close"). Null if the control is missing or has another type; a
// missing one is logged, unless dontWarn is set. Include the header of the control's class. Views, mediators and list rows derive
// from this class; their layout() is searched.
template <class Owner> class ControlGetters {
    template <class T> T* as(display::DisplayObject* control) const { return dynamic_cast<T*>(control); }
    auto& asked() const { return static_cast<const Owner*>(this)->layout(); }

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

    auto getButton(std::string_view id, bool dontWarn = false) const { return getControl<ui::controls::ZAZButton>(id, dontWarn); }
    auto getLabel(std::string_view id, bool dontWarn = false) const { return getControl<kit::Label>(id, dontWarn); }
    auto getLocLabel(std::string_view id, bool dontWarn = false) const
    {
        return getControl<ui::controls::LocLabel>(id, dontWarn);
    }
    auto getLayoutGroup(std::string_view id, bool dontWarn = false) const
    {
        return getControl<ui::controls::LayoutGroup>(id, dontWarn);
    }
    auto getImage(std::string_view id, bool dontWarn = false) const { return getControl<display::Image>(id, dontWarn); }
    auto getZAZImage(std::string_view id, bool dontWarn = false) const
    {
        return getControl<ui::controls::ZAZImage>(id, dontWarn);
    }
    auto getTextInput(std::string_view id, bool dontWarn = false) const { return getControl<kit::TextInput>(id, dontWarn); }
    auto getList(std::string_view id, bool dontWarn = false) const { return getControl<ui::controls::ZAZList>(id, dontWarn); }
    auto getTiledRowsList(std::string_view id) const { return getControl<ui::controls::ZAZTiledRowsList>(id); }

    auto getButtonFromGroup(std::string_view group, int index, bool dontWarn = false) const
    {
        return getFromGroup<ui::controls::ZAZButton>(group, index, dontWarn);
    }
    auto getLocLabelFromGroup(std::string_view group, int index, bool dontWarn = false) const
    {
        return getFromGroup<ui::controls::LocLabel>(group, index, dontWarn);
    }
};

}
