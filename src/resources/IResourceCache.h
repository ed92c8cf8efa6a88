#pragma once
#include "base/Bytes.h"
#include "base/Object.h"

namespace resources {

// The assets on the device: those shipped with the game, and downloads.
class IResourceCache {
public:
    virtual ~IResourceCache() = default;
    virtual bool hasResource(std::string_view path, std::string_view hash) = 0; // a download must have this hash
    virtual std::string decorateUrl(std::string_view path) = 0; // address of the file; only if hasResource() is true
    virtual void cacheResource(std::string_view url, const Bytes& content) = 0; // only if a content host sent them
    // deletes the downloads; until the next start, shipped assets are loaded from content hosts too
    virtual void clearCache() = 0;
    virtual std::string_view defaultRootCacheLocation() const = 0; // the folder of the downloads
};

// For devices that keep no files: everything comes from the content hosts.
class NullResourceCache : public Object, public IResourceCache {
public:
    bool hasResource(std::string_view, std::string_view) override { return false; }
    std::string decorateUrl(std::string_view path) override { return std::string(path); }
    void cacheResource(std::string_view, const Bytes&) override { }
    void clearCache() override { }
    std::string_view defaultRootCacheLocation() const override { return {}; }
};

}
