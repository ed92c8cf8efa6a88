#pragma once
#include "base/Numbers.h"
#include "core/Expression.h"
#include "reflect/Names.h"
#include <array>
#include <memory>
#include <optional>

class Class;

namespace viewLayout {

// The keys of a control that the layout engine itself reads. Each of them can have variants for devices.
enum class Key : uint8_t {
    IncludeInLayout,
    DelayLayout,
    Repeat,
    X,
    Left,
    Right,
    HorizontalCenter,
    Y,
    Top,
    Bottom,
    VerticalCenter,
    Width,
    Height,
    ListWidth,
    ListHeight,
    MinWidth,
    MinHeight,
    MaxWidth,
    MaxHeight,
    AspectRatio,
    Scale,
    ScaleX,
    ScaleY,
    ScaleMode,
    Pivot,
    PivotX,
    PivotY,
    Rotation,
    TextureScale,
    Gap,
    PaddingLeft,
    PaddingTop,
    PaddingRight,
    PaddingBottom,
    TextureId,
    TextureAtlasId,
    FontId,
    IconId,
    IconScale,
    DefaultTextureId,
    HoverTextureId,
    DownTextureId,
    DisabledTextureId,
    DefaultSelectedTextureId,
    SelectedHoverTextureId,
    SelectedDownTextureId,
    SelectedDisabledTextureId,
    BackgroundTextureId,
    BackgroundFocusedTextureId,
    BackgroundDisabledId,
    OnTextureId,
    OffTextureId,
    FillTextureId,
    DefaultIconId,
    DefaultSelectedIconId,
    UpIconId,
    DownIconId,
    HoverIconId,
    DisabledIconId,
    SelectedUpIconId,
    SelectedDownIconId,
    SelectedHoverIconId,
    SelectedDisabledIconId,
    ThumbWidth,
    ThumbHeight,
    MinimumTrackTextureId
};

// The value of a key on this device, parsed once.
struct Setting {
    enum Form : uint8_t { Absent, Number, Percent, Inches, Reference, Calculated, Text };

    Form form = Absent;
    // Whether the key counts as given. If the plain key is null, it doesn't, even if a variant has a value.
    bool isPresent = false;
    double number = unset; // 0.5 for "50%"; unset for texts that aren't numbers
    Value value;
    std::shared_ptr<const validator::Name> name; // for Reference
    std::shared_ptr<const validator::Expression> expression;

    explicit operator bool() const { return isPresent; }
};

// An entry of a layout, from which any number of controls can be created. It never changes.
struct LayoutEntry {
    std::string id, name, group, layer;
    std::string typeName;
    const Class* type = nullptr; // null if the class is unknown
    double depth = unset;
    Value context; // a map, or undefined
    Value config; // all keys, after styles and overrides
    std::vector<LayoutEntry> children;

    const Setting& operator[](Key key) const { return _settings[_places[size_t(key)]]; }
    // The part of the config for which objects of this class have fields.
    const Value& fieldsOf(const Class&) const;

private:
    friend class LayoutLibrary;
    std::vector<Setting> _settings{1}; // the first one is used for all missing keys
    std::array<uint8_t, size_t(Key::MinimumTrackTextureId) + 1> _places{};
    mutable const Class* _fieldsOf = nullptr;
    mutable Value _fields;
};

}
template <>
inline constexpr auto Names<viewLayout::Key> = texts("includeInLayout", "delayLayout", "repeat", "x", "left", "right",
    "horizontalCenter", "y", "top", "bottom", "verticalCenter", "width", "height", "listWidth", "listHeight", "minWidth",
    "minHeight", "maxWidth", "maxHeight", "aspectRatio", "scale", "scaleX", "scaleY", "scaleMode", "pivot", "pivotX", "pivotY",
    "rotation", "textureScale", "gap", "paddingLeft", "paddingTop", "paddingRight", "paddingBottom", "textureId",
    "textureAtlasId", "fontId", "iconId", "iconScale", "defaultTextureId", "hoverTextureId", "downTextureId", "disabledTextureId",
    "defaultSelectedTextureId", "selectedHoverTextureId", "selectedDownTextureId", "selectedDisabledTextureId",
    "backgroundTextureId", "backgroundFocusedTextureId", "backgroundDisabledId", "onTextureId", "offTextureId", "fillTextureId",
    "defaultIconId", "defaultSelectedIconId", "upIconId", "downIconId", "hoverIconId", "disabledIconId", "selectedUpIconId",
    "selectedDownIconId", "selectedHoverIconId", "selectedDisabledIconId", "thumbWidth", "thumbHeight", "minimumTrackTextureId");
