#include "challenges/Challenges.h"
#include "challenges/DailyControls.h"
#include "doors/Accounts.h"
#include "kit/ListSource.h"
#include "kit/Range.h"
#include "player/PlayerModel.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/offerDialog.h"

namespace {

using dataModel::spec::MissionSpec;
using model::DailyChallenge;

// Shows the missions of the day, and the reward for completing all of them.
class DailyChallengeMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        addButtonListeners("collect", [this] {
            if (_reward)
                _challenge->claim(*_reward);
            closeDialog();
        });
    }
    void layoutComplete() override
    {
        fill();
        if (_challenge->isOutdated(_day))
            askForNewDay();
    }

    void fill()
    {
        _day = _challenge->today();
        const bool isDone = _day.numCompleted >= DailyChallenge::TOTAL_MISSIONS_REQUIRED;
        if (auto* list = getList("missionList")) {
            list->setVisible(!isDone);
            std::vector<Value> rows;
            for (const auto* missions : {&_day.open, &_day.completed})
                rows.insert(rows.end(), missions->begin(), missions->end());
            if (!isDone)
                list->setDataProvider(make<kit::ListCollection>(std::move(rows)));
        }
        setShown("completedView", isDone);
        _controls->showClub(view());
        _controls->showRewards(view());
        _ticks = every(1, [this] { tick(); });
        _controls->showProgress(view(), _day.numCompleted);
        _reward = _challenge->settle();
        if (auto* collect = getButton("collect"); collect && _reward)
            collect->setVisible(true);
    }
    void tick()
    {
        if (_controls->showTimeLeft(view(), _day))
            return;
        _ticks.cancel();
        if (!_hasAsked)
            askForNewDay();
        else if (_day.state) // this clock is ahead: the day hasn't ended at the server
            _ticks = later(10, [this] {
                _hasAsked = false;
                askForNewDay();
            });
    }
    void askForNewDay() // only once: if the server has no missions, it has none the next time either
    {
        if (std::exchange(_hasAsked, true))
            return;
        listenOnce(*_playerLoaded, &DailyChallengeMediator::fill);
        _players->forceUpdatePlayerData();
    }

    DailyChallenge::Day _day;
    Ref<const dataModel::MissionPendingReward> _reward; // for the whole day
    Call _ticks;
    bool _hasAsked = false;
    Inject<DailyChallenge> _challenge;
    Inject<view::DailyControls> _controls;
    Inject<service::IPlayerService> _players;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
};

}

namespace ui::listItem {

// One mission with its progress. The data are its MissionSpec.
class DailyChallengeMissionItem : public listItemRenderer::BaseListItemRenderer {
public:
    DailyChallengeMissionItem()
        : BaseListItemRenderer("dailyChallengeMissionItem.json")
    {
    }
    static void describe(Describe<DailyChallengeMissionItem>& c) { c.base<BaseListItemRenderer>(); }

private:
    void drawDataChange(const Value& data, resources::ResourceBundle&) override
    {
        const auto mission = data.as<const MissionSpec>();
        if (!mission)
            return;
        layout().skinControl("iconImage", "DailyChallenge/" + (mission->imageUrl.empty() ? "Mission" : mission->imageUrl));
        const auto& progress = mission->progressFraction;
        const bool isOpen = progress.size() > 1;
        setShown("objective", isOpen);
        setShown("progressBar", isOpen);
        setShown("completeView", !isOpen);
        if (auto* title = getLocLabel(isOpen ? "objective" : "completeObjective"))
            title->setTranslation(mission->missionTitle);
        if (!isOpen)
            return;
        if (auto* bar = getControl<kit::ProgressBar>("progressBarPercent"))
            bar->setValue(progress[1] > 0 ? std::clamp(double(progress[0]) / progress[1], 0., 1.) : 0);
        write(
            "progress", util::LocUtil::numberWithGrouping(progress[0]) + " / " + util::LocUtil::numberWithGrouping(progress[1]));
    }
};

}

void view::offerDailyChallenge(Kernel& k)
{
    k.classes.add<ui::listItem::DailyChallengeMissionItem>();
    offerDialog<DailyChallengeMediator>(k, "DailyChallengeView", "dailyChallengeLayout.json");
}
