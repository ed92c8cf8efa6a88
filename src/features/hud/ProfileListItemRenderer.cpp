#include "hud/ProfileListItemRenderer.h"
#include "doors/Profiles.h"
#include "records/PlayerIdentity.h"
#include "reflect/Describe.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"

namespace ui::listItemRenderer {

using dataModel::PlayerSummary;

ProfileListItemRenderer::ProfileListItemRenderer()
    : BaseListItemRenderer("profileListItemLayout.json")
{
}

void ProfileListItemRenderer::addedToStage()
{
    listen(*this, display::EventType::Triggered, &ProfileListItemRenderer::openProfile);
}

void ProfileListItemRenderer::openProfile()
{
    if (auto player = data().as<const PlayerSummary>(); player && _profiles)
        _profiles->getPlayerProfile(player->userId);
}

void ProfileListItemRenderer::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    const Ref<const PlayerSummary> player = data.as<const PlayerSummary>();
    if (!player)
        return;
    const bool isOnline = player->_online;
    if (auto* name = getLocLabel("nameText", true)) // players choose their names: they are never translated
        name->setPlainText(player->abbreviatedName());
    for (const auto& [id, isShown] : {std::pair{"onlineIndicator", isOnline}, {"offlineIndicator", !isOnline}})
        setShown(id, isShown);
    if (auto* status = getLocLabel("statusText")) {
        status->setText(isOnline ? "{Social.ConcurrentsProfileStatus_Online}" : "{Social.ConcurrentsProfileStatus_Offline}");
        status->setBold(isOnline);
    }
    if (auto* chest = getControl("mysteryChest")) {
        chest->setVisible(player->unopenedMysteryChests > 0);
        if (chest->visible())
            layout().skinControl(
                "mysteryChest", isOnline ? "Common/Icon_MysteryChest_Selected" : "Common/Icon_MysteryChest_Disable");
    }
    if (auto* picture = getControl<controls::ProfilePicBase>("profileImage")) {
        picture->setAlpha(isOnline ? 1 : 0.5);
        if (picture->playerId() != player)
            picture->setPlayerId(player);
    }
}

void ProfileListItemRenderer::describe(Describe<ProfileListItemRenderer>& c)
{
    c.base<BaseListItemRenderer>();
}

}
