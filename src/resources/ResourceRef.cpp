#include "resources/ResourceRef.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/BaseResource.h"

namespace resources {

Claim::Claim(ResourceManager& manager, Ref<resourceTypes::BaseResource> claimed, double ttl)
    : resource(std::move(claimed))
    , ttl(ttl)
    , _manager(&manager)
{
    ++resource->_referenceCount;
    resource->_ttlTimer.cancel();
}

Claim::~Claim()
{
    if (ResourceManager* manager = _manager.get())
        manager->release(*resource, ttl);
}

void Claim::keep(std::unique_ptr<Claim> claim)
{
    if (claim && claim->_manager)
        claim->_manager->_kept.push_back(std::move(claim));
}

}
