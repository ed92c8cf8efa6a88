#include "accounts/Reauthorization.h"
#include "accounts/ILoginService.h"
#include "accounts/IQLVService.h"
#include "doors/Blackjack.h"
#include "doors/SocialNetwork.h"
#include "games/IMasterControlProgram.h"
#include "server/BaseService.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"

namespace service {

using model::LoginModel;

namespace {

constexpr double patience = 60, rest = 3; // seconds
constexpr double trial = 10'000; // milliseconds
constexpr int mostLost = 3;

}

void Reauthorization::postConstruct()
{
    listen(_login->onLogout, [this] {
        end();
        _hasFailed = _isRefused = false;
    });
}

// Servers behind one address may not know each other's sessions, or have different versions during a release. Then each login
// succeeds, and the next answer asks for another one.
void Reauthorization::renew()
{
    if (isUnderWay() || _rest.isPending())
        return;
    const bool isInTrial = epochNow() < std::exchange(_trialEnds, 0);
    if (!isInTrial)
        _lostInTrial = 0;
    if (!isInTrial || !_line->networkAvailable()) // a tunnel says nothing about the server
        begin();
    else if (++_lostInTrial <= mostLost)
        _rest = later(rest * _lostInTrial, &Reauthorization::begin);
    else
        failed();
}

void Reauthorization::begin()
{
    if (isUnderWay())
        return;
    _attempt.clear(); // but not the patience: if its login was given up, this attempt goes on
    _hasFailed = false;
    const bool isOwn = _login->sn() == LoginModel::SN_ZAZ || _login->sn() == LoginModel::SN_GUEST;
    if (_login->userId.empty()) {
        end();
        // The services were stopped when the session expired. The login screen needs them.
        _services->startAllServices();
        _displayLogin->dispatch();
    } else if (isOwn && !_accounts->hasKesId()) {
        leave(); // no account is stored on this device
    } else if (isOwn) {
        release(dynamic_cast<BaseService*>(_accounts.get()));
        await(*_ownSuccess, *_ownFailure);
        _accounts->login();
    } else if (_login->sn() == LoginModel::SN_FACEBOOK) {
        release(dynamic_cast<BaseService*>(_network.get()));
        _failure->addOnce(_attempt.bind([this] { failed(); })); // dispatched when the connection fails
        await(*_success, *_displayLogin);
        _networkLogin->dispatch();
    }
}

void Reauthorization::beginAtStart()
{
    if (!_login->userId.empty())
        return begin();
    _services->startAllServices();
    (_friends && _friends->isLoggedIn() ? _networkSuccess : _networkFail)->dispatch();
}

bool Reauthorization::isUnderWay() const
{
    return _patience.isPending() && !(_carrier && _carrier->halt && !_carrier->isAnswerDue());
}

// Starts only the service that sends the login. All others stay stopped until the attempt has succeeded.
void Reauthorization::release(BaseService* carrier)
{
    _carrier = carrier;
    if (!carrier)
        return;
    carrier->stop(); // if it was only paused, it may have a request of the old session
    carrier->start();
}

void Reauthorization::await(BaseSignal& success, BaseSignal& refusal)
{
    success.addOnce(_attempt.bind([this] { succeeded(); }));
    refusal.addOnce(_attempt.bind([this] { refused(); }));
    if (!_patience.isPending())
        _patience = later(patience, &Reauthorization::failed);
}

void Reauthorization::end()
{
    _attempt.clear();
    _patience.cancel();
    _rest.cancel();
}

void Reauthorization::succeeded()
{
    end();
    _isRefused = false;
    _trialEnds = epochNow() + trial;
    _services->startAllServices();
    _line->closeError(); // the message about an earlier attempt
    if (_table && _table->isAtBlackjackTable())
        _resetTable->dispatch();
    _reauthSuccess->dispatch();
    _loadPlayer->dispatch(); // last, because whoever returns to the lobby now ends all requests first
}

// After the first refusal the player can try again. After the second one the stored login is invalid, and a new one is needed.
void Reauthorization::refused()
{
    if (std::exchange(_isRefused, true))
        leave();
    else
        failed();
}

void Reauthorization::leave()
{
    end();
    _mcp->reset(); // without a session, a game can't be left properly
    _logout->dispatch();
}

void Reauthorization::failed()
{
    end();
    _lostInTrial = 0;
    _hasFailed = true;
    _networkError->dispatch(bind(&Reauthorization::tryAgain));
}

// The error message may have been open for a long time, and the player may be logged in again.
void Reauthorization::tryAgain()
{
    if (_hasFailed)
        begin();
}

}
