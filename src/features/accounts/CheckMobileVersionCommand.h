#pragma once
#include "accounts/MobileVersionService.h"
#include "doors/Device.h"
#include "wiring/Command.h"

namespace device {
class Browser;
}

namespace command::login {

// Asks players with an old client to update it in the store. If the server requires the update, they can't continue without it.
class CheckMobileVersionCommand : public Command {
public:
    void execute();

private:
    void check(const Value& answer);
    void show(const Value& answer);

    Inject<service::MobileVersionService> _versions;
    Inject<BaseSignal> _arrived{"MobileVersionSignal"}, _translationsLoaded{"TranslationsLoadedSignal"};
    Inject<signals::DisplayNativePopupCommandSignal> _showPopup;
    Inject<device::Browser> _browser;
    Inject<std::string> _appVersion{"appVersion"}, _appStoreUrl{"appStoreUrl"};
};

}
