#pragma once
#include "base/Numbers.h"
#include "core/Expression.h"
#include "reflect/Names.h"
#include <array>
#include <memory>
#include <optional>

class Class;

namespace viewLayout {

// The keys of a control that the engine itself reads, with their variants.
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

// What an entry gives for one key on this device, read once.
struct Setting {
    enum Form : uint8_t { Absent, Number, Percent, Inches, Reference, Calculated, Text };

    Form form = Absent;
    // Not the same as having a value: a plain null hides the variants from whoever asks whether the key is there.
    bool isPresent = false;
    double number = unset; // 0.5 for "50%"; of a text what it reads as
    Value value;
    std::shared_ptr<const validator::Name> name; // of a reference
    std::shared_ptr<const validator::Expression> expression;

    explicit operator bool() const { return isPresent; }
};

// A control of a layout, ready to be made any number of times. It never changes.
struct LayoutEntry {
    std::string id, name, group, layer;
    std::string typeName;
    const Class* type = nullptr; // none when the game has no such class
    double depth = unset;
    Value context; // a map, or nothing
    Value config; // all keys as styles and overrides have left them
    std::vector<LayoutEntry> children;

    const Setting& operator[](Key key) const { return _settings[_places[size_t(key)]]; }
    // The part of the config that objects of this class have members for.
    const Value& fieldsOf(const Class&) const;

private:
    friend class LayoutLibrary;
    std::vector<Setting> _settings{1}; // the first stands for all keys that are not there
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
