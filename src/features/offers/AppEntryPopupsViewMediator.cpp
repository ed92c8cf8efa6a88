#include "offers/AppEntryPopupsViewMediator.h"
#include "base/Log.h"
#include "doors/Offers.h"
#include "games/IMasterControlProgram.h"
#include "player/PlayerModel.h"
#include <array>

namespace mediator {

namespace {

constexpr std::array POPUP_LIST{"motd", "holidaySale", "xpromo", "inbox", "sendGifts", "inviteFriends"};
constexpr int MAX_TO_DISPLAY = 6;
constexpr int MIN_LEVEL_INTERSTITIAL_THRESHOLD = 5;

void trace(Level level, const std::string& text)
{
    log(level, "AppEntryPopupsViewMediator::" + text);
}

}

void AppEntryPopupsViewMediator::registerListeners()
{
    listen(*_popupClosed, &AppEntryPopupsViewMediator::popupClosed);
    listen(_mcp->onChangeStateSignal, [this] {
        if (!_mcp->isCurrentStateLobby()) // the player has begun to play
            finish();
    });
}

void AppEntryPopupsViewMediator::layoutComplete()
{
    trace(Level::DEBUG, "Starting up...");
    if (_interstitials)
        _interstitials->inAppEntryMode = true;
    if (isWelcome())
        ask();
    else
        finish();
}

bool AppEntryPopupsViewMediator::isWelcome() const
{
    if (!_interstitials || !player || !_mcp->isCurrentStateLobby())
        return false;
    if (player->level() < MIN_LEVEL_INTERSTITIAL_THRESHOLD) {
        trace(Level::MESSAGE, "Skipping because level is below MIN_LEVEL_INTERSTITIAL_THRESHOLD");
        return false;
    }
    return !(player->settings && !player->settings->showPopups) && !_interstitials->useAppLink;
}

void AppEntryPopupsViewMediator::ask()
{
    _isAsking = true;
    bool isShown = false;
    while (!isShown && _next < POPUP_LIST.size() && _closed < MAX_TO_DISPLAY) {
        const std::string name = POPUP_LIST[_next++];
        const int closedBefore = _closed;
        const bool succeeded = _interstitials->showSpecificInterstitial(name);
        trace(Level::MESSAGE, "Popup: " + name + (succeeded ? " Succeeded" : " False"));
        isShown = succeeded && _closed == closedBefore; // the offer may have closed again already
    }
    _isAsking = false;
    if (_next == POPUP_LIST.size() || _closed >= MAX_TO_DISPLAY)
        finish();
}

void AppEntryPopupsViewMediator::popupClosed()
{
    if (!_interstitials || !_interstitials->inAppEntryMode)
        return; // the last offer has been shown
    ++_closed;
    trace(Level::MESSAGE,
        std::string("onPopupClosed: ") + (_next ? POPUP_LIST[_next - 1] : "") + " Shown: " + std::to_string(_closed)
            + " ListIndex: " + std::to_string(_next));
    if (!_isAsking)
        ask();
}

// Removes the view in the next frame, because finish() may be called while the view is still being set up.
void AppEntryPopupsViewMediator::finish()
{
    trace(Level::DEBUG, "Finished...");
    if (_interstitials)
        _interstitials->inAppEntryMode = false;
    later(0, &AppEntryPopupsViewMediator::remove);
}

// Also needed if the player logs out meanwhile. Otherwise no other offers would be shown any more.
void AppEntryPopupsViewMediator::onRemoveFromStage()
{
    if (_interstitials)
        _interstitials->inAppEntryMode = false;
}

}
