#include "friends/FriendRows.h"
#include "records/PlayerIdentity.h"
#include "reflect/Describe.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureResource.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZImage.h"
#include "ui/listItem/MultiSelectListItem.h"

namespace ui::listItemRenderer {

using dataModel::PlayerSummary;

void FriendListItemRenderer::showPicture(const std::string& url)
{
    if (url == _url && !url.empty()) // without a picture of their own, the default one may be shown
        return;
    _url = url;
    _picture.reset();
    if (Ref<Animation> fade = std::exchange(_fade, nullptr))
        fade->kill();
    auto* image = isLoaded() ? getZAZImage(_imageId, true) : nullptr;
    if (image) {
        image->setVisible(false);
        image->setTexture(nullptr);
    }
    if (_url.empty())
        return;
    const bool isAsset = _url.find("http") == _url.npos;
    _picture = _resources->loadResource<Picture>(
        _url, {.priority = net::Priority::Low, .decorate = isAsset}, bind(&FriendListItemRenderer::loaded));
}

void FriendListItemRenderer::loaded(Picture& picture)
{
    if (!picture.didFail())
        return fadeIn(picture.texture());
    _url.clear(); // so that the next item tries again
    if (*_defaultPicture)
        fadeIn(layout().getTexture(_defaultPicture));
}

void FriendListItemRenderer::fadeIn(Ref<display::Texture> texture)
{
    auto* image = getZAZImage(_imageId);
    if (!image)
        return;
    image->setTexture(std::move(texture));
    image->setAlpha(0);
    image->setVisible(true);
    _fade = Tween::to(*image, 1, {{"alpha", 1}});
}

// Friends who can be selected

void MFSFriendListItemRenderer::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    const auto item = data.as<const listItem::MultiSelectListItem>();
    const auto player = item ? item->data.as<const PlayerSummary>() : nullptr;
    showPicture(player ? player->imageUrl : "");
    for (const char* id : {"nameNonChecked", "nameChecked"}) {
        if (auto* name = getLabel(id)) // names are never translated
            name->setPlainText(player ? player->abbreviatedName() : "");
    }
    showSelection();
}

void MFSFriendListItemRenderer::showSelection()
{
    const auto item = data().as<const listItem::MultiSelectListItem>();
    const bool isChosen = item && item->selected;
    for (const auto& [id, isShown] : {std::pair{"checkBoxEnable", isChosen}, {"nameChecked", isChosen},
             {"checkBoxNonEnable", !isChosen}, {"nameNonChecked", !isChosen}}) {
        setShown(id, isShown);
    }
}

void MFSFriendListItemRenderer::describe(Describe<MFSFriendListItemRenderer>& c)
{
    c.base<BaseListItemRenderer>();
}

void FriendShareListItemRenderer::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    const auto player = data.as<const PlayerSummary>();
    showPicture(player ? player->imageUrl : "");
    writeIfThere("nameText", player ? player->abbreviatedName() : "");
}

void FriendShareListItemRenderer::describe(Describe<FriendShareListItemRenderer>& c)
{
    c.base<BaseListItemRenderer>();
}

}
