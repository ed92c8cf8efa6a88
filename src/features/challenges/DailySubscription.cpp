#include "challenges/Challenges.h"
#include "challenges/DailyChallenge.h"
#include "doors/Rewards.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/SharedSpecs.h"
#include "records/VIPSpec.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/offerDialog.h"

namespace {

using dataModel::GrantableGeneric;
using dataModel::PlayerSubscriptionPendingReward;

// Shows today's reward of a subscription to the players club. It is claimed however the dialog is closed.
class DailySubscriptionRewardView : public view::DialogFor<class DailySubscriptionRewardMediator> {
public:
    DailySubscriptionRewardView(int32_t package, int32_t reward, bool isNew)
        : DialogFor("DailySubscriptionRewardView", "dailySubscriptionRewardViewLayout.json")
        , packageSpecID(package)
        , rewardSpecID(reward)
        , getDaysRemainingFromSpec(isNew)
    {
    }
    const int32_t packageSpecID, rewardSpecID; // rewardSpecID 0: the usual reward of the package
    const bool getDaysRemainingFromSpec; // the subscription is new, and the player's record doesn't contain it yet
};

class DailySubscriptionRewardMediator : public mediator::DialogMediatorOf<DailySubscriptionRewardView> {
    void registerListeners() override
    {
        const auto package = _specs->getSpec<dataModel::spec::PlayerVipTrialPackageSpec>(view().packageSpecID);
        const int32_t id = view().rewardSpecID > 0 ? view().rewardSpecID : package ? package->rewardSetSpecId : 0;
        const auto rewards = package ? _specs->getSpec<dataModel::spec::RewardSetSpec>(id) : nullptr;
        if (!rewards) {
            later(0, [this] { onCloseClick(); });
            return;
        }
        for (const auto& [label, type] : {std::pair{"chipRewardLabel", GrantableGeneric::GRANT_CHIPS_REWARD},
                 {"zoltsRewardLabel", GrantableGeneric::GRANT_ZOLTS_REWARD},
                 {"victoryTokenRewardLabel", GrantableGeneric::GRANT_VICTORY_TOKENS_REWARD}}) {
            double sum = 0;
            for (const auto& each : rewards->rewards)
                sum += each && each->grantType() == type ? double(each->amount) : 0;
            if (auto* control = getLocLabel(label))
                control->setData({sum});
        }
        const int32_t days = view().getDaysRemainingFromSpec ? package->expirationDays - 1
                                                             : _player->timeLeftOnSubscription(view().packageSpecID);
        write("calendarLabel", std::to_string(days));
        if (auto* label = getLocLabel("daysLabel"))
            label->setData({days});
        addButtonListeners("collectButton", [this] { leave(); });
    }
    void layoutComplete() override { view().playAnimation("dialogIntroAnimation"); }

    void leave()
    {
        getButton("collectButton")->setEnabled(false);
        if (!view().playAnimation("dialogOutroAnimation", bind([this] { onCloseClick(); })))
            onCloseClick();
    }
    void onCloseClick() override
    {
        if (std::exchange(_isClosed, true))
            return;
        const Ref<DailySubscriptionRewardMediator> self(this);
        Ref<const PlayerSubscriptionPendingReward> last;
        for (const auto& each : _player->pendingRewards) {
            if (const auto* reward = dynamic_cast<const PlayerSubscriptionPendingReward*>(each.get()))
                last = reward;
        }
        closeDialog();
        if (last)
            return _challenge->claim(*last);
        _showPopup->tell({.title = util::i18n::Translation::get("UI", "generic_alert"),
            .message = util::i18n::Translation::get("UI", "mystery_chest_cant_open_message"),
            .useKes = true});
    }

    bool _isClosed = false;
    Inject<model::DailyChallenge> _challenge;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
};

}

void view::offerDailySubscription(Kernel& k)
{
    k.mediators.map<DailySubscriptionRewardView, DailySubscriptionRewardMediator>();
    k.injector.value(MakeSubscriptionView([](int32_t package, int32_t reward, bool isNew) {
        return make<DailySubscriptionRewardView>(package, reward, isNew);
    }),
        "DailySubscriptionRewardView");
}
