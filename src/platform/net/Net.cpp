#include "net/Net.h"
#include "Kernel.h"
#include "device/LifeCycle.h"
#include "device/Script.h"
#include "net/Http.h"
#include "net/Loads.h"
#include "net/Reachability.h"
#include "net/curl/CurlTransport.h"

namespace net {

namespace {

// Connects network and device: the game closes only when its requests are sent, and scripts can cut off the network.
class DeviceWatch : public Scoped {
    void postConstruct() override
    {
        listen(_life->finishing, [this](bool& isBusy) { isBusy |= _http->isSending(); });
        listen(_script->raised, [this](const std::string& event) {
            if (event == "network.lost" || event == "network.back")
                _http->setOffline(event == "network.lost");
        });
    }

    Inject<device::LifeCycle> _life;
    Inject<device::Script> _script;
    Inject<HttpClient> _http;
};

}

void installNet(Kernel& kernel, std::unique_ptr<Transport> transport)
{
    Injector& injector = kernel.injector;
    if (!transport)
        transport = makeCurlTransport(injector.get<AddressBook>());
    injector.value(injector.make<HttpClient>(std::move(transport)));
    injector.singleton<LoadQueue>();
    injector.singleton<Reachability>();
    injector.value<Ref<Scoped>>(injector.make<DeviceWatch>(), "network");
}

}
