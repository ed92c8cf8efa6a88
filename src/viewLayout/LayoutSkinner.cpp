#include "viewLayout/LayoutSkinner.h"
#include "base/Error.h"
#include "core/GraphicsUtil.h"
#include "display/Image.h"
#include "kit/Button.h"
#include "kit/ButtonGroup.h"
#include "kit/Label.h"
#include "kit/PickerList.h"
#include "kit/SlicedImage.h"
#include "kit/Slider.h"
#include "kit/TextRenderer.h"
#include "reflect/PropertyRef.h"
#include "viewLayout/LayoutContext.h"
#include "viewLayout/LayoutLibrary.h"

namespace viewLayout {

using display::DisplayObject;
using kit::ButtonIcon;
using kit::ButtonSkin;

namespace {

struct Skin {
    Key key;
    std::string_view property;
};
constexpr Skin skins[] = {
    {Key::DefaultTextureId, "defaultSkin"},
    {Key::HoverTextureId, "hoverSkin"},
    {Key::DownTextureId, "downSkin"},
    {Key::DisabledTextureId, "disabledSkin"},
    {Key::DefaultSelectedTextureId, "defaultSelectedSkin"},
    {Key::SelectedHoverTextureId, "selectedHoverSkin"},
    {Key::SelectedDownTextureId, "selectedDownSkin"},
    {Key::SelectedDisabledTextureId, "selectedDisabledSkin"},
    {Key::BackgroundTextureId, "backgroundSkin"},
    {Key::BackgroundFocusedTextureId, "backgroundFocusedSkin"},
    {Key::BackgroundDisabledId, "backgroundDisabledSkin"},
    {Key::OnTextureId, "onBackground"},
    {Key::OffTextureId, "offBackground"},
    {Key::FillTextureId, "fillSkin"},
};
constexpr Skin icons[] = {
    {Key::DefaultIconId, "defaultIcon"},
    {Key::DefaultSelectedIconId, "defaultSelectedIcon"},
    {Key::UpIconId, "upIcon"},
    {Key::DownIconId, "downIcon"},
    {Key::HoverIconId, "hoverIcon"},
    {Key::DisabledIconId, "disabledIcon"},
    {Key::SelectedUpIconId, "selectedUpIcon"},
    {Key::SelectedDownIconId, "selectedDownIcon"},
    {Key::SelectedHoverIconId, "selectedHoverIcon"},
    {Key::SelectedDisabledIconId, "selectedDisabledIcon"},
};

bool has(const DisplayObject& control, std::string_view property)
{
    const Field* field = control.exactClass().field(property);
    return field && field->isWritable();
}

// If a control refuses its pictures, for instance because its skeleton is missing, the others still get theirs.
bool set(DisplayObject& control, std::string_view property, const Value& value)
{
    try {
        return PropertyRef(control.exactClass(), property).set(control, value);
    } catch (...) {
        report(std::current_exception(), "the pictures of " + control.name());
        return false;
    }
}

Ref<DisplayObject> scaled(Ref<DisplayObject> image, double scale)
{
    if (image && isSet(scale)) {
        image->setScaleX(scale);
        image->setScaleY(scale);
    }
    return image;
}

// Tiled images delay their own layout until the texture is loaded.
void setWaiting(DisplayObject& control, bool isWaiting)
{
    if (has(control, "deferredTexture"))
        set(control, "deferredTexture", isWaiting);
}

Ref<DisplayObject> imageOf(const Ref<Object>& textures)
{
    if (auto* plain = dynamic_cast<display::Texture*>(textures.get()))
        return make<display::Image>(plain);
    if (auto* scale9 = dynamic_cast<kit::Scale9Textures*>(textures.get()))
        return make<kit::Scale9Image>(scale9);
    if (auto* scale3 = dynamic_cast<kit::Scale3Textures*>(textures.get()))
        return make<kit::Scale3Image>(scale3);
    return nullptr;
}

bool isUsable(const Object& textures)
{
    auto* sliced = dynamic_cast<const kit::SlicedTextures*>(&textures);
    return !textures.isDisposed() && (!sliced || !sliced->whole()->isDisposed());
}

// One id names the pictures of all states of a button: "Blue_Big" stands for "Blue_Big_NonFocus", "Blue_Big_Selected" and
// "Blue_Big_Disable".
template <class SetSkin, class SetIcon>
void dress(LayoutSkinner& skinner, const std::string& skin, const std::string& icon, SetSkin setSkin, SetIcon setIcon)
{
    if (!skin.empty()) {
        const Ref<DisplayObject> selected = skinner.image(skin + "_Selected");
        Ref<DisplayObject> disabled = skinner.image(skin + "_Disable");
        if (!disabled && skin.find('_') != skin.npos)
            disabled = skinner.image(skin.substr(0, skin.find('_')) + "_Disable"); // several buttons share it
        setSkin(ButtonSkin::Default, skinner.image(skin + "_NonFocus"));
        setSkin(ButtonSkin::Hover, selected);
        setSkin(ButtonSkin::Down, selected);
        setSkin(ButtonSkin::Disabled, disabled);
    }
    if (!icon.empty()) {
        const Ref<DisplayObject> selected = skinner.image(icon + "_Selected"), plain = skinner.image(icon + "_NonFocus");
        setIcon(ButtonIcon::Default, plain ? plain : selected);
        if (Ref<DisplayObject> disabled = skinner.image(icon + "_Disable"))
            setIcon(ButtonIcon::Disabled, disabled);
        if (selected)
            setIcon(ButtonIcon::Hover, selected);
    }
}

// The value of a key that can have variants for devices.
const Value& forDevice(const Value& config, std::string_view key)
{
    for (const std::string& variant : LayoutLibrary::current().variants()) {
        if (const Value& own = config[std::string(key) + variant]; !own.isNone())
            return own;
    }
    return config[key];
}

bool isNothing(const std::string& id)
{
    return id.empty() || id == "null";
}

}

void LayoutSkinner::addBundle(Ref<LayoutBundle> bundle, bool isFirst)
{
    _bundles.insert(isFirst ? _bundles.begin() : _bundles.end(), std::move(bundle));
    _textures.clear();
}

bool LayoutSkinner::removeBundle(const LayoutBundle& bundle)
{
    _textures.clear();
    return std::erase(_bundles, &bundle) > 0;
}

void LayoutSkinner::clear()
{
    _bundles.clear();
    _textures.clear();
    _deferred.clear();
}

// Finding

Ref<display::Texture> LayoutSkinner::texture(std::string_view id) const
{
    Rect grid;
    for (const Ref<LayoutBundle>& bundle : _bundles) {
        if (Ref<display::Texture> found = bundle->texture(id, grid))
            return found;
    }
    return nullptr;
}

Ref<Object> LayoutSkinner::scaleTextures(std::string_view id)
{
    const std::string key(id);
    if (auto known = _textures.find(key); known != _textures.end()) {
        if (isUsable(*known->second))
            return known->second;
        _textures.erase(known);
    }
    for (const Ref<LayoutBundle>& bundle : _bundles) {
        Rect grid;
        Ref<display::Texture> texture = id.empty() ? nullptr : bundle->texture(id, grid);
        if (!texture)
            continue;
        Ref<Object> found = texture;
        if (grid.width > 0 && grid.height > 0)
            found = make<kit::Scale9Textures>(texture, grid);
        else if (grid.width > 0)
            found = make<kit::Scale3Textures>(texture, grid.x, grid.width);
        else if (grid.height > 0)
            found = make<kit::Scale3Textures>(texture, grid.y, grid.height, kit::Direction::Vertical);
        return _textures[key] = found;
    }
    return nullptr;
}

Ref<DisplayObject> LayoutSkinner::image(std::string_view id)
{
    return imageOf(scaleTextures(id));
}

Ref<display::TextureAtlas> LayoutSkinner::atlas(std::string_view id) const
{
    for (const Ref<LayoutBundle>& bundle : _bundles) {
        if (Ref<display::TextureAtlas> found = bundle->atlas(id))
            return found;
    }
    return nullptr;
}

std::optional<Color> LayoutSkinner::color(std::string_view id) const
{
    for (const Ref<LayoutBundle>& bundle : _bundles) {
        if (std::optional<Color> found = bundle->color(id))
            return found;
    }
    return {};
}

Ref<Object> LayoutSkinner::font(std::string_view name) const
{
    for (const Ref<LayoutBundle>& bundle : _bundles) {
        if (Ref<Object> found = bundle->font(name))
            return found;
    }
    return nullptr;
}

resources::resourceTypes::BaseResource* LayoutSkinner::resource(std::string_view name) const
{
    for (const Ref<LayoutBundle>& bundle : _bundles) {
        if (auto* found = bundle->resource(name))
            return found;
    }
    return nullptr;
}

// Setting now or later

// Replaces an earlier attempt for the same property that is still waiting.
bool LayoutSkinner::attempt(DisplayObject& target, std::string_view property, std::function<bool()> again)
{
    std::erase_if(
        _deferred, [&](const Deferred& each) { return !each.target || (each.target == &target && each.property == property); });
    if (again())
        return true;
    _deferred.push_back({&target, std::string(property), std::move(again)});
    return false;
}

void LayoutSkinner::arrived()
{
    for (Deferred& each : std::exchange(_deferred, {})) {
        if (each.target && !each.again())
            _deferred.push_back(std::move(each));
    }
}

bool LayoutSkinner::skin(DisplayObject& control, std::string_view property, const std::string& textureId)
{
    const bool takesImages = dynamic_cast<kit::Button*>(&control);
    return attempt(control, property, [this, &control, property = std::string(property), textureId, takesImages] {
        const Value found = takesImages ? Value(image(textureId)) : Value(scaleTextures(textureId));
        if (!found.isNone())
            set(control, property, found);
        return !found.isNone();
    });
}

bool LayoutSkinner::tint(DisplayObject& control, const std::string& colorId, uint32_t otherwise)
{
    auto* label = dynamic_cast<kit::Label*>(&control);
    auto paint = [&control, label](Color color) {
        if (!label || has(control, "color")) {
            set(control, "color", color.rgb);
            return;
        }
        if (!label->textRenderer().textFormat())
            label->textRenderer().setTextFormat(make<display::TextFormat>());
        label->textRenderer().textFormat()->color = color;
        label->textRenderer().invalidate(kit::Dirty::Styles);
        label->invalidate();
    };
    const bool isThere = attempt(control, "color", [this, colorId, paint] {
        const std::optional<Color> found = color(colorId);
        if (found)
            paint(*found);
        return found.has_value();
    });
    if (!isThere)
        paint(otherwise);
    return isThere;
}

// Settings of entries. Ids can contain context keys, unlike the numbers of other settings.
std::string LayoutSkinner::textOf(const Setting& setting) const
{
    return _context.substitute(setting.value.isNone() ? std::string() : setting.value.toText());
}

void LayoutSkinner::setImage(DisplayObject& control, std::string_view property, const Setting& setting, double scale)
{
    if (!setting || !has(control, property))
        return;
    const std::string id = textOf(setting);
    if (isNothing(id)) {
        set(control, property, nullptr);
        return;
    }
    attempt(control, property, [this, &control, property, id, scale] {
        Ref<DisplayObject> found = scaled(image(id), scale);
        set(control, property, found); // also removes the old image if there is no new one
        return bool(found);
    });
}

void LayoutSkinner::skin(ConfigurableControl& record)
{
    DisplayObject& control = *record.control;
    const LayoutEntry& entry = record.config;
    LayoutContext::Speaking speaking(_context, &control);
    if (auto* slider = dynamic_cast<kit::Slider*>(record.kitControl)) {
        skinSlider(*slider, entry);
        return;
    }

    auto* button = dynamic_cast<kit::Button*>(record.kitControl);
    // Pictures of buttons within other controls.
    const Value& own = forDevice(entry.config, "buttonProperties");
    auto ownId = [&](const std::string& key) { return _context.substitute(forDevice(own, key).text()); };
    if (auto* picker = dynamic_cast<kit::PickerList*>(record.kitControl)) {
        attempt(
            control, "buttonProperties", [this, &opener = picker->button(), skin = ownId("textureId"), icon = ownId("iconId")] {
                dress(
                    *this, skin, icon, [&](ButtonSkin which, const Ref<DisplayObject>& image) { opener.setSkin(which, image); },
                    [&](ButtonIcon which, const Ref<DisplayObject>& image) { opener.setIcon(which, image); });
                return (skin.empty() || opener.skin(ButtonSkin::Default)) && (icon.empty() || opener.icon(ButtonIcon::Default));
            });
    }
    if (auto* group = dynamic_cast<kit::ButtonGroup*>(record.kitControl)) {
        if (const std::string skin = ownId("textureId"); !skin.empty())
            attempt(control, "buttonProperties", [this, group, skin] { return skinGroup(*group, skin); });
    }
    if (button)
        skinButton(*button, entry);
    else {
        for (std::string_view property : {"texture", "textures"}) {
            const Setting& setting = entry[Key::TextureId];
            if (!setting || !has(control, property))
                continue;
            const std::string id = textOf(setting);
            if (isNothing(id)) {
                set(control, property, nullptr);
                continue;
            }
            const bool isThere = attempt(control, property, [this, &control, property, id] {
                const Ref<Object> found = scaleTextures(id);
                if (found && set(control, property, found)) // fails if the property needs another kind of texture
                    setWaiting(control, false);
                return bool(found);
            });
            if (!isThere)
                setWaiting(control, true);
        }
        auto setFound = [&](Key key, std::string_view property, auto find) {
            if (!entry[key] || !has(control, property))
                return;
            const std::string id = textOf(entry[key]);
            if (isNothing(id))
                set(control, property, nullptr);
            else
                attempt(control, property, [&control, property, id, find] {
                    const Ref<Object> found = find(id);
                    return found && (set(control, property, found), true);
                });
        };
        setFound(Key::TextureAtlasId, "textureAtlas", [this](const std::string& id) -> Ref<Object> { return atlas(id); });
        setFound(Key::FontId, "font", [this](const std::string& id) { return font(id); });
    }

    for (const Skin& each : skins)
        setImage(control, each.property, entry[each.key]);
    if (!button)
        return;
    const double iconScale = _context.numberOf(entry[Key::IconScale]);
    for (const Skin& each : icons)
        setImage(control, each.property, entry[each.key], iconScale);
    for (size_t which = 0; which < std::size(icons); ++which) // also the icons of the theme
        scaled(button->icon(ButtonIcon(which)), iconScale);
}

void LayoutSkinner::skinButton(kit::Button& button, const LayoutEntry& entry)
{
    const std::string skin = textOf(entry[Key::TextureId]), icon = textOf(entry[Key::IconId]);
    if (!entry[Key::TextureId] && !entry[Key::IconId])
        return;
    const double iconScale = _context.numberOf(entry[Key::IconScale]);
    attempt(button, "", [this, &button, &entry, skin, icon, iconScale, isFirst = true]() mutable {
        // While the button waited for its skins, it may have got others.
        const bool hasOthers = !std::exchange(isFirst, false) && button.skin(ButtonSkin::Default);
        // Skins that the entry names explicitly are kept.
        auto setSkin = [&](ButtonSkin which, const Ref<DisplayObject>& image) {
            if (!entry[skins[size_t(which)].key])
                button.setSkin(which, image);
        };
        auto setIcon = [&](ButtonIcon which, const Ref<DisplayObject>& image) {
            if (!entry[icons[size_t(which)].key])
                button.setIcon(which, scaled(image, iconScale));
        };
        dress(*this, hasOthers ? std::string() : skin, icon, setSkin, setIcon);
        // Skin and icon may be in different files.
        return button.skin(ButtonSkin::Default) && (icon.empty() || button.icon(ButtonIcon::Default));
    });
}

bool LayoutSkinner::skinGroup(kit::ButtonGroup& group, const std::string& skin)
{
    const Ref<Object> plain = scaleTextures(skin + "_NonFocus"), selected = scaleTextures(skin + "_Selected");
    Ref<Object> disabled = scaleTextures(skin + "_Disable");
    if (!disabled)
        disabled = scaleTextures(skin.substr(0, skin.find('_')) + "_Disable");
    if (plain)
        group.setSkins([plain, selected, disabled](kit::Button& button) {
            button.setSkin(ButtonSkin::Default, imageOf(plain));
            button.setSkin(ButtonSkin::Hover, imageOf(selected));
            button.setSkin(ButtonSkin::Down, imageOf(selected));
            button.setSkin(ButtonSkin::Disabled, imageOf(disabled));
        });
    return bool(plain);
}

void LayoutSkinner::skinSlider(kit::Slider& slider, const LayoutEntry& entry)
{
    kit::Button& thumb = slider.thumb();
    for (const Skin& each : std::span(skins).first(4))
        setImage(thumb, each.property, entry[each.key]);
    if (const Setting& width = entry[Key::ThumbWidth])
        thumb.setWidth(_context.numberOf(width));
    if (const Setting& height = entry[Key::ThumbHeight])
        thumb.setHeight(_context.numberOf(height));
    if (const Setting& track = entry[Key::MinimumTrackTextureId])
        attempt(slider.minimumTrack(), "defaultSkin", [this, &slider, id = textOf(track)] {
            const Ref<display::Texture> found = texture(id);
            slider.minimumTrack().setSkin(ButtonSkin::Default, util::GraphicsUtil::createImage(found));
            return bool(found);
        });
}

}
