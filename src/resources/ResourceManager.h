#pragma once
#include "net/Loads.h"
#include "resources/AssetManifest.h"
#include "resources/ResourceRef.h"
#include "wiring/Inject.h"

class Injector;

namespace service {
class IStatsController;
}

namespace resources {

// One file, or a picture and its description.
struct Urls {
    Urls(std::string url0, std::string url1 = {})
        : url0(std::move(url0))
        , url1(std::move(url1))
    {
    }
    Urls(const char* url0)
        : url0(url0)
    {
    }
    bool isBlank() const { return url0.find_first_not_of(" \t\r\n") == std::string::npos; }
    std::string url0, url1;
};

// Options of a request.
struct LoadOptions {
    net::Priority priority = net::Priority::Normal;
    bool decorate = true; // the url is the path of an asset; false: a complete address
    double ttl = -1; // seconds for which the resource stays loaded without users; -1: defaultTTL
    Value properties = {}; // "mipmaps", "useTextureScale"
    bool deferrable = true; // in bundles: the view may appear before this file is loaded
};

// Loads the game's files and converts them to the objects that the game uses. Requests for the same file share one resource:
//
//     _picture = _resources->loadResource<TextureResource>(url, {.priority = net::Priority::Low}, bind(&Seat::showPicture));
//
// The resource stays loaded while a ResourceRef to it exists. A failure is reported once, after all attempts; later requests for
// the file are told too.
class ResourceManager : public Scoped {
public:
    static ResourceManager& instance();

    template <class T>
    ResourceRef<T> loadResource(
        const Urls& urls, const LoadOptions& options, Callback<T&> onLoaded = {}, Callback<T&> onFailed = {})
    {
        return ResourceRef<T>(load(urls, classOf<T>(), options, untyped(std::move(onLoaded)), untyped(std::move(onFailed))));
    }
    template <class T> ResourceRef<T> loadResource(const Urls& urls, Callback<T&> onLoaded = {}, Callback<T&> onFailed = {})
    {
        return loadResource<T>(urls, {}, std::move(onLoaded), std::move(onFailed));
    }
    template <class T> void unloadResource(const Urls& urls) { unload(urls, classOf<T>()); } // ends ResourceRef::keep()

    // A resource that somebody else uses or whose ttl isn't over, whether it is loaded or not; otherwise null.
    template <class T> T* getResource(const Urls& urls) const { return static_cast<T*>(find(urls, classOf<T>())); }
    // For files that the game has already. Later requests for these addresses get them without loading.
    template <class T> ResourceRef<T> addEmbeddedResource(const Urls& urls, std::vector<Bytes> files)
    {
        return ResourceRef<T>(embed(urls, classOf<T>(), std::move(files)));
    }
    void unloadAllResourcesNow(); // also those in use, which are then empty

    // For classes that are named by layouts or bundles. Null if the address is blank.
    using Heard = std::function<void(resourceTypes::BaseResource&)>;
    std::unique_ptr<Claim> load(const Urls&, const Class& type, const LoadOptions&, Heard onLoaded = {}, Heard onFailed = {});
    // Creates the resource from the data bundle, without loading. If the bundle doesn't contain it, it is loaded as usual.
    ResourceRef<resourceTypes::BaseResource> addResourceFromDataBundle(
        resourceTypes::DataBundleResource&, const Urls&, const Class& type);

    AssetManifest manifest;
    // Until the manifest has arrived, requests for assets wait, because the addresses aren't known yet.
    void awaitManifest() { _awaitsManifest = !manifest.isReady(); }
    void manifestArrived();
    // The address of an asset: on the device, or at a content host. Complete addresses of content hosts stay unchanged.
    std::string decorateUrl(const std::string& url, bool useCdn = false);
    std::string getFinalUrl(const std::string& path) const; // always at a content host, for use outside of this device
    IUrlBuilder& assetUrlBuilder() const { return *_urls; }

    double defaultTTL = 0;
    Signal<double, double> onProgress{"ResourceManager_onProgress"}; // loaded and total bytes, while a data bundle loads
    void reportProgress();
    std::string profile() const; // a line for each resource with its id and reference count

protected:
    void disposing() override;

private:
    friend class Claim;
    template <class T> static Heard untyped(Callback<T&> callback)
    {
        if (!callback)
            return {};
        return [callback = std::move(callback)](resourceTypes::BaseResource& resource) { callback(static_cast<T&>(resource)); };
    }
    void unload(const Urls&, const Class& type);
    resourceTypes::BaseResource* find(const Urls&, const Class& type) const;
    std::unique_ptr<Claim> embed(const Urls&, const Class& type, std::vector<Bytes> files);
    void start(resourceTypes::BaseResource&, const Urls&, const LoadOptions&);
    Ref<resourceTypes::BaseResource> add(const std::string& id, const Class& type, const Value& properties);
    void tell(const Claim&, Heard onLoaded, Heard onFailed);
    void locate(const std::string& url, bool isDecorated, std::vector<std::string>& first, std::vector<std::string>& retry);
    std::string checkCacheForUndecoratedUrl(const std::string& url);
    void count(bool isHit, const std::string& label) const;

    Ref<resourceTypes::BaseResource> findInBundles(
        const std::string& id, const Urls&, const Class& type, const Value& properties);
    Ref<resourceTypes::BaseResource> unpack(
        resourceTypes::DataBundleResource&, std::vector<std::string> entries, Ref<resourceTypes::BaseResource>);

    void release(resourceTypes::BaseResource&, double ttl); // called by each Claim that ends
    void disposeResource(resourceTypes::BaseResource&);

    std::map<std::string, Ref<resourceTypes::BaseResource>> _resources; // by id
    std::vector<resourceTypes::DataBundleResource*> _bundles; // the data bundles in _resources
    std::vector<std::unique_ptr<Claim>> _kept;
    bool _awaitsManifest = false;
    std::vector<std::function<void()>> _waiting; // requests that wait for the manifest
    Inject<Injector> _injector;
    Inject<net::LoadQueue> _queue;
    Inject<IResourceCache> _cache;
    Inject<IUrlBuilder> _urls{"assetUrlBuilder"};
    Inject<std::string> _buildStamp{"buildStamp"};
    Inject<service::IStatsController> _stats;
};

}
