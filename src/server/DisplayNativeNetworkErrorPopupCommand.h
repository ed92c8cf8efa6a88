#pragma once
#include "server/NetworkMonitorService.h"
#include "wiring/Command.h"

namespace command {

class DisplayNativeNetworkErrorPopupCommand : public Command {
public:
    void execute(const Callback<>& retry) { _network->showError(retry); }

private:
    Inject<service::NetworkMonitorService> _network;
};

}
