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

// A file that the game uses, or two that belong together. It is tried three times: the second time at a content host, if it came
// from the device, and the last time past all caches.
class BaseResource : public Scoped {
public:
    const std::string& id() const { return _id; }
    const std::string& name() const { return _name; } // "Common" for ".../images2/Common.webp"
    const std::vector<std::string>& urls() const { return _urls; }
    bool isLoaded() const { return _isLoaded; }
    bool didFail() const { return _didFail; }
    int referenceCount() const { return _referenceCount; }

    // Its files may have come in a bundle. It keeps them, to come back after dump(), which frees what it takes on the GPU.
    bool fromBundle() const { return !_packed.empty(); }
    virtual void dump() { _isLoaded = false; }
    void loadFromBundle();

    Value properties;
    Signal<BaseResource&> onLoadComplete{"BaseResource_onLoadComplete"}, onLoadFailed{"BaseResource_onLoadFailed"};

protected:
    using Contents = std::vector<Bytes>; // of its files; a missing one is empty

    // Makes it usable and ends with confirmLoaded(), at once or later. DataError for what is of no use.
    virtual void initContent(const Contents&) = 0;
    void confirmLoaded();
    void confirmBegun(); // it can be used already, while the rest still comes
    void refuse(std::exception_ptr); // what turns out to be of no use later
    virtual void watch(net::Load&) { } // each time that it loads
    bool isUrgent() const { return _isUrgent; } // nothing else interrupts its load
    void refusePage(); // a host has sent its error page instead of the file
    virtual bool makeUpForFailure() { return false; }

    virtual bool isKept() const { return true; } // a download, on the device
    Bytes download(size_t place) const; // while it loads
    Value readJson(const Bytes&) const;

    void reload(); // the GPU has lost it

    void disposing() override;

private:
    friend class resources::Claim;
    friend class resources::ResourceManager;

    void prepare(std::string id, Value properties);
    void startLoading(std::vector<std::string> urls, std::vector<std::string> retryUrls, net::Priority);
    void unpack(std::vector<std::string> urls, const DataBundle&);

    net::Load& makeLoad();
    void dropLoad();
    void arrived();
    bool fail(const std::string& url, const std::string& errorText);
    void count(const char* action, const std::string& url, std::string qualifier = {}) const;
    std::string printedName() const;
    std::string shown(const std::string& url) const; // without what strangers must not read

    std::string _id, _name;
    std::vector<std::string> _urls, _retryUrls;
    Contents _packed;
    Ref<net::Load> _load; // until its content is in use
    bool _isLoaded = false, _didFail = false, _isUrgent = true;
    int _referenceCount = 0;
    int _retries = 0; // for life
    Call _ttlTimer;

    Inject<net::LoadQueue> _queue;
    Inject<IResourceCache> _cache;
    Inject<service::IStatsController> _stats;
    Inject<device::DeviceInfo> _device;
};

}
