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
#include "ui/controls/showFace.h"

namespace ui::controls {

using util::LocUtil;
using util::i18n::Translation;

namespace {

constexpr Color ownColor = 0xFEFEFE; // of the figures of the player's own tier, which has a bright frame

}

ClubTab::ClubTab(std::string layout)
    : BaseView(std::move(layout))
{
    _showActivity = false;
}

std::string ClubTab::nameOf(const VIPSpec& tier)
{
    return Translation::get("UI", "club_" + tier.clubType);
}

void ClubTab::showBonuses(const VIPSpec& own)
{
    auto multiplier = [&](std::string_view feature) {
        const double* found = own.rewards.find(feature);
        return found ? *found : 1;
    };
    const double purchase = multiplier("purchase"), email = multiplier("dailyEmail"), levelUp = own.prizeWheelVipMultiplier;
    auto percent = [](double multiplier) { return std::to_string(int((multiplier - 1) * 100)) + "%"; };
    writeIfThere("purchaseBonusPercent", percent(purchase));
    writeIfThere("emailBonusPercent", percent(email));
    writeIfThere("levelupBonusPercent", percent(levelUp));
    setContextValue("isFirstTier", std::max({purchase, email, levelUp}) <= 1);
    skin("pcBadgeImagefooter", "Vip/PC_Badge_" + own.friendlyName);
    setShownIfThere("indicatorFrame", true);
}

void ClubTab::skin(std::string_view image, const std::string& texture, int row)
{
    layout().skinDisplayObject(getControl(image, true, row), texture);
}

void PCStatusTab::init(const Tiers& tiers, const VIPSpec& own)
{
    showFace(layout(), getControl("profilePic", true), _player->imageUrl());
    setShownIfThere("indicatorFrame1", true);
    writeIfThere("playerNameLabel", _player->name());
    const bool isInIdentity = _player->houseSuit.empty() && _player->identity(); // some servers send it only there
    const std::string house = isInIdentity ? _player->identity()->getHouseSuit() : _player->houseSuit;
    if (const auto* suit = dataModel::HouseSuit::find(house))
        skin("suitIcon", "MysteryChestPopup/Houseof" + std::string(suit->house));
    setContextText("tierName", nameOf(own));
    const auto next = util::VIPUtil::getNextVIPSpecByPoints(tiers, _player->vipPoints);
    const int32_t span = next->pointsRequired - own.pointsRequired;
    const double progress = span > 0 ? std::clamp(double(_player->vipPoints - own.pointsRequired) / span, 0., 1.) : 1;
    setContextValue("progress", progress);
    setShownIfThere("positionArrow", span > 0);
    if (auto* fill = getControl("progressBarFill", true), *rail = getControl("progressBarRail", true); fill && rail)
        fill->setWidth(rail->width() * progress);
    writeIfThere("pcPointsTotal", LocUtil::numberToCurrency(_player->vipPoints, false, false, 10));
    setContextText("road",
        span > 0 ? Translation::get("UI", "club_road", {next->pointsRequired - _player->vipPoints, nameOf(*next)})
                 : Translation::get("UI", "club_top"));
    showBonuses(own);
    skin("pcBadgeImage", "Vip/PC_Badge_" + own.friendlyName);
    skin("pcIconImage", "Vip/LevelUp_" + own.friendlyName);
    skin("nextBadgeImage", "Vip/PC_Badge_" + next->friendlyName);
}

void PCStatusTab::describe(Describe<PCStatusTab>& c)
{
    c.base<BaseView>();
}

void PCEarnTab::init(const Tiers&, const VIPSpec& own)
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
    showBonuses(own);
}

void PCEarnTab::describe(Describe<PCEarnTab>& c)
{
    c.base<BaseView>();
}

void PCTiersTab::init(const Tiers& tiers, const VIPSpec& own)
{
    constexpr std::string_view rows[]
        = {VIPSpec::VIP_LEVEL_BRONZE, VIPSpec::VIP_LEVEL_SILVER, VIPSpec::VIP_LEVEL_GOLD, VIPSpec::VIP_LEVEL_PLATINUM,
            VIPSpec::VIP_LEVEL_RUBY, VIPSpec::VIP_LEVEL_EMERALD, VIPSpec::VIP_LEVEL_DIAMOND, VIPSpec::VIP_LEVEL_BLACKDIAMOND};
    bool isAbove = false;
    int position = 0; // from 1, as the locks are numbered
    for (const auto& tier : tiers) {
        if (tier->clubType == VIPSpec::VIP_LEVEL_ELITE)
            continue;
        const std::string number = std::to_string(++position);
        const auto* row = std::ranges::find(rows, tier->clubType);
        if (auto* points = row == std::end(rows) ? nullptr : getLocLabelFromGroup("pointsDisplay", int(row - rows), true)) {
            points->setPlainText(LocUtil::numberToCurrency(tier->pointsRequired, false, false, 6));
            if (tier.get() == &own)
                points->setColor(ownColor);
        }
        setShownIfThere("lockkey" + number, isAbove);
        setShownIfThere("opaquesheet" + number, isAbove);
        isAbove |= tier.get() == &own;
    }
    setShownIfThere("indicatorFrame" + own.friendlyName, true);
    showBonuses(own);
}

void PCTiersTab::describe(Describe<PCTiersTab>& c)
{
    c.base<BaseView>();
}

void PCRewardsTab::init(const Tiers& tiers, const VIPSpec& own)
{
    constexpr const char* titles[] = {"pcRewardPurchaseBonus", "pcRewardDailyEmailBonus", "pcRewardLevelUpChipBonus"};
    for (int column = 0; column < int(std::size(titles)); ++column)
        writeIfThere("rewardTitle" + std::to_string(column), Translation::get("UI", titles[column]));

    auto percent = [](double multiplier) {
        const double more = (multiplier * 10 - 10) * 10;
        return more > 1 ? std::to_string(int(more)) + "%" : "-";
    };
    for (int row = 0; row < int(tiers.size()); ++row) {
        const VIPSpec& tier = *tiers[size_t(row)];
        if (tier.clubType == VIPSpec::VIP_LEVEL_ELITE)
            continue;
        skin("badgeIcon", "Vip/PC_Icon_" + tier.friendlyName, row);
        write(getControlFromGroup("levelUp", row, true), percent(tier.prizeWheelVipMultiplier));
        for (const char* feature : {"purchase", "dailyEmail"}) {
            if (const double* found = tier.rewards.find(feature))
                write(getControlFromGroup(feature, row, true), percent(*found));
        }
        if (&tier == &own)
            highlight(row);
    }
}

// The player's own tier
void PCRewardsTab::highlight(int row) const
{
    setShown(getControlFromGroup("indicatorFrame", row, true), true);
    setShown(getControlFromGroup("indicator", row, true), true);
    const auto* values = getLayoutGroupFromGroup("rewardValues", row, true);
    for (int i = 0; values && i < values->numChildren(); ++i) {
        if (auto* label = dynamic_cast<LocLabel*>(values->childAt(i)))
            label->setColor(ownColor);
    }
}

void PCRewardsTab::describe(Describe<PCRewardsTab>& c)
{
    c.base<BaseView>();
}

}
