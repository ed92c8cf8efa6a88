#include "resources/resourceTypes/DataBundleResource.h"
#include "base/Error.h"
#include "resources/ResourceManager.h"
#include "time/MainLoop.h"

namespace resources::resourceTypes {

void DataBundleResource::initContent(const Contents& contents)
{
    if (fromBundle())
        return finish({DataBundle::inflated(contents[0]), nullptr});
    if (contents[0] == _broken) // the next attempt has loaded the same file
        throw DataError("The data bundle is still broken.");
    mainLoop().work(
        [file = contents[0]]() -> Inflated {
            try {
                return {DataBundle::inflated(file), nullptr};
            } catch (const Error&) {
                return {file, std::current_exception()};
            }
        },
        bind([this, file = contents[0]](const Inflated& inflated) {
            try {
                finish(inflated);
            } catch (const Error&) {
                _broken = file;
                refuse(std::current_exception());
            }
        }));
}

void DataBundleResource::finish(const Inflated& inflated)
{
    if (inflated.error)
        std::rethrow_exception(inflated.error);
    _bundle = DataBundle::fromByteArray(inflated.content);
    _broken = {};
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
    _bundle = nullptr;
    _children.clear();
    BaseResource::disposing();
}

}
