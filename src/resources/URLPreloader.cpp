#include "resources/URLPreloader.h"
#include "base/KernelParts.h"
#include "wiring/Injector.h"

namespace resources {

using net::LoadState;

const net::Load* URLPreloader::find(const std::string& url)
{
    const auto& loads = KernelParts::current().injector.get<URLPreloader>()._loads;
    const auto found = loads.find(url);
    return found == loads.end() ? nullptr : found->second.get();
}

void URLPreloader::loadUrl(const std::string& url)
{
    if (const net::Load* known = find(url); known && known->state() != LoadState::Failed)
        return;
    const auto load = make<net::Load>(std::vector{url});
    KernelParts::current().injector.get<URLPreloader>()._loads[url] = load;
    load->start();
}

std::optional<Bytes> URLPreloader::getResult(const std::string& url)
{
    const net::Load* load = find(url);
    return load && load->state() == LoadState::Complete ? std::optional(load->contents()[0]) : std::nullopt;
}

bool URLPreloader::isPending(const std::string& url)
{
    const net::Load* load = find(url);
    return load && load->state() != LoadState::Complete && load->state() != LoadState::Failed;
}

}
