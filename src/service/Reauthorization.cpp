#include "service/Reauthorization.h"
#include "model/IMasterControlProgram.h"
#include "model/LoginModel.h"
#include "service/BaseService.h"
#include "service/ILoginService.h"
#include "service/IQLVService.h"
#include "service/ServiceHub.h"

namespace service {

using model::LoginModel;

namespace {

constexpr double patience = 60; // seconds

}

void Reauthorization::begin()
{
    if (isUnderWay())
        return;
    _attempt.clear();
    _patience.cancel();
    _hasFailed = false;
    const std::string& kind = _login->sn();
    if (_login->userId.empty()) {
        // Whoever wanted this has stopped all services, and nobody else would start them.
        _services->startAllServices();
        _displayLogin->dispatch();
    } else if (kind == LoginModel::SN_ZAZ || kind == LoginModel::SN_GUEST) {
        release(dynamic_cast<BaseService*>(_accounts.get()));
        await(*_ownSuccess, *_ownFailure);
        _accounts->login();
    } else if (kind == LoginModel::SN_FACEBOOK) {
        release(dynamic_cast<BaseService*>(_network.get()));
        await(*_success, *_failure);
        _networkLogin->dispatch();
    }
}

bool Reauthorization::isUnderWay() const
{
    return _patience.isPending() && !(_carrier && _carrier->halt && !_carrier->isAnswerDue());
}

// All others wait for the outcome.
void Reauthorization::release(BaseService* carrier)
{
    _carrier = carrier;
    if (carrier)
        carrier->start();
}

void Reauthorization::await(BaseSignal& success, BaseSignal& failure)
{
    success.addOnce(_attempt.bind([this] { succeeded(); }));
    failure.addOnce(_attempt.bind([this] { failed(); }));
    _patience = later(patience, &Reauthorization::failed);
}

void Reauthorization::succeeded()
{
    _attempt.clear();
    _patience.cancel();
    _services->startAllServices();
    _loadPlayer->dispatch();
    if (_mcp->isCurrentStateBlackjack() && !_mcp->isCurrentStateLobby())
        _resetTable->dispatch();
    _reauthSuccess->dispatch();
}

void Reauthorization::failed()
{
    _attempt.clear();
    _patience.cancel();
    _hasFailed = true;
    _showError->dispatch(bind(&Reauthorization::tryAgain));
}

// The message may have been up for long, and the player be in again.
void Reauthorization::tryAgain()
{
    if (_hasFailed)
        begin();
}

}
