#pragma once
#include "challenges/DailyChallenge.h"

namespace view {

class BaseView;

// Fills the controls that are in both the dialog of the day and the popup of a mission.
class DailyControls : public Object {
public:
    void showClub(BaseView&) const;
    void showRewards(BaseView&) const; // the rewards of the master mission
    void showProgress(BaseView&, int numCompleted) const;
    bool showTimeLeft(BaseView&, const model::DailyChallenge::Day&) const; // returns false when the day is over

private:
    double amountOf(const dataModel::GrantableGeneric&) const;

    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<processes::ProcessManager> _time;
};

}
