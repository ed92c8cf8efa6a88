#pragma once
#include "resources/DataBundle.h"
#include "resources/resourceTypes/BaseResource.h"

namespace resources::resourceTypes {

// Many files packed into one. ResourceManager takes files from here instead of loading them. The bundle is unpacked on a worker
// thread.
class DataBundleResource : public BaseResource {
public:
    const Ref<const DataBundle>& dataBundle() const { return _bundle; }
    Bytes getDataBundleEntry(std::string_view name) const { return _bundle ? _bundle->getEntry(name) : Bytes(); }

    // The resources that were created from the bundle and are in use, in order of creation.
    int numChildren() const { return int(_children.size()); }
    BaseResource* getChildResource(int index) const;

protected:
    void initContent(const Contents&) override;
    void watch(net::Load&) override;
    void disposing() override;

private:
    friend class resources::ResourceManager;
    struct Inflated {
        Bytes content;
        std::exception_ptr error;
    };
    void finish(const Inflated&);

    Bytes _broken; // the last file that couldn't be read
    Ref<const DataBundle> _bundle;
    std::vector<BaseResource*> _children;
    Inject<ResourceManager> _manager;
};

}
