#pragma once
#include "doors/Club.h"
#include "records/VIPSpec.h"
#include "view/BaseView.h"
#include <deque>

namespace model {
class IGameSpecs;
class PlayerModel;
}

namespace view {

class VipStatusMeterView : public BaseView, public IVipMeter {
public:
    VipStatusMeterView()
        : BaseView("vipStatusMeterViewLayout.json")
    {
    }
    std::string viewName() const override { return "VipStatusMeterView"; }
    void addVipPoints(int32_t points) override;
    bool checkClose() const override { return !_isBusy && _queue.empty(); }
    void endAllAnimation() override;
    static void describe(Describe<VipStatusMeterView>&);

private:
    void layoutComplete() override;
    void removeFromStage() override { endAllAnimation(); }
    void showTier();
    void showPoints();
    double share() const; // progress to the next tier, from 0 to 1
    void showProgress(double share);
    void play(int32_t points);
    void flash();
    void playNext();

    Ref<const dataModel::spec::VIPSpec> _tier, _next; // the same at the highest tier
    int32_t _shown = 0; // the points that are shown now
    double _start = 0; // the arrow's place at the left end of the bar
    std::deque<int32_t> _queue;
    bool _isBusy = false;
    Call _nextStep;
    Ref<Animation> _growth, _pulse, _hops; // of the bar and of the points

    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
};

}
