#pragma once
#include "base/Bytes.h"
#include <string>

namespace resources {

// The assets on the device: those shipped with the game, and downloads.
class IResourceCache {
public:
    virtual ~IResourceCache() = default;
    virtual bool hasResource(std::string_view /*path*/, std::string_view /*hash*/) { return false; } // a download needs this hash
    virtual std::string decorateUrl(std::string_view path) { return std::string(path); } // address of a file that it has
    virtual void cacheResource(std::string_view /*url*/, const Bytes&) { } // only if a content host sent them
    // Deletes the downloads. Until the next start, shipped assets are loaded from content hosts too.
    virtual void clearCache() { }
    virtual std::string_view defaultRootCacheLocation() const { return {}; } // the folder of the downloads
};

// For devices that keep no files: everything comes from the content hosts.
class NullResourceCache : public IResourceCache { };

}
