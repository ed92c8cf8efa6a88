#include "accounts/CheckMobileVersionCommand.h"
#include "base/Log.h"
#include "core/MathUtil.h"
#include "device/Alerts.h"
#include "device/Browser.h"
#include "texts/Translation.h"

namespace command::login {

using util::i18n::Translation;

void CheckMobileVersionCommand::execute()
{
    stay();
    listenOnce(*_arrived, &CheckMobileVersionCommand::check);
    listenOnce(*_translationsLoaded, &CheckMobileVersionCommand::finish); // this signal starts a new check
    _versions->getMobileVersion();
}

void CheckMobileVersionCommand::check(const Value& answer)
{
    const std::string minimum = answer["minimumVersion"].textOr("");
    if (answer["status"].textOr("") == dataModel::Response::OK_STATUS && !minimum.empty()
        && util::VersionUtil::compare(*_appVersion, minimum) < 0)
        show(answer);
    else
        finish();
}

void CheckMobileVersionCommand::show(const Value& answer)
{
    std::vector<std::string> buttons{Translation::get("UI", "MobileUpdateOK")};
    if (answer["forceUpdate"].textOr("") != "true")
        buttons.push_back(Translation::get("UI", "MobileUpdateCancel"));
    const std::string message = answer["message"].textOr("");
    _alerts->show(Translation::get("UI", "MobileUpdateTitle"), Translation::get("UI", message), std::move(buttons),
        bind([this, answer](int pressed) {
            if (pressed == 0) {
                _browser->open(*_appStoreUrl);
                show(answer);
            } else {
                log(Level::MESSAGE, "Player has chosen to not update to the latest version.");
                finish();
            }
        }));
}

}
