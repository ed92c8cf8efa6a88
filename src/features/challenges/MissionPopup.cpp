#include "challenges/Challenges.h"
#include "challenges/DailyControls.h"
#include "doors/Celebrations.h"
#include "doors/Rewards.h"
#include "kit/ListSource.h"
#include "records/IGameSpecs.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "view/offerDialog.h"

namespace {

using dataModel::MissionPendingReward;
using dataModel::spec::MissionSpec;
using model::DailyChallenge;

// Tells the player that a mission of the day is completed. Its reward is claimed at once. The reward for the whole day has a
// button to collect it.
class MissionPopupView : public view::BaseDialog2View {
public:
    explicit MissionPopupView(const MissionPendingReward& reward)
        : BaseDialog2View("missionPopupLayout.json")
        , _reward(&reward)
    {
        _showActivity = false; // the player continues to play below
    }
    std::string viewName() const override { return "MissionPopupView"; }
    const MissionPendingReward& getMissionPendingReward() const { return *_reward; }

private:
    const Ref<const MissionPendingReward> _reward;
};

class MissionPopupMediator : public mediator::ViewMediatorOf<MissionPopupView> {
    static constexpr double outroAfterIntro = 4, outroAfterCollect = 0.5; // seconds

    void registerListeners() override
    {
        const auto mission = _specs->getSpec<MissionSpec>(toInt32(reward().specId));
        _isMaster = mission && mission->isTagged(MissionSpec::TAG_DAILY_MASTER);
        _isOfToday = _isMaster || _challenge->isOfToday(reward());
        setContextValue("isMaster", _isMaster);
        setContextValue("isOfYesterday", !_isOfToday); // it lights no lantern of today
        addButtonListeners("collect", [this] { collect(); });
    }
    void layoutComplete() override
    {
        _day = _challenge->today();
        if (auto* list = getList("missionList")) {
            const auto mission = _specs->getSpec<MissionSpec>(toInt32(reward().specId));
            if (mission)
                mission->progressFraction.clear();
            list->setDataProvider(make<kit::ListCollection>(std::vector<Value>{Value(mission)}));
        }
        _controls->showClub(view());
        if (_isOfToday)
            _controls->showProgress(view(), _day.numCompleted);
        enter();
        setShownIfThere("timer", _isOfToday && !_isMaster);
        if (!_isMaster)
            every(1, [this] { _controls->showTimeLeft(view(), _day); });
        setShownIfThere("objective", !_isMaster);
        if (_isMaster)
            _controls->showRewards(view());
        else
            setShownIfThere("totalReward", false);
    }

    const MissionPendingReward& reward() const { return view().getMissionPendingReward(); }
    ui::controls::AnimatedDisplayObjectContainer* dialog() const
    {
        return getControl<ui::controls::AnimatedDisplayObjectContainer>("dialog", true);
    }

    void enter()
    {
        auto* dialog = this->dialog();
        if (!dialog)
            return;
        if (_isMaster) {
            if (getButton("collect", true)) {
                setShownIfThere("collect", true);
                setShownIfThere("missionListContainer", false);
                setShownIfThere("totalProgressBar", false);
                setShownIfThere("completedSkeleton", true);
                if (auto* rewards = getControl("rewardContainer", true)) {
                    rewards->setX(100);
                    rewards->setY(280);
                }
            }
            _controls->showProgress(view(), DailyChallenge::TOTAL_MISSIONS_REQUIRED);
            dialog->play("intro2");
            return;
        }
        _challenge->claim(reward(), true);
        setShownIfThere("background", true);
        setShownIfThere("backgroundFrame", true);
        dialog->play("intro", true, bind([this] { leave(outroAfterIntro); }));
        listen(_celebrations->makeWay, [this] { leave(0); });
    }
    void collect()
    {
        if (auto* button = getButton("collect"))
            button->setEnabled(false);
        _challenge->claim(reward());
        leave(outroAfterCollect);
    }
    void leave(double delay)
    {
        _leaving = later(delay, [this] {
            if (auto* dialog = this->dialog())
                dialog->play("outro", true, bind([this] { view().removeFromParent(true); }));
        });
    }

    bool _isMaster = false, _isOfToday = false;
    Call _leaving;
    DailyChallenge::Day _day;
    Inject<view::ICelebrations> _celebrations;
    Inject<DailyChallenge> _challenge;
    Inject<view::DailyControls> _controls;
    Inject<model::IGameSpecs> _specs;
};

}

void view::offerMissionPopup(Kernel& k)
{
    k.mediators.map<MissionPopupView, MissionPopupMediator>();
    k.injector.value(MakeRewardView([&k](const dataModel::PendingReward& reward) -> Ref<display::DisplayObject> {
        const auto& mission = dynamic_cast<const MissionPendingReward&>(reward);
        auto& challenge = k.injector.get<DailyChallenge>();
        if (!challenge.isLastOfDay(mission))
            return make<MissionPopupView>(mission);
        challenge.claim(mission, true); // the popup for the whole day appears instead
        return nullptr;
    }),
        "MissionPendingReward");
}
