#include "accounts/CheckMobileVersionCommand.h"
#include "base/Log.h"
#include "core/MathUtil.h"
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
    dataModel::NativePopupContent popup{.title = Translation::get("UI", "MobileUpdateTitle"),
        .message = Translation::get("UI", answer["message"].textOr("")),
        .button1Text = Translation::get("UI", "MobileUpdateOK"),
        .button1callback = bind([this, answer] {
            _browser->open(*_appStoreUrl);
            show(answer);
        })};
    if (answer["forceUpdate"].textOr("") != "true") {
        popup.button2Text = Translation::get("UI", "MobileUpdateCancel");
        popup.button2Callback = bind([this] {
            log(Level::MESSAGE, "Player has chosen to not update to the latest version.");
            finish();
        });
    }
    _showPopup->dispatch(popup);
}

}
