#pragma once
#include "resources/ResourceRef.h"
#include "server/BaseService.h"
#include "viewLayout/ILayoutDataService.h"

namespace device {
class Files;
}
namespace model {
class ILayoutDataModel;
class PreloaderProgressTracker;
}
namespace resources {
class IUrlBuilder;
}

namespace service {

class StatsController;

class LayoutDataService : public BaseService, public ILayoutDataService {
public:
    void loadLayoutData() override;
    void loadLayoutsByFilter(const std::string& filter) override;
    static std::string relaceWithSystemFonts(std::string json); // the device's font with serifs instead of the game's

private:
    using Pack = resources::resourceTypes::BinaryDataResource;

    void packRead(const std::optional<Bytes>&);
    void filteredLayoutsArrived(const Value& answer);
    void loadPack(const std::string& hash);
    void packMissing(std::string filter);
    void packLoaded(const std::string& filter, const Bytes&);

    std::string _filter; // of the running request
    std::map<std::string, resources::ResourceRef<Pack>> _packs; // those that are loading, by filter
    Inject<BaseSignal> _layoutsLoaded{"LayoutDataLoadedSignal"};
    Inject<model::ILayoutDataModel> _layouts;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<StatsController> _stats;
    Inject<device::Files> _files;
    Inject<resources::ResourceManager> _resources;
    Inject<resources::IUrlBuilder> _urls{"assetUrlBuilder"};
};

}
