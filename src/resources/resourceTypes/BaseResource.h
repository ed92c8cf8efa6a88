#pragma once
#include "base/Bytes.h"
#include "net/Loads.h"
#include "resources/Forward.h"
#include "wiring/Inject.h"

namespace device {
struct DeviceInfo;
}
namespace service {
class IStatsController;
}

namespace resources::resourceTypes {

// A file that the game uses, or two files that belong together. There are three attempts to load it: the second uses a content
// host if the first has used the device's copy, and the third ignores all caches.
class BaseResource : public Scoped {
public:
    const std::string& id() const { return _id; }
    const std::string& name() const { return _name; } // "Common" for ".../images2/Common.webp"
    const std::vector<std::string>& urls() const { return _urls; }
    const std::vector<std::string>& retryUrls() const { return _retryUrls; } // at the content hosts; none for complete addresses
    bool isLoaded() const { return _isLoaded; }
    bool didFail() const { return _didFail; }
    int referenceCount() const { return _referenceCount; }
    int failureCount() const { return _retries; } // attempts that were repeated
    virtual size_t debugMemUsage() const { return 0; } // roughly, in bytes, of pictures and sounds

    // True if the files came in a data bundle. The resource keeps them, so that it can be loaded again after dump(), which frees
    // its GPU memory.
    bool fromBundle() const { return !_packed.empty(); }
    virtual void dump() { _isLoaded = false; }
    void loadFromBundle();

    Value properties;
    Signal<BaseResource&> onLoadComplete{"BaseResource_onLoadComplete"}, onLoadFailed{"BaseResource_onLoadFailed"};

protected:
    using Contents = std::vector<Bytes>; // of its files; missing ones are empty

    // Converts the files and calls confirmLoaded(), immediately or later. Throws DataError if they are invalid.
    virtual void initContent(const Contents&) = 0;
    void confirmLoaded();
    void confirmBegun(); // it can already be used while the rest is still loading
    void refuse(std::exception_ptr); // for errors that are found after initContent()
    virtual void watch(net::Load&) { } // called before each attempt to load
    bool isUrgent() const { return _isUrgent; } // it has normal priority, so that other loads don't interrupt it
    void refusePage(); // the server has sent an error page instead of the file
    virtual bool makeUpForFailure() { return false; }

    virtual bool isKept() const { return true; } // a download is saved on the device
    Bytes download(size_t place) const; // only while loading
    Value readJson(const Bytes&) const;

    void reload(); // after the GPU has lost it

    void disposing() override;

private:
    friend class resources::Claim;
    friend class resources::ResourceManager;

    void prepare(std::string id, Value properties);
    void startLoading(std::vector<std::string> urls, std::vector<std::string> retryUrls, net::Priority);
    void unpack(std::vector<std::string> urls, Contents files);

    net::Load& makeLoad();
    void dropLoad();
    void arrived();
    bool fail(const std::string& url, const std::string& errorText);
    void count(const char* action, const std::string& url, std::string qualifier = {}) const;
    std::string printedName() const;
    std::string shown(const std::string& url) const; // without parts that may be secret

    std::string _id, _name;
    std::vector<std::string> _urls, _retryUrls;
    Contents _packed;
    Ref<net::Load> _load; // kept until its content is converted
    bool _isLoaded = false, _didFail = false, _isUrgent = true;
    int _referenceCount = 0;
    int _retries = 0; // never reset
    Call _ttlTimer;

    Inject<net::LoadQueue> _queue;
    Inject<IResourceCache> _cache;
    Inject<service::IStatsController> _stats;
    Inject<device::DeviceInfo> _device;
};

}
