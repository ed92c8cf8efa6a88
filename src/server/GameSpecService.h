#pragma once
#include "server/BaseService.h"

class DataError;

namespace dataModel {
struct StartupData;
}
namespace model {
class GameSpecs;
class PreloaderProgressTracker;
}

namespace service {

class StatsController;

// Loads the game data that the server defines: first the start-up data, then all specs except those of slot machines, which are
// loaded when a machine opens. Only one load can run at a time.
class GameSpecService : public BaseService {
public:
    void loadStartupData(); // dispatches "StartupDataLoadedSignal" at the end
    void loadGameSpecs(); // dispatches "GameSpecsLoadedSignal" at the end
    // slices: {"specs": {"type": "SlotMachineSpec", "ids": [4001]}}; loaded: called after the signal, also if the server has none
    void loadSpecificSpecs(const Value& slices, const Callback<>& loaded = {});
    Signal<> specificSpecsLoadedSignal{"specificSpecsLoadedSignal"};

    int minutesSinceLastStartupDataLoad() const; // a very high number before the first load

protected:
    void postConstruct() override;

private:
    void startupDataArrived(const dataModel::StartupData&, const Value& answer);
    void specsArrived(const Value& packed);
    void slicesArrived(const Value& packed, const Callback<>& loaded);
    void refuse(const DataError&);

    Inject<BaseSignal> _startupDataLoaded{"StartupDataLoadedSignal"}, _gameSpecsLoaded{"GameSpecsLoadedSignal"};
    Inject<model::GameSpecs> _specs;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<StatsController> _stats;
    double _startupDataAt = 0; // epoch milliseconds
};

}
