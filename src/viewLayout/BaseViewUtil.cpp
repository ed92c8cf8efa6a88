#include "viewLayout/BaseViewUtil.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "display/Image.h"
#include "kit/Toggles.h"
#include "resources/ResourceBundle.h"
#include "viewLayout/ViewLayout.h"

namespace util {

using kit::ButtonIcon;
using kit::ButtonSkin;

namespace {

template <class Find> void skin(kit::Button& button, const std::string& name, bool hasDisableState, Find find)
{
    constexpr std::pair<const char*, ButtonSkin> looks[] = {{"_NonFocus", ButtonSkin::Default}, {"_Focus", ButtonSkin::Hover},
        {"_Select", ButtonSkin::Down}, {"_Selected", ButtonSkin::Down}, {"_Disable", ButtonSkin::Disabled}};
    for (const auto& [ending, which] : looks) {
        const Ref<display::Texture> found
            = hasDisableState || which != ButtonSkin::Disabled ? find(name + ending) : Ref<display::Texture>();
        if (found)
            button.setSkin(which, make<display::Image>(found));
    }
}

}

void BaseViewUtil::initializeButton(
    const display::TextureAtlas& atlas, kit::Button& button, const std::string& name, bool hasDisableState)
{
    skin(button, name, hasDisableState, [&](const std::string& id) { return atlas.texture(id); });
}

void BaseViewUtil::initializeButton2(const viewLayout::ViewLayout& layout, kit::Button& button, const std::string& name,
    const display::TextureAtlas* atlas, bool hasDisableState)
{
    skin(button, name, hasDisableState, [&](const std::string& id) {
        const Ref<display::Texture> found = atlas ? atlas->texture(id) : nullptr;
        return found ? found : layout.getTexture(id);
    });
}

void BaseViewUtil::initializeRadioButton(const display::TextureAtlas& atlas, kit::Radio& button, const std::string& name)
{
    initializeButton(atlas, button, name);
    for (ButtonIcon icon : {ButtonIcon::Default, ButtonIcon::Hover, ButtonIcon::Down, ButtonIcon::Disabled})
        button.setIcon(icon, nullptr);
    if (const Ref<display::Texture> texture = atlas.texture("PreActPointer")) {
        const auto pointer = make<display::Image>(texture);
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

display::Container* BaseViewUtil::getParentByName(std::string_view name, const display::DisplayObject& object)
{
    display::Container* parent = object.parent();
    while (parent && parent->name() != name)
        parent = parent->parent();
    return parent;
}

Point ControlsUtil::getTotalScale(const display::DisplayObject& object, Point scale)
{
    const Point own = animations::AnimationUtil::getTotalScale(object);
    return {scale.x * own.x, scale.y * own.y};
}

}
