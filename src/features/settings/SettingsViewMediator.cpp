#include "settings/SettingsViewMediator.h"
#include "data/Percent.h"
#include "device/Browser.h"
#include "device/LifeCycle.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/MessagePopupContent.h"
#include "server/ExperimentModel.h"
#include "sounds/Presses.h"
#include "texts/I18NManager.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace mediator {

using Settings = dataModel::PlayerSettingsData;
using util::LocUtil;
using util::i18n::Translation;

template <class F> void SettingsViewMediator::addToggle(const char* id, F value, Callback<> changed)
{
    auto* button = getButton(id, true);
    if (!button)
        return;
    _toggles.push_back([this, id, value] { showToggle(id, value()); });
    listen(*button, display::EventType::Triggered, [this, id, value, changed] {
        if (!_player->settings)
            return;
        value() = !value();
        showToggle(id, value());
        changed();
    });
}

void SettingsViewMediator::registerListeners()
{
    auto addSetting = [this](const char* id, bool Settings::*field) {
        addToggle(
            id, [this, field]() -> bool& { return (*_player->settings).*field; }, bind([this, field] { chose(field); }));
    };
    addSetting("profanityFilter", &Settings::profanityFilterEnabled);
    addSetting("privateProfile", &Settings::privateProfile);
    addSetting("keyboardShortcuts", &Settings::keyboardEnabled);
    addSetting("bots", &Settings::botsEnabled);
    addSetting("chatToasters", &Settings::showChatToasters);
    addSetting("highVisDeck", &Settings::highVisDeck);
    addToggle(
        "email", [this]() -> bool& { return _player->emailOptedIn; }, bind([this] { _optIn->dispatch(_player->emailOptedIn); }));

    listen(getButton("logoutButton", true), display::EventType::Triggered, [this] {
        sounds::Presses::answered(); // without a sound
        save();
        _logout->dispatch();
    });
    listen(getButton("language", true), display::EventType::Triggered, [this] { openAndClose("LocaleSelectionDialogView"); });
    listen(getButton("responsibleGaming", true), display::EventType::Triggered,
        [this] { openAndClose("ResponsibleGamingDialogView"); });
    listen(getButton("gameAccountCrossPromoButton", true), display::EventType::Triggered,
        [this] { _browser->open(*_partnerPage + writePercents(_player->playerId)); });
    listen(getButton("helpButton", true), display::EventType::Triggered, [this] { openAndClose("HelpView"); });
    listen(_life->closing, &SettingsViewMediator::save);
}

void SettingsViewMediator::layoutComplete()
{
    if (_player->settings)
        fill();
    else
        listenOnce(*_playerDataLoaded, &SettingsViewMediator::fill);
    if (auto* promotion = getControl("gameAccountCrossPromo", true)) {
        promotion->setVisible(!_partnerPage->empty() && _experiments->has(enums::ActiveExperiments::GAMEACCOUNT_CROSSPROMO_ON));
        if (auto* around = dynamic_cast<kit::Control*>(promotion->parent()))
            around->invalidate();
    }
}

void SettingsViewMediator::fill()
{
    if (!_player->settings)
        return;
    if (auto* version = getLabel("versionLabel")) {
        const bool isSame = _appStoreVersion->empty() || *_appStoreVersion == *_appVersion;
        version->setPlainText(
            Translation::get("UI", "settings_version", {*_appVersion + (isSame ? "" : " (" + *_appStoreVersion + ")")}));
    }
    write("kesIdLabel", Translation::get("UI", "settings_player", {_player->playerId}));
    if (getControl("localeSelectedLanguageImage", true))
        layout().skinControl("localeSelectedLanguageImage", "Settings/" + language() + "Label");
    if (auto* button = getButton("language", true))
        button->setEnabled(_texts->localizes);
    for (const auto& show : _toggles)
        show();
}

std::string SettingsViewMediator::language() const
{
    return LocUtil::findLanguageForLocaleId(_texts->getLocale().name());
}

void SettingsViewMediator::showToggle(const char* id, bool isOn)
{
    auto* button = getButton(id);
    button->setSelected(isOn);
    button->setPlainText(Translation::get("UI", isOn ? "settingsON" : "settingsOFF"));
}

void SettingsViewMediator::chose(bool Settings::*field)
{
    _chosen.emplace_back(field, (*_player->settings).*field);
    if (field == &Settings::highVisDeck)
        _leaveTable->dispatch();
}

void SettingsViewMediator::save()
{
    if (!_player->settings || _chosen.empty())
        return;
    for (const auto& [field, isOn] : std::exchange(_chosen, {})) // a player record that arrived meanwhile has the former values
        (*_player->settings).*field = isOn;
    _save->dispatch();
}

// The other dialog is queued, so it opens after the settings were closed.
void SettingsViewMediator::openAndClose(const char* dialog)
{
    _popups->open(dialog);
    onCloseClick();
}

void SettingsViewMediator::onKeyUp(const display::KeyEvent& key)
{
    constexpr int p = 80;
    if (key.code != p || !key.ctrl || !key.shift || !_player->settings)
        return;
    bool& showPopups = _player->settings->showPopups;
    showPopups = !showPopups;
    chose(&Settings::showPopups);
    _showPopup->tell({.title = "Popups", .message = std::string("Popups are now ") + (showPopups ? "Enabled" : "Disabled")});
}

}
