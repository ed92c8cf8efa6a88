#pragma once
#include "server/BaseService.h"

namespace dataModel {
struct StartupData;
}
namespace model {
class GameSpecs;
class PreloaderProgressTracker;
}

namespace service {

class StatsController;

// Loads what the game server defines: first the start-up data, then all specs but those of the slot machines, which come one by
// one when a machine opens. One load at a time.
class GameSpecService : public BaseService {
public:
    void loadStartupData(); // ends with "StartupDataLoadedSignal"
    void loadGameSpecs(); // ends with "GameSpecsLoadedSignal"
    // {"specs": {"type": "SlotMachineSpec", "ids": [4001]}}
    void loadSpecificSpecs(const Value& slices);
    Signal<> specificSpecsLoadedSignal{"specificSpecsLoadedSignal"};

    int minutesSinceLastStartupDataLoad() const; // very many before the first

protected:
    void postConstruct() override;

private:
    void startupDataArrived(const dataModel::StartupData&, const Value& answer);
    void specsArrived(const Value& packed);
    void slicesArrived(const Value& packed);
    void refuse(const DataError&);

    Inject<BaseSignal> _startupDataLoaded{"StartupDataLoadedSignal"}, _gameSpecsLoaded{"GameSpecsLoadedSignal"};
    Inject<model::GameSpecs> _specs;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<StatsController> _stats;
    double _startupDataAt = 0; // epoch milliseconds
};

}
