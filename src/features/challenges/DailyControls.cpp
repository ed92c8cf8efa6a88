#include "challenges/DailyControls.h"
#include "core/TimeUtil.h"
#include "player/PlayerModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/VIPUtil.h"
#include "texts/LocUtil.h"
#include "ui/controls/VAVIvade.h"
#include "view/BaseView.h"
#include <cmath>

namespace view {

using dataModel::GrantableGeneric;
using dataModel::spec::MissionSpec;

double DailyControls::amountOf(const GrantableGeneric& reward) const
{
    const std::string& type = reward.grantType();
    if (type != GrantableGeneric::GRANT_CHIPS_REWARD && type != GrantableGeneric::GRANT_ZOLTS_REWARD)
        return reward.quantity;
    const auto tier = util::VIPUtil::getVIPSpecByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), _player->vipPoints);
    return tier ? tier->calculateBonus("levelUp", reward.amount) : std::trunc(reward.amount);
}

void DailyControls::showClub(BaseView& view) const
{
    const std::string tier
        = util::VIPUtil::getVIPLevelFriendlyNameByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), _player->vipPoints);
    if (!tier.empty() && view.hasControl("playersClubImage"))
        view.layout().skinControl("playersClubImage", "Vip/PC_Badge_" + tier);
}

// The children of the layout's group are cells (a picture and an amount), with a separator between two of them.
void DailyControls::showRewards(BaseView& view) const
{
    auto* group = view.getLayoutGroup("totalReward", true);
    if (!group)
        return;
    const auto master = _specs->getSpec<MissionSpec>(_specs->settings().dailyChallengeRewardSpecId);
    const size_t numRewards = master ? master->rewards.size() : 0;
    for (int i = 0; i < group->numChildren(); ++i) {
        const size_t at = size_t(i / 2);
        const bool isCell = i % 2 == 0;
        group->childAt(i)->setVisible(isCell ? at < numRewards : at + 1 < numRewards && i + 1 < group->numChildren());
        auto* cell = isCell && at < numRewards ? dynamic_cast<display::Container*>(group->childAt(i)) : nullptr;
        if (!cell || cell->numChildren() < 2)
            continue;
        const GrantableGeneric& reward = *master->rewards[at];
        const std::string& type = reward.grantType();
        const char* icon = type == GrantableGeneric::GRANT_CHIPS_REWARD ? "Common/ChipsIconSimplified"
            : type == GrantableGeneric::GRANT_ZOLTS_REWARD              ? "Common/ZoltsIconSimplified"
            : type == GrantableGeneric::TOURNAMENT_ENTRY_REWARD         ? "Common/TournamentCoin"
                                                                        : nullptr;
        cell->childAt(0)->setVisible(icon); // the layout's own picture is a chip
        if (icon)
            view.layout().skinDisplayObject(cell->childAt(0), icon);
        write(cell->childAt(1), util::LocUtil::numberToCurrency(amountOf(reward), false, false, 9, 1));
    }
    group->setSkipInvisible(true);
    group->invalidate();
}

void DailyControls::showProgress(BaseView& view, int numCompleted) const
{
    if (auto* lights = view.getControl<ui::controls::VAVIvade>("progressSkeleton", true)) {
        lights->setVisible(true);
        lights->playAnimation(std::to_string(numCompleted + 1), true);
    }
}

bool DailyControls::showTimeLeft(BaseView& view, const model::DailyChallenge::Day& day) const
{
    if (!day.state)
        return true;
    const double left = day.state->expiration.milliseconds - _time->serverNow().milliseconds;
    view.setContextValue("hasTime", true);
    view.setContextText("timeLeft", left > 0 ? util::TimeUtil::clockFormat(left) : "00:00:00");
    return left > 0;
}

}
