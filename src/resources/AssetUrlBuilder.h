#pragma once
#include "resources/IUrlBuilder.h"
#include "wiring/Inject.h"
#include <map>

namespace resources {

// Distributes the assets over the content hosts. A file always comes from the same host until its content changes.
class AssetUrlBuilder : public Object, public IUrlBuilder {
public:
    std::string buildUrl(std::string_view path, const Value& params = {}, int retry = 0) override;
    std::string assetUrls() const override;
    void setAssetUrls(std::string_view) override;

protected:
    void postConstruct() override { setAssetUrls(*_assetUrls); }

private:
    std::vector<std::string> _hosts;
    std::map<std::string, uint32_t, std::less<>> _bases; // by path: number that selects the host
    Inject<std::string> _assetUrls{"assetUrls"}; // those of the start
};

}
