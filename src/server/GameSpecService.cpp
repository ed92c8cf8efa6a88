#include "server/GameSpecService.h"
#include "base/Error.h"
#include "base/Log.h"
#include "core/DeviceProfile.h"
#include "core/PreloaderProgressTracker.h"
#include "core/StringUtil.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "server/GameSpecs.h"
#include "server/ServiceHub.h"
#include "server/StartupData.h"
#include "server/StatsController.h"

namespace service {

void GameSpecService::postConstruct()
{
    BaseService::postConstruct();
    hub->serializer.defaultPackages.push_back("dataModel.spec");
    // Machines may have other values for some devices, such as "mainLayout.phone".
    if (const util::DeviceProfile* device = util::DeviceProfile::current) {
        for (std::string_view variant : util::StringUtil::split(device->layoutVariants, ','))
            hub->serializer.variants.emplace_back(variant);
    }
}

int GameSpecService::minutesSinceLastStartupDataLoad() const
{
    return int((epochNow() - _startupDataAt) / 60000);
}

void GameSpecService::loadStartupData()
{
    get("data/startup.json", &GameSpecService::startupDataArrived);
}

void GameSpecService::startupDataArrived(const dataModel::StartupData& data, const Value& answer)
{
    if (answer.truth())
        _specs->setStartupData(&data);
    _startupDataAt = epochNow();
    _startupDataLoaded->dispatchAsync();
}

void GameSpecService::loadGameSpecs()
{
    get("static_data.amf", {{"exclude", "SlotMachineSpec,BJSlotMachineSpec"}}, &GameSpecService::specsArrived, {.isRaw = true});
}

void GameSpecService::specsArrived(const Value& packed)
{
    try {
        _specs->initialize(packed.bytes());
    } catch (const DataError& error) {
        return refuse(error);
    }
    _preloader->incrementProgress();
    _stats->reached(StatsController::LOAD_FUNNEL_STATIC_DATA);
    _gameSpecsLoaded->dispatchAsync();
}

void GameSpecService::loadSpecificSpecs(const Value& slices, const Callback<>& loaded)
{
    post("staticdataslice", {{"slices", json::write(slices)}},
        [this, loaded](const Value& packed) { slicesArrived(packed, loaded); }, {.isRaw = true});
}

void GameSpecService::slicesArrived(const Value& packed, const Callback<>& loaded)
{
    Value slices;
    try {
        ByteReader reader(packed.bytes());
        slices = amf::read(reader);
    } catch (const DataError& error) {
        return refuse(error);
    }
    for (const auto& [name, specs] : slices.entries()) {
        for (const Value& spec : specs.items())
            _specs->addSpec(hub->serializer.fromNamed<dataModel::spec::BaseSpec>(spec, "dataModel.spec"));
    }
    specificSpecsLoadedSignal.dispatch();
    loaded();
}

// Handles unreadable data like a failed request.
void GameSpecService::refuse(const DataError& error)
{
    log(Level::ERROR, "GameSpecService load error: " + error.message());
    tryRetry();
}

}
