#pragma once
#include "base/Dictionary.h"
#include "resources/IResourceCache.h"
#include "wiring/Inject.h"

namespace device {
class Files;
struct DeviceInfo;
}

namespace resources {

// Saves downloads as "cachedAssets/<path of the asset>/<hash>.<ending>", with only one file for each asset.
class MobileResourceCache : public Object, public IResourceCache {
public:
    bool hasResource(std::string_view path, std::string_view hash) override;
    std::string decorateUrl(std::string_view path) override;
    void cacheResource(std::string_view url, const Bytes& content) override;
    void clearCache() override;
    std::string_view defaultRootCacheLocation() const override;

private:
    void initialize();

    bool _isReady = false;
    Dictionary<std::string, std::string> _places; // addresses of files by asset path
    Inject<device::Files> _files;
    Inject<device::DeviceInfo> _device;
};

}
