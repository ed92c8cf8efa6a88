#include "resources/resourceTypes/DataBundleResource.h"
#include "resources/ResourceManager.h"

namespace resources::resourceTypes {

void DataBundleResource::initContent(const Contents& contents)
{
    _bundle = DataBundle::fromByteArray(contents[0]);
    confirmLoaded();
}

void DataBundleResource::watch(net::Load& load)
{
    listen(load.progressed, [this] { _manager->reportProgress(); });
}

BaseResource* DataBundleResource::getChildResource(int index) const
{
    return index >= 0 && index < numChildren() ? _children[size_t(index)] : nullptr;
}

void DataBundleResource::disposing()
{
    _bundle = nullptr; // what was made from it keeps it, to come back when the GPU has lost it
    _children.clear();
    BaseResource::disposing();
}

}
