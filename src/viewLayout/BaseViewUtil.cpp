#include "viewLayout/BaseViewUtil.h"
#include "base/Log.h"
#include "display/Image.h"
#include "reflect/Type.h"
#include "resources/ResourceBundle.h"
#include "viewLayout/ViewLayout.h"

namespace util {

namespace {

using kit::ButtonIcon;
using kit::ButtonSkin;
using Find = std::function<Ref<display::Texture>(const std::string&)>;

void skin(kit::Button& button, const std::string& name, bool hasDisableState, const Find& find)
{
    const struct {
        const char* ending;
        ButtonSkin skin;
    } looks[] = {{"_NonFocus", ButtonSkin::Default}, {"_Focus", ButtonSkin::Hover}, {"_Select", ButtonSkin::Down},
        {"_Selected", ButtonSkin::Down}, {"_Disable", ButtonSkin::Disabled}};
    for (const auto& look : looks) {
        if (look.skin == ButtonSkin::Disabled && !hasDisableState)
            continue;
        if (Ref<display::Texture> texture = find(name + look.ending))
            button.setSkin(look.skin, make<display::Image>(texture));
    }
}

}

void BaseViewUtil::initializeButton(
    const display::TextureAtlas& atlas, kit::Button& button, const std::string& name, bool hasDisableState)
{
    skin(button, name, hasDisableState, [&](const std::string& id) { return atlas.texture(id); });
}

void BaseViewUtil::initializeButton2(viewLayout::ViewLayout& layout, kit::Button& button, const std::string& name,
    const display::TextureAtlas* atlas, bool hasDisableState)
{
    skin(button, name, hasDisableState, [&](const std::string& id) {
        Ref<display::Texture> texture = atlas ? atlas->texture(id) : nullptr;
        return texture ? texture : layout.getTexture(id);
    });
}

void BaseViewUtil::initializeRadioButton(const display::TextureAtlas& atlas, kit::Radio& button, const std::string& name)
{
    initializeButton(atlas, button, name);
    for (ButtonIcon icon : {ButtonIcon::Default, ButtonIcon::Hover, ButtonIcon::Down, ButtonIcon::Disabled})
        button.setIcon(icon, nullptr);
    if (Ref<display::Texture> texture = atlas.texture("PreActPointer")) {
        auto pointer = make<display::Image>(texture);
        pointer->setScaleX(0.6);
        pointer->setScaleY(0.6);
        for (ButtonIcon icon :
            {ButtonIcon::DefaultSelected, ButtonIcon::SelectedHover, ButtonIcon::SelectedDown, ButtonIcon::SelectedDisabled})
            button.setIcon(icon, pointer);
    }
    button.setHorizontalAlign(kit::HorizontalAlign::Center);
    button.setVerticalAlign(kit::VerticalAlign::Middle);
}

void BaseViewUtil::addTextureAtlasReferences(resources::ResourceBundle& bundle, const std::vector<std::string>& textureIds)
{
    for (const std::string& id : textureIds) {
        const std::string atlas = resources::ResourceManager::instance().manifest.getAtlasByTextureId(id);
        if (atlas.empty())
            log(Level::ERROR, "getAtlasByTextureId returned NULL for textureId: " + id);
        else
            bundle.addTextureAtlas(atlas);
    }
}

display::DisplayObject* BaseViewUtil::getParentByName(std::string_view name, const display::DisplayObject& object)
{
    display::Container* parent = object.parent();
    while (parent && parent->name() != name)
        parent = parent->parent();
    return parent;
}

void BaseViewUtil::initializeViewContext(Value& context, const Object& spec)
{
    for (const Field& field : spec.exactClass().fields()) {
        if (field.type().isPlain() && field.isReadable())
            context.set(field.name(), field.get(spec));
    }
}

Point ControlsUtil::getTotalScale(const display::DisplayObject& object, Point scale)
{
    for (const display::DisplayObject* each = &object; each; each = each->parent())
        scale = {scale.x * each->scaleX(), scale.y * each->scaleY()};
    return scale;
}

}
