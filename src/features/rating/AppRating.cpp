#include "base/Random.h"
#include "device/Browser.h"
#include "doors/Accounts.h"
#include "doors/Celebrations.h"
#include "doors/Device.h"
#include "doors/Rating.h"
#include "games/IMasterControlProgram.h"
#include "player/PlayerModel.h"
#include "server/EncryptedStorage.h"
#include "server/LoginModel.h"
#include "time/Time.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "view/offerDialog.h"

namespace {

constexpr const char* dialog = "AppRatingView";

class MobileAppRatingService : public Scoped, public service::IAppRatingService {
public:
    void initialize() override
    {
        _isSupported = _player->elligibleForRatingPrompt;
        _dueDate = _isSupported ? _storage->getNumber(model::LocalStorage::DUE_DATE_KEY) : epochNow();
    }

    void onLevelUp(double level) override
    {
        constexpr double levels[] = {15, 20, 25, 27, 30, 33, 36, 39}, firstOddOne = 41;
        if (std::ranges::count(levels, level) || (level >= firstOddOne && std::fmod(level, 2) == 1))
            ask();
    }
    void onBigWin(double) override { ask(); }
    void onTournamentWin(double place) override
    {
        if (place == 1)
            ask();
    }
    void onPurchase() override { ask(); }

    // Asks again after five days at the same local time, even if the clocks change in between.
    void remindLater() override
    {
        constexpr double pause = 5 * 86'400'000., minute = 60'000; // milliseconds
        _nativeLog->dispatch("MOBILEAPPRATINGSERVICE // REMIND LATER");
        const double now = epochNow();
        _dueDate = now + pause + (_time->zoneMinutes({now}) - _time->zoneMinutes({now + pause})) * minute;
        if (_isSupported)
            _storage->setNumber(model::LocalStorage::DUE_DATE_KEY, _dueDate);
    }

    void turnOff() override
    {
        _nativeLog->dispatch("MOBILEAPPRATINGSERVICE // TURN OFF");
        _isSupported = _player->elligibleForRatingPrompt = false; // the next big win may come before the next record
        _players->setAppRatingPromptElligibility(false);
    }

protected:
    void postConstruct() override
    {
        listen(_player->onLevelChanged, &MobileAppRatingService::onLevelUp);
        listen(_login->onLogout, [this] {
            _asking.cancel();
            _isWaiting = false;
        });
    }

private:
    // Asks with a delay, so that the dialog doesn't cover a win.
    void ask()
    {
        constexpr double shortest = 30, spread = 60; // seconds
        if (!_isSupported || _isWaiting || epochNow() <= _dueDate)
            return;
        _isWaiting = true;
        _asking = later(shortest + random().uniform() * spread, &MobileAppRatingService::show);
    }
    bool isBusy() const // takes part in a tournament, or sits where a dialog would cost a turn
    {
        const bool isAmongOthers = _mcp->isCurrentStateBlackjack() || _mcp->isCurrentStatePoker() || _mcp->isCurrentStateBingo();
        return _mcp->isCurrentStateTournament() || (isAmongOthers && !_mcp->isCurrentStateLobby());
    }
    void show()
    {
        if (!_isWaiting) // the player has logged out
            return;
        _celebrations->ask(view::ICelebrations::Offer, bind([this] {
            if (isBusy())
                return (void)listenOnce(_mcp->onChangeStateSignal, &MobileAppRatingService::show);
            if (_popups->isPopupShown<view::BaseDialog2View>()) // a paytable that leaves the game its buttons
                return (void)listenOnce(*_popupClosed, &MobileAppRatingService::show);
            _isWaiting = false;
            _popups->open(dialog);
        }));
    }

    bool _isSupported = true, _isWaiting = false;
    double _dueDate = 0; // epoch milliseconds
    Call _asking;

    Inject<Time> _time;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<view::ICelebrations> _celebrations;
    Inject<signals::NativeLogSignal> _nativeLog;
    Inject<model::IEncryptedStorage> _storage;
    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    Inject<service::IPlayerService> _players;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _popupClosed{"PopupClosedSignal"};
};

class AppRatingViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        addButtonListeners("rateButton", &AppRatingViewMediator::rate);
        view().whenTouched(getControl("stars", true), bind(&AppRatingViewMediator::rate)); // who sees five stars taps them
        addButtonListeners("remindLaterButton", [this] { onCloseClick(); });
        addButtonListeners("noThanksButton", [this] {
            _rating->turnOff();
            closeDialog();
        });
    }
    void rate()
    {
        _browser->open(*_page);
        _rating->turnOff();
        closeDialog();
    }
    void onCloseClick() override
    {
        _rating->remindLater();
        closeDialog();
    }

    Inject<device::Browser> _browser;
    Inject<service::IAppRatingService> _rating;
    Inject<std::string> _page{"appRatingURL"};
};

}

namespace features {

void installRating(Kernel& k)
{
    k.injector.bind<service::IAppRatingService, MobileAppRatingService>();
    k.commands.map<BaseSignal, CallCommand<&service::IAppRatingService::initialize>>("GameInteractiveSignal");
    view::offerDialog<AppRatingViewMediator>(k, dialog, "appRatingViewLayout.json");
}

}
