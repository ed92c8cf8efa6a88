#include "poker/table/PokerCompany.h"
#include "animations/AnimationUtil.h"
#include "chat/ExtendedChatModel.h"
#include "doors/Accounts.h"
#include "doors/Drinks.h"
#include "machines/ThemeStates.h"
#include "poker/table/PeekHolder.h"
#include "poker/table/PokerPlayback.h"
#include "poker/table/PokerSeats.h"
#include "poker/table/PokerTableMediator.h"
#include "poker/table/SeatView.h"
#include "texts/Translation.h"
#include "view/PopupManager.h"
#include <numeric>

namespace mediator {

namespace poker = dataModel::action::poker;
using view::PeekHolder;

PokerCompany::~PokerCompany() = default;

void PokerCompany::setUp()
{
    plays(&PokerCompany::startTournament);
    plays(&PokerCompany::processTournamentStanding);
    plays(&PokerCompany::processTournamentComplete);
    plays(&PokerCompany::processChipPeekAction);
    plays(&PokerCompany::processSendEmojiAction);
    plays(&PokerCompany::processUnlockEmojiAction);
    plays(&PokerCompany::processTriggerPokerDrinkAction);
    plays(&PokerCompany::processDeactivatePokerDrinkAction);
    plays(&PokerCompany::processSetActivePokerDrinksAction);
    listen(view().talk.showSNGWaitingInfoSignal, [this] { showSNGIntro(); });
    _notice = make<PeekHolder>(view(), view().getControl("peekHolder0", true));
}

void PokerCompany::disposing()
{
    if (_notice)
        _notice->dispose();
}

// Tournaments

void PokerCompany::startTournament(const poker::TournamentStarts&)
{
    _console->logDebug("[POKER] Tournament has started");
    view().setContextText("spectatingMessage", util::i18n::Translation::get("Poker", "spectate_message_closed_tourny"));
    view().talk.updateSpectatePlaySignal.dispatch(false);
    view().hideWaitingNote();
    view().updateGameStatus(constants::poker::PokerEnums::GAMESTATUS_NONE);
    _table.playback().hasTournamentStarted = true;
}

void PokerCompany::processTournamentStanding(const poker::TournamentStanding& action)
{
    _console->logDebug("[POKER] TournamentStanding " + action.text());
    if (!action.player || action.player->userId != _player->playerId)
        return;
    constexpr int lastDuel = 2; // who loses it, or wins, has nobody left to watch
    view().setContextText("spectatingMessage",
        util::i18n::Translation::get(
            "Poker", action.place > lastDuel ? "spectate_message_closed_tourny_out" : "spectate_message_over_tourny"));
    view().talk.updateSpectatePlaySignal.dispatch(false);
    view().setContextValue("playerStatus", "spectating");
    showSNGResults({{action.place, action.player}});
}

void PokerCompany::closePopup(std::string_view name)
{
    if (view::BaseView* shown = _popups->find(name))
        shown->removeFromParent(true);
}

void PokerCompany::showSNGResults(const view::SNGPlaces& places)
{
    constexpr const char* dialog = "SNGResultsDialogView";
    closePopup(dialog);
    if (_injector->find<view::MakeSNGResults>(dialog))
        _popups->open<view::MakeSNGResults>(dialog, {}, places, view());
}

void PokerCompany::processTournamentComplete(const poker::TournamentComplete&)
{
    _console->logDebug("[POKER] Tournament has completed");
    _table.playback().hasTournamentStarted = false;
    _table.playback().stopProcessingActions();
    _player->leaveTable();
    _table.seats().removeAllSeats();
    _model->resetGame();
    _table.chat().enabled = false;
    _blindTimerStop->dispatch();
    _popups->withdraw("BlindsNotificationView");
    view().setContextText("spectatingMessage", util::i18n::Translation::get("Poker", "spectate_message_over_tourny"));
}

void PokerCompany::showSNGIntro(bool startsWaiting)
{
    constexpr const char* dialog = "SNGIntroDialogView";
    const auto* spec = dynamic_cast<const dataModel::spec::PokerTournamentTableSpec*>(view().tableSpec.get());
    if (!spec)
        return _console->logError("[POKER] showSNGIntro(): _view.tableSpec is null or not a PokerTournamentTableSpec!");
    const auto* waits = dynamic_cast<const model::PokerThemeStateModel*>(_model->themeState.get());
    if (!waits)
        return _console->logError("[POKER] showSNGIntro(): _model.themeState is null or not a PokerThemeStateModel!");
    const Player* player = own();
    if (!player)
        return _console->logError("[POKER] showSNGIntro(): player not sitting!  _playerModel.playerId: " + _player->playerId);
    const auto* known = waits->avgWaitTime.find(player->numberOfOpponentsSeated);
    double mean = known && !known->empty() ? std::accumulate(known->begin(), known->end(), 0.) / double(known->size()) : 0;
    if (!std::isfinite(mean))
        mean = 0;
    _console->logDebug("[POKER] Waiting time approx. " + numberText(mean));
    closePopup(dialog);
    if (startsWaiting || !isSet(_satSNGTime))
        _satSNGTime = epochNow();
    if (_injector->find<view::MakeSNGIntro>(dialog))
        _popups->open<view::MakeSNGIntro>(dialog, {}, *spec, view(), mean, _satSNGTime);
}

// Drinks

bool PokerCompany::isOwnDrink(const poker::PokerDrinkAction& action) const
{
    const bool isOwn = _model->getPlayerAtSeat(action.seatNumber) && action.playerId == _player->playerId;
    if (!isOwn)
        _console->logError("[POKER] no player at seat to process action: " + action.text());
    return isOwn;
}

void PokerCompany::processTriggerPokerDrinkAction(const poker::TriggerPokerDrinkAction& action)
{
    if (!isOwnDrink(action) || !action.drinkSpecRef || !_drinks)
        return;
    auto drink = make<dataModel::StatefulInventoryReference>();
    drink->specClass = action.drinkSpecRef->specClass;
    drink->specId = action.drinkSpecRef->specId;
    drink->instanceId = action.drinkInstanceId;
    _drinks->onDrinkTrigger.dispatch(action.seatNumber, *drink, action.grants, &action.totalWinnings);
}

void PokerCompany::processDeactivatePokerDrinkAction(const poker::DeactivatePokerDrinkAction& action)
{
    Player* player = playerAt(action.seatNumber, action);
    if (!player)
        return;
    _playerService->updatePlayerDataWhenReady();
    if (action.drinkSpecRef)
        player->removeDrink(action.drinkInstanceId, *action.drinkSpecRef);
    view().updateDrinks(action.seatNumber);
    if (_drinks && isOwn(action.seatNumber))
        _drinks->onDrinkRemove.dispatch(action.seatNumber);
}

void PokerCompany::processSetActivePokerDrinksAction(const poker::SetActivePokerDrinksAction& action)
{
    if (!isOwnDrink(action))
        return;
    Player* player = _model->getPlayerAtSeat(action.seatNumber);
    player->activeDrinks = dataModel::copiesOf(action.activeDrinks);
    if (_drinks)
        _drinks->onDrinkAdd.dispatch(action.seatNumber);
}

// Emoji and peeks

void PokerCompany::streamActionYou(int32_t seat, const std::string& icon, bool isEmoji)
{
    const view::SeatView* from = view().seatView(seat);
    if (!from)
        return;
    _notice->show(from->getSeatProfilePic(), icon);
    auto* face = isEmoji ? view().getControl("faceEmojiContainer", true) : nullptr;
    if (!face)
        return;
    view().layout().skinControl("faceEmoji", view::emojiTexture(icon));
    animations::AnimationUtil::animate(face, "play");
}

void PokerCompany::showStatusEmoji(const std::string& icon)
{
    _notice->showIcon(icon);
}

void PokerCompany::processChipPeekAction(const poker::ChipPeek& action)
{
    if (!own() || isOwn(action.seatNumber))
        return;
    const view::SeatView* from = view().seatView(action.seatNumber);
    view::SeatView* at = view().seatView(action.opponentSeatNumber);
    if (from && at && !isOwn(action.opponentSeatNumber))
        at->streamAction(from->getSeatProfilePic(), PeekHolder::PEEK_ICON);
    else
        streamActionYou(action.seatNumber, PeekHolder::PEEK_ICON, false);
}

void PokerCompany::processSendEmojiAction(const poker::SendEmoji& action)
{
    if (!own() || isOwn(action.seatNumber))
        return;
    view::SeatView* from = view().seatView(action.seatNumber);
    view::SeatView* to = view().seatView(action.opponentSeatNumber);
    if (action.opponentSeatNumber == action.seatNumber) {
        if (from)
            from->setEmojiStatus(action.texture);
    } else if (to && !isOwn(action.opponentSeatNumber)) {
        if (from)
            to->streamAction(from->getSeatProfilePic(), action.texture, true);
    } else
        streamActionYou(action.seatNumber, action.texture, true);
}

void PokerCompany::processUnlockEmojiAction(const poker::UnlockEmojiPackage& action)
{
    if (!isOwn(action.seatNumber))
        return;
    _player->unlockedEmojiPacks = action.unlockedEmojiPacks;
    for (int seat = 1; seat <= view().tableSpec->numSeats; ++seat) {
        const view::SeatView* shown = view().seatView(seat);
        if (shown && shown->panel() && shown->panel()->isOpen())
            shown->panel()->updateEmojisOnBuy();
    }
}

}
