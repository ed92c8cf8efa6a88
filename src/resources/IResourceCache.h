#pragma once
#include "base/Bytes.h"

namespace resources {

// The assets that are on the device: those that came with the game, and downloads.
class IResourceCache {
public:
    virtual ~IResourceCache() = default;
    virtual bool hasResource(std::string_view path, std::string_view hash) = 0; // of a download only the one with this hash
    virtual std::string decorateUrl(std::string_view path) = 0; // of one that it has
    virtual void cacheResource(std::string_view url, const Bytes& content)
        = 0; // only what a content host has sent under its hash
    virtual void clearCache() = 0; // the downloads go, and nothing is on the device until the next start
};

}
