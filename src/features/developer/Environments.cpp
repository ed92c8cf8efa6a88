#include "records/MessagePopupContent.h"
#include "server/EncryptedStorage.h"
#include "texts/I18NManager.h"
#include "texts/Translation.h"
#include "view/offerDialog.h"

namespace {

// Selects the game server that this device uses after the next start.
class EnvSelectViewMediator : public mediator::BaseDialog2ViewMediator {
    struct Environment {
        const char *name, *row, *mark;
    };
    static constexpr Environment environments[] = {
        {"PROD", "rbProduction", "rbOnProduction"},
        {"STAGING", "rbStaging", "rbOnStaging"},
        {"DEV_BLUE", "rbDevBlue", "rbOnDevBlue"},
        {"DEV_GREEN", "rbDevGreen", "rbOnDevGreen"},
        {"DEV_ORANGE", "rbDevOrange", "rbOnDevOrange"},
        {"DEV_BLACK", "rbDevBlack", "rbOnDevBlack"},
    };

    void registerListeners() override
    {
        const std::string stored = _storage->textOf(model::LocalStorage::SERVER_KEY);
        for (const Environment& environment : environments) {
            if (stored == environment.name)
                _first = _chosen = &environment;
            view().whenTouched(getControl(environment.row), bind([this, &environment] { choose(environment); }));
        }
        showMark();
    }
    void choose(const Environment& environment)
    {
        _chosen = &environment;
        _storage->setString(model::LocalStorage::SERVER_KEY, environment.name);
        showMark();
    }
    void showMark()
    {
        for (const Environment& environment : environments)
            setShown(environment.mark, &environment == _chosen);
    }

    // The logout closes all dialogs, so show the message after it.
    void onCloseClick() override
    {
        const bool isChanged = _chosen != _first;
        BaseDialog2ViewMediator::onCloseClick();
        if (isChanged) {
            _logout->dispatch();
            _showPopup->tell({.title = util::i18n::Translation::get("UI", "environment_changed"),
                .message = util::i18n::Translation::get("UI", "environment_restart"),
                .persist = true});
        }
    }

    const Environment *_first = environments, *_chosen = environments;
    Inject<model::IEncryptedStorage> _storage;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _logout{"LogoutSignal"};
};

}

namespace features {

void installEnvironments(Kernel& k)
{
    view::offerDialog<EnvSelectViewMediator>(k, "EnvSelectView", "envSelectViewLayout.json");
}

}
