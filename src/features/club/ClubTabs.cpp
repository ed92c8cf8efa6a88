#include "club/ClubTabs.h"
#include "player/PlayerModel.h"
#include "records/GameSettings.h"
#include "records/HouseSuit.h"
#include "records/IGameSpecs.h"
#include "records/VIPUtil.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"

namespace ui::controls {

using util::LocUtil;
using util::i18n::Translation;

ClubTab::ClubTab(std::string layout)
    : BaseView(std::move(layout))
{
    _showActivity = false;
}

std::string ClubTab::nameOf(const VIPSpec& tier)
{
    return Translation::get("UI", "club_" + tier.clubType);
}

double ClubTab::multiplier(const VIPSpec& tier, std::string_view feature)
{
    const double* found = tier.rewards.find(feature);
    return found ? *found : 1;
}

void ClubTab::write(const char* group, int row, const std::string& text, bool isOwn) const
{
    auto* label = getLocLabelFromGroup(group, row, true);
    if (!label)
        return;
    label->setPlainText(text);
    if (isOwn)
        label->setColor(0xFEFEFE);
}

void ClubTab::setVisible(const char* group, int row, bool isVisible) const
{
    if (auto* control = getControlFromGroup(group, row, true))
        control->setVisible(isVisible);
}

void PCStatusTab::init(const Tiers& tiers, const VIPSpec& own)
{
    if (auto* picture = getZAZImage("profilePic"); picture && !_player->imageUrl().empty())
        picture->setImageUrl(_player->imageUrl());
    setContextText("playerName", _player->name());
    const std::string& house = _player->houseSuit; // some servers send it only with the identity
    if (const auto* suit = dataModel::HouseSuit::find(house.empty() ? _player->identity()->getHouseSuit() : house))
        layout().skinControl("suitIcon", "MysteryChestPopup/Houseof" + std::string(suit->house));
    setContextText("tierName", nameOf(own));
    const auto next = util::VIPUtil::getNextVIPSpecByPoints(tiers, _player->vipPoints);
    const int32_t span = next->pointsRequired - own.pointsRequired;
    setContextValue("progress", span > 0 ? std::clamp(double(_player->vipPoints - own.pointsRequired) / span, 0., 1.) : 1);
    setContextText("points", LocUtil::numberToCurrency(_player->vipPoints, false, false, 10));
    setContextText("road",
        span > 0 ? Translation::get("UI", "club_road", {next->pointsRequired - _player->vipPoints, nameOf(*next)})
                 : Translation::get("UI", "club_top"));
    layout().skinControl("pcBadgeImage", "Vip/LevelUp_" + own.friendlyName);
    layout().skinControl("nextBadgeImage", "Vip/PC_Badge_" + next->friendlyName);
}

void PCStatusTab::describe(Describe<PCStatusTab>& c)
{
    c.base<BaseView>();
}

void PCEarnTab::init(const Tiers&, const VIPSpec&)
{
    const auto& earn = _specs->settings().vip->earn;
    auto points = [&](std::string_view kind) {
        const int32_t* found = earn.find(kind);
        return found ? *found : 0;
    };
    const std::vector<Value> texts[] = {{points("dayOfPlay")}, {points("friendPlay")},
        {points("chipsPurchased"), points("zoltsPurchased")}, {points("friendInviteAccept")}};
    for (int way = 0; way < int(std::size(texts)); ++way) {
        if (auto* label = getLocLabelFromGroup("bodyTextGroup", way, true))
            label->setData(texts[way]);
    }
}

void PCEarnTab::describe(Describe<PCEarnTab>& c)
{
    c.base<BaseView>();
}

void PCTiersTab::init(const Tiers& tiers, const VIPSpec& own)
{
    bool isAbove = false;
    for (int row = 0; row < getControlGroupLength("tier"); ++row) {
        const bool isThere = row < int(tiers.size());
        setVisible("tier", row, isThere);
        if (!isThere)
            continue;
        const VIPSpec& tier = *tiers[size_t(row)];
        const bool isOwn = &tier == &own;
        layout().skinControl("tierBadge", "Vip/PC_Badge_" + tier.friendlyName, "texture", row);
        write("tierName", row, nameOf(tier), isOwn);
        write("pointsDisplay", row, LocUtil::numberToCurrency(tier.pointsRequired, false, false, 6), isOwn);
        setVisible("indicatorFrame", row, isOwn);
        setVisible("lockkey", row, isAbove);
        isAbove |= isOwn;
    }
}

void PCTiersTab::describe(Describe<PCTiersTab>& c)
{
    c.base<BaseView>();
}

void PCRewardsTab::init(const Tiers& tiers, const VIPSpec& own)
{
    auto percent = [](double multiplier) {
        const double more = (multiplier * 10 - 10) * 10;
        return more > 1 ? std::to_string(int(more)) + "%" : "-";
    };
    for (int row = 0; row < getControlGroupLength("reward"); ++row) {
        const bool isThere = row < int(tiers.size());
        setVisible("reward", row, isThere);
        if (!isThere)
            continue;
        const VIPSpec& tier = *tiers[size_t(row)];
        const bool isOwn = &tier == &own;
        layout().skinControl("badgeIcon", "Vip/PC_Icon_" + tier.friendlyName, "texture", row);
        write("rewardName", row, nameOf(tier), isOwn);
        write("purchase", row, percent(multiplier(tier, "purchase")), isOwn);
        write("dailyEmail", row, percent(multiplier(tier, "dailyEmail")), isOwn);
        write("levelUp", row, percent(tier.prizeWheelVipMultiplier), isOwn);
        setVisible("indicator", row, isOwn);
    }
}

void PCRewardsTab::describe(Describe<PCRewardsTab>& c)
{
    c.base<BaseView>();
}

}
