#pragma once
#include "resources/IAssetUrlService.h"
#include "server/BaseService.h"

namespace resources {
class IUrlBuilder;
}

namespace service {

class AssetUrlService : public BaseService, public IAssetUrlService {
public:
    void loadAssetUrls() override;

private:
    void urlsArrived(const Value& answer);

    Inject<resources::IUrlBuilder> _urls{"assetUrlBuilder"};
    Inject<BaseSignal> _loaded{"AssetUrlsLoadedSignal"};
};

}
