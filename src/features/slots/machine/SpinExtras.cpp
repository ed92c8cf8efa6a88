#include "slots/machine/SpinExtras.h"
#include "base/Log.h"
#include "core/IStatsController.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "games/GameMessages.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/DelayedEventsModel.h"
#include "view/PopupManager.h"

namespace mediator {

using util::i18n::Translation;

SpinExtras::SpinExtras(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

void SpinExtras::postConstruct()
{
    listen(*_bustOut, [this] { _isBustOut = true; }); // may come with the seat already
}

void SpinExtras::setUp()
{
    listen(*_answered, [this] { _isRecordRenewed = false; });
    listen(_playerService->onReady(), [this] { _isRecordRenewed = true; });
}

void SpinExtras::spinBegins(SpinKind kind)
{
    if (kind == SpinKind::Bet)
        _isBustOut = false; // the player has got chips since
}

void SpinExtras::countFirst()
{
    if (!std::exchange(_hasSpun, true))
        _stats->event({"Load", "funnel", "first_spin_after_sit", view().themeName()});
}

void SpinExtras::fail(const std::string& message)
{
    log(Level::ERROR, "Player chips: " + std::to_string(_player->tableBalance()) + " Fail: " + message);
    _playerService->forceUpdatePlayerData(); // the bet was not taken
    _hideLoading->dispatch();
    games::sendAway(
        *_showPopup, Translation::get("UI", "BaseService_11"), Translation::get("UI", "BaseService_12", {message}), *_leaveTable);
}

void SpinExtras::learn(const Answer& answer)
{
    if (isSet(answer.endingXp))
        _player->setXp(toUint32(answer.endingXp));
    if (answer.xp > 0)
        _xp->dispatch(std::to_string(answer.xp) + " XP");
}

void SpinExtras::processDelayedEvents()
{
    _delayedEvents->processDelayedEvents(dataModel::event::FLAG_ONREELSSTOP);
    if (!spec().tournament)
        _delayedEvents->processDelayedEvents(dataModel::event::FLAG_ONNONTOURNAMENTREELSSTOP);
    if (std::exchange(_isRecordRenewed, false)) // the new record already contained what these events have added again
        _playerService->updatePlayerDataWhenReady();
}

void SpinExtras::countForOffers()
{
    if (spec().tournament)
        return;
    ++_player->slotsSpinCount;
    _impulseBuy->dispatch();
}

bool SpinExtras::checkBustOut()
{
    constexpr const char* dialog = "NewBustOutDialogView";
    const Ref<const Answer> answer = machine().answer;
    if (answer && _player->tableBalance() >= answer->lineBet * answer->linesPlayed())
        _isBustOut = false; // the player has got chips since
    // The offer would tell how the last spin ends.
    const bool isTurning = view().reelEngine().reelState() != util::ReelEngine::REEL_STATE_STOPPED;
    if (!_isBustOut || isTurning || spec().tournament || _popups->isOpen(dialog))
        return false;
    _isBustOut = false;
    _popups->open(dialog);
    return true;
}

}
