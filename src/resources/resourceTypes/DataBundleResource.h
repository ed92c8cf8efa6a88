#pragma once
#include "resources/DataBundle.h"
#include "resources/resourceTypes/BaseResource.h"

namespace resources::resourceTypes {

// Many files that came in one; ResourceManager gives them out from here instead of loading them. It is unpacked on another
// thread.
class DataBundleResource : public BaseResource {
public:
    const Ref<const DataBundle>& dataBundle() const { return _bundle; }
    Bytes getDataBundleEntry(std::string_view name) const { return _bundle ? _bundle->getEntry(name) : Bytes(); }

    // The resources that were made from it and are in use, in order of making.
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

    Bytes _broken; // the file that was of no use
    Ref<const DataBundle> _bundle;
    std::vector<BaseResource*> _children;
    Inject<ResourceManager> _manager;
};

}
