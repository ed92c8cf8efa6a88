#pragma once
#include "resources/IUrlBuilder.h"
#include "wiring/Inject.h"
#include <map>

namespace resources {

// Spreads the assets over the content hosts: each file always comes from the same one, as long as its content stays.
class AssetUrlBuilder : public Object, public IUrlBuilder {
public:
    std::string buildUrl(std::string_view path, const Value& params = {}, int retry = 0) override;

protected:
    void postConstruct() override;

private:
    std::vector<std::string> _hosts;
    std::map<std::string, uint32_t, std::less<>> _bases; // by path: decides the host
    Inject<std::string> _assetUrls{"assetUrls"}; // with blanks between them, each ending in "/"
};

}
