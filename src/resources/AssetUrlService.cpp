#include "resources/AssetUrlService.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "resources/IUrlBuilder.h"

namespace service {

void AssetUrlService::loadAssetUrls()
{
    log(Level::DEBUG, "loading asset_urls time: " + numberText(std::floor(now() * 1000)));
    get("asset_urls", &AssetUrlService::urlsArrived, {.isRaw = true});
}

void AssetUrlService::urlsArrived(const Value& answer)
{
    const Bytes list = answer.bytes();
    if (list.text().starts_with("https://"))
        _urls->setAssetUrls(list.text());
    else
        log(Level::ERROR, "The server's list of content hosts cannot be read.");
    later(0, [this] { _loaded->dispatch(); });
    log(Level::DEBUG, " asset_urls time: " + numberText(now()));
}

}
