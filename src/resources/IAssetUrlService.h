#pragma once

namespace service {

// Asks the game server where the content hosts are, for a game whose own list is out of date.
class IAssetUrlService {
public:
    virtual ~IAssetUrlService() = default;
    virtual void loadAssetUrls() = 0; // dispatches "AssetUrlsLoadedSignal" when the new hosts are in use
};

}
