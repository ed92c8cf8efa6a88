#pragma once
#include "resources/IAssetManifestService.h"
#include "resources/ResourceRef.h"
#include "server/BaseService.h"

namespace dataModel {
struct StartupData;
}
namespace device {
class Files;
}
namespace model {
class IGameSpecs;
class PreloaderProgressTracker;
}

namespace service {

class AssetManifestService : public BaseService, public IAssetManifestService {
public:
    void loadAssetManifest() override;
    void loadAssetHashesByFilter(const std::string& filter, bool mayFail = false) override;
    std::string versionOf(std::string_view word) const override;

protected:
    void postConstruct() override;
    void onLoadError(const net::HttpAnswer&) override;

private:
    void manifestRead(const std::optional<Bytes>&);
    void textureManifestLoaded(resources::resourceTypes::JSONResource&);
    void hashesArrived(const Value& lines);
    void addExtraHashes(const dataModel::StartupData&);

    resources::ResourceRef<resources::resourceTypes::JSONResource> _textureManifest;
    std::string _filter; // of the request that is running
    Bytes _lines; // the last answer
    Inject<resources::ResourceManager> _resources;
    Inject<device::Files> _files;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<BaseSignal> _manifestLoaded{"AssetManifestLoadedSignal"}, _texturesLoaded{"TextureManifestLoadedSignal"};
};

}
