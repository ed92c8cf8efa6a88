#include "resources/AssetManifestService.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "core/PreloaderProgressTracker.h"
#include "data/Amf.h"
#include "data/Hash.h"
#include "device/Files.h"
#include "records/IGameSpecs.h"
#include "reflect/Class.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/DataResource.h"
#include "server/ServiceHub.h"
#include "server/StartupData.h"
#include "time/MainLoop.h"

namespace service {

using resources::resourceTypes::JSONResource;

namespace {

void logTime(const char* what, double now)
{
    log(Level::DEBUG, " " + std::string(what) + " time: " + numberText(now));
}

}

void AssetManifestService::postConstruct()
{
    BaseService::postConstruct();
    listen(_specs->startupDataStored, &AssetManifestService::addExtraHashes);
}

void AssetManifestService::addExtraHashes(const dataModel::StartupData& data)
{
    _resources->manifest.addAssetManifestDict(data.extraAssetHashes);
}

void AssetManifestService::loadAssetManifest()
{
    _resources->awaitManifest();
    mainLoop().work(_files->reader(device::Place::App, "manifest.amf"), bind(&AssetManifestService::manifestRead));
}

void AssetManifestService::manifestRead(const std::optional<Bytes>& file)
{
    Value hashes;
    try {
        ByteReader reader(file.value_or(Bytes()));
        hashes = amf::read(reader);
    } catch (const DataError& error) {
        log(Level::ERROR, "The game's own list of files cannot be read: " + error.message());
    }
    _resources->manifest.setAssetManifest(hashes);
    if (const dataModel::StartupData* data = _specs->startupData())
        addExtraHashes(*data);
    _resources->manifestArrived();
    _preloader->incrementProgress();
    _manifestLoaded->dispatch();
    logTime("asset-manifest", now());
    // The game can't start without this list, and the splash screen would hide a popup: reload the client.
    _textureManifest = _resources->loadResource<JSONResource>("texture-manifest.json",
        bind(&AssetManifestService::textureManifestLoaded), bind([this] { hub->reloadClient->dispatch(); }));
}

void AssetManifestService::textureManifestLoaded(JSONResource& resource)
{
    _preloader->incrementProgress();
    logTime("texture-manifest", now());
    _resources->manifest.initializeTextureManifest(resource.data());
    _texturesLoaded->dispatch();
    _textureManifest.reset();
}

void AssetManifestService::loadAssetHashesByFilter(const std::string& filter, bool mayFail)
{
    _filter = filter;
    post("asset_hash", {{"filter", filter}}, &AssetManifestService::hashesArrived, {.isRaw = true, .mayFail = mayFail});
}

void AssetManifestService::hashesArrived(const Value& lines)
{
    _lines = lines.bytes();
    _resources->manifest.addAssetManifestEntries(_lines.text());
    hashesByFilterLoadedSignal.dispatch(std::exchange(_filter, {}));
}

void AssetManifestService::onLoadError(const net::HttpAnswer& answer)
{
    log(Level::ERROR, exactClass().printedName() + " load error: " + answer.errorText);
    BaseService::onLoadError(answer);
}

std::string AssetManifestService::versionOf(std::string_view word) const
{
    std::string told;
    for (std::string_view lines = _lines.text(); !lines.empty();) {
        const std::string_view line = lines.substr(0, lines.find('\n'));
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        if (line.find(word) != line.npos)
            told += std::string(line) + '\n';
    }
    return hash::md5(told);
}

}
