#include "viewLayout/LayoutDataService.h"
#include "base/Error.h"
#include "base/Log.h"
#include "core/PreloaderProgressTracker.h"
#include "data/Amf.h"
#include "device/Files.h"
#include "resources/IUrlBuilder.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/DataResource.h"
#include "server/ServiceHub.h"
#include "server/StatsController.h"
#include "time/MainLoop.h"
#include "viewLayout/ILayoutDataModel.h"

namespace service {

void LayoutDataService::loadLayoutData()
{
    mainLoop().work(_files->reader(device::Place::App, "layouts.pack"), bind(&LayoutDataService::packRead));
}

void LayoutDataService::packRead(const std::optional<Bytes>& file)
{
    // Without layouts nothing can be shown, not even an error message.
    if (!file)
        throw DataError("The game's own layouts are missing.");
    _layouts->init(*file);
    _layoutsLoaded->dispatch();
    _preloader->incrementProgress();
    _stats->reached(StatsController::LOAD_FUNNEL_LAYOUT_DATA);
    log(Level::DEBUG, " layoutData loaded time: " + numberText(now()));
}

std::string LayoutDataService::relaceWithSystemFonts(std::string json)
{
    constexpr std::string_view own = "\"MinionPro\"", device = "\"_serif\"";
    for (size_t at = 0; (at = json.find(own, at)) != json.npos; at += device.size())
        json.replace(at, own.size(), device);
    return json;
}

void LayoutDataService::loadLayoutsByFilter(const std::string& filter)
{
    _filter = filter;
    get("layoutDataFiltered", {{"filter", filter}}, &LayoutDataService::filteredLayoutsArrived, {.isRaw = true});
}

// The answer contains the layouts, or the hash of a file at a content host.
void LayoutDataService::filteredLayoutsArrived(const Value& answer)
{
    try {
        ByteReader reader(answer.bytes());
        const Value response = amf::read(reader);
        if (const Value& pack = response["data"]; pack.kind() == Value::Kind::Bytes)
            packLoaded(_filter, pack.bytes());
        else if (const Value& hash = response["assetHash"]; !hash.text().empty())
            loadPack(std::string(hash.text()));
        else
            throw DataError("The answer brings no layouts.");
    } catch (const DataError& error) {
        log(Level::ERROR, "The layouts of " + _filter + " cannot be read: " + error.message());
        tryRetry();
    }
}

void LayoutDataService::loadPack(const std::string& hash)
{
    const std::string filter = _filter;
    auto loaded = bind([this, filter](Pack& pack) {
        try {
            packLoaded(filter, pack.data());
            _packs.erase(filter);
        } catch (const DataError& error) {
            log(Level::ERROR, "The layouts of " + filter + " cannot be read: " + error.message());
            packMissing(filter);
        }
    });
    auto failed = bind([this, filter] { packMissing(filter); });
    _packs[filter] = _resources->loadResource<Pack>(_urls->buildUrl(hash), {.decorate = false}, loaded, failed);
}

// Tells the player, who would otherwise wait forever.
void LayoutDataService::packMissing(std::string filter)
{
    _packs.erase(filter); // the next request loads it again
    if (hub->isCovered())
        hub->reloadClient->dispatch();
    else
        hub->show({"{UI.BaseService_7}", "{UI.BaseService_8}", "layouts", "{UI.BaseService_13}", hub->reloadClient.get(), true});
}

void LayoutDataService::packLoaded(const std::string& filter, const Bytes& pack)
{
    _layouts->addLayouts(pack);
    filteredLayoutsLoadedSignal.dispatch(filter);
}

}
