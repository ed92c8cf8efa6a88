#pragma once
#include "server/BaseService.h"
#include "wiring/Signal.h"

namespace service {

// Asks the server which client versions it accepts. The answer is sent with "MobileVersionSignal".
class MobileVersionService : public BaseService {
public:
    static constexpr const char* MOBILE_VERSION = "mobileversion";
    void getMobileVersion()
    {
        get(MOBILE_VERSION, [this](const Value& answer) { _arrived->dispatch(answer); });
    }

private:
    Inject<BaseSignal> _arrived{"MobileVersionSignal"};
};

}
