#pragma once
#include "net/Loads.h"
#include "resources/AssetManifest.h"
#include "resources/ResourceRef.h"
#include "wiring/Inject.h"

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

// In what one request differs from the others.
struct LoadOptions {
    net::Priority priority = net::Priority::Normal;
    bool decorate = true; // an asset's path; false: an address that is used as it is
    double ttl = -1; // seconds that it stays without a holder; -1: as all others
    Value properties = {}; // "mipmaps", "useTextureScale"
    bool deferrable = true; // in a bundle: the view may show before it is there
};

// Gives everybody the files of the game, in the form that they are used in. Who asks for the same file shares one resource:
//
//     _picture = _resources->loadResource<TextureResource>(url, {.priority = net::Priority::Low}, bind(&Seat::showPicture));
//
// It stays while somebody holds what this gives. A failure is told once, after all attempts; who asks later hears of it too.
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
    template <class T> void unloadResource(const Urls& urls) { unload(urls, classOf<T>()); } // one that was kept

    // For the class that a layout or a bundle names. A blank address gives none.
    using Heard = std::function<void(resourceTypes::BaseResource&)>;
    std::unique_ptr<Claim> load(const Urls&, const Class& type, const LoadOptions&, Heard onLoaded = {}, Heard onFailed = {});
    // What a data bundle brought along, at once.
    ResourceRef<resourceTypes::BaseResource> addResourceFromDataBundle(
        resourceTypes::DataBundleResource&, const Urls&, const Class& type);

    AssetManifest manifest;
    // While the manifest is being read, assets wait: nobody knows where they are.
    void awaitManifest() { _awaitsManifest = !manifest.isReady(); }
    void manifestArrived();
    // Where the file of a path is: on the device, or at a content host. An address that says so already stays as it is.
    std::string decorateUrl(const std::string& url, bool useCdn = false);
    std::string getFinalUrl(const std::string& path) const; // always at a content host: for others to see
    IUrlBuilder& assetUrlBuilder() const { return *_urls; }

    double defaultTTL = 0;
    Signal<double, double> onProgress{"ResourceManager_onProgress"}; // bytes loaded and all, while a data bundle loads
    void reportProgress();
    std::string profile() const; // a line for each resource: its id and how many hold it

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

    void release(resourceTypes::BaseResource&, double ttl); // by its last claim, or one before
    void disposeResource(resourceTypes::BaseResource&);

    std::map<std::string, Ref<resourceTypes::BaseResource>> _resources; // by id
    std::vector<resourceTypes::DataBundleResource*> _bundles; // among them
    std::vector<std::unique_ptr<Claim>> _kept;
    bool _awaitsManifest = false;
    std::vector<std::function<void()>> _waiting; // for the manifest
    Inject<net::LoadQueue> _queue;
    Inject<IResourceCache> _cache;
    Inject<IUrlBuilder> _urls{"assetUrlBuilder"};
    Inject<std::string> _buildStamp{"buildStamp"};
    Inject<service::IStatsController> _stats;
};

}
