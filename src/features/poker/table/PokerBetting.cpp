#include "poker/table/PokerBetting.h"
#include "poker/table/PokerPreActions.h"
#include "poker/table/PokerSeats.h"
#include "poker/table/PokerTableMediator.h"
#include "poker/table/PokerVisit.h"
#include "poker/table/TablePanels.h"
#include "view/PopupManager.h"

namespace mediator {

using namespace constants::poker::PokerEnums;
namespace poker = dataModel::action::poker;

void PokerBetting::setUp()
{
    plays(&PokerBetting::processSitAction);
    plays(&PokerBetting::processStandUpAction);
    plays(&PokerBetting::processFundAction);
    plays(&PokerBetting::processRemoveFromHand);
    plays(&PokerBetting::bet);
    plays(&PokerBetting::call);
    plays(&PokerBetting::processCheckAction);
    plays(&PokerBetting::raise);
    plays(&PokerBetting::allIn);
    plays(&PokerBetting::processSmallBlindAction);
    plays(&PokerBetting::processBigBlindAction);
    plays(&PokerBetting::processPostBlindsAction);
    plays(&PokerBetting::processBlindsNowAction);
    plays(&PokerBetting::processDealerButtonAt);
    plays(&PokerBetting::processCollectBets);
    plays(&PokerBetting::processRefundBet);
    plays(&PokerBetting::processFoldAction);
    plays(&PokerBetting::processPlayerTurnAction, Playing::AtOnce, GAMESTATUS_NONE);
    listen(_model->idleUpdateSignal, [this](const Player& player) {
        if (view().talk.currentTurnSeat == player.seatNumber && view().tableSpec) // the time begins again
            view().startTimer(player.seatNumber, view().tableSpec->turnSeconds(player.idleCount));
    });
}

// Sitting down and standing up

void PokerBetting::processSitAction(const poker::PokerSit& action)
{
    if (!action.player)
        return _console->logError("[POKER] nobody to seat: " + action.text());
    const std::string& id = action.player->userId;
    _console->logDebug(
        "[POKER] processSitAction(...): processSitAction seat " + std::to_string(action.seatNumber) + " player " + id);
    if (isOwn(action.seatNumber) && id == _player->playerId)
        view().updateGameStatus(GAMESTATUS_WAITINGNXTRND);
    Ref<Player> player = _model->getPlayer(id);
    if (player) {
        _console->logWarning("[POKER] processSitAction(...): player already at table( " + id + " wants seat "
            + std::to_string(action.seatNumber) + " )");
        std::string seats = "\n_____\nServer Seated";
        for (const auto& [who, seat] : action.seated)
            seats += "\nseat: " + std::to_string(seat) + " used by: " + who;
        seats += "\n_____\nModel Seats";
        for (const auto& [seat, held] : _model->seats())
            seats += "\nseat: " + std::to_string(seat) + " used by: " + held->playerId;
        _console->logWarning(seats);
        if (view().hasSeatView(player->seatNumber)) {
            _console->logDebug("[POKER] processSitAction(...): player already sitting");
            if (id == _player->playerId)
                view().setContextValue("playerStatus", "sitting");
            return;
        }
        _console->logError("[POKER] processSitAction(...): player was at table but not sat?");
        _model->removeSeat(player->seatNumber);
        _model->removePlayer(*player);
    } else {
        _console->logDebug("[POKER] processSitAction(...): creating new player");
        player = make<Player>();
    }
    player->populateFromPlayerSummary(*action.player);
    player->seatNumber = action.seatNumber;
    player->activeDrinks = dataModel::copiesOf(action.activeDrinks);
    _model->addPlayer(player);
    _table.seats().addSeat(*player);
    view().hideSeatCards(action.seatNumber);
    view().talk.seatsUpdatedSignal.dispatch();
    if (id == _player->playerId) {
        _player->setSeatNumber(action.seatNumber);
        _table.visit().attemptToSit();
    }
}

void PokerBetting::processStandUpAction(const poker::StandUp& action)
{
    const std::string seat = std::to_string(action.seatNumber);
    _console->logDebug("[POKER] processStandUpAction(...): seatNumber: " + seat);
    const Ref<Player> player = _model->getPlayerAtSeat(action.seatNumber);
    const bool isLocal = player && player->userId == _player->playerId;
    if (player)
        player->seatNumber = -1;
    _table.seats().removeSeat(action.seatNumber, isLocal);
    if (isLocal) {
        _console->logDebug("[POKER] We are standing up from seatNumber: " + seat);
        view().toOrthographic();
        _player->chipStack.set(0);
        _player->leaveTable();
        _player->setSeatNumber(0);
        view().talk.idleHandsCount = 0;
        _table.visit().showAsSpectator();
    }
    if (player) {
        _console->logDebug("[POKER] Player '" + player->firstName() + "' is standing up from seatNumber: " + seat);
        _model->removePlayer(*player);
    }
    view().talk.seatsUpdatedSignal.dispatch();
}

void PokerBetting::processFundAction(const poker::Fund& action)
{
    _console->logDebug("[POKER] processFundAction() action:" + action.text());
    Player* player = _model->getPlayerAtSeat(action.seatNumber);
    if (!player)
        return _console->logError("[POKER] no player at seat to process fund: " + action.text());
    player->setBalance(action.amount);
    showBalance(*player);
}

void PokerBetting::processRemoveFromHand(const poker::RemoveFromHand& action)
{
    _console->logDebug("[POKER] processRemoveFromHand(...): seatNumber: " + std::to_string(action.seatNumber));
    Player* player = playerAt(action.seatNumber, action);
    if (!player)
        return;
    _model->removeSeat(action.seatNumber);
    const bool isNews = !player->needsToPostBlind && !isTournament() && player == own();
    if (isNews && _injector->find<view::MakeBlindsNotice>("BlindsNotificationView"))
        _popups->open<view::MakeBlindsNotice>("BlindsNotificationView", {.modal = false}, -1, -1);
    player->needsToPostBlind = true;
}

// Bets

void PokerBetting::clearBets()
{
    _model->currentBet = 0;
    for (const auto& player : _model->players())
        player->bet = 0;
    for (const auto& [number, seat] : _model->seats())
        seat->bet = 0;
}

void PokerBetting::processBetAction(const Bet& action, double added)
{
    const auto seat = _model->seats().find(action.seatNumber);
    Player* player = playerAt(action.seatNumber, action);
    if (!player || seat == _model->seats().end())
        return;
    player->setBalance(player->balance() - added);
    player->bet += added;
    seat->second->bet += added;
    showBalance(*player);
    view().setSeatBet(action.seatNumber, action.amount);
}

void PokerBetting::show(const Bet& action, uint32_t seatAction, double chips) const
{
    view().setSeatAction(action.seatNumber, isOwn(action.seatNumber), int(seatAction), chips);
}

void PokerBetting::bet(const Bet& action)
{
    processBetAction(action);
    show(action, SEATACT_BET, action.amount);
    _table.preActions().forgetCheck();
}

void PokerBetting::call(const poker::Call& action)
{
    processBetAction(action);
    show(action, SEATACT_CALL, action.amount);
}

void PokerBetting::processCheckAction(const poker::Check& action)
{
    show(action, SEATACT_CHECK);
}

void PokerBetting::raise(const poker::Raise& action)
{
    _model->raiseAllowed = !action.cap;
    processBetAction(action);
    show(action, SEATACT_RAISE, action.amount);
    if (const Player* player = own()) {
        auto& choice = _table.preActions();
        if (choice.forgetCall()) {
        } else if (choice.chosen() == ACT_CHECK)
            choice.forgetCheck();
        else if (player->balance() == 0)
            view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_IDLE);
    }
    _table.preActions().updatePreActButtons();
}

void PokerBetting::allIn(const poker::AllIn& action)
{
    processBetAction(action);
    show(action, SEATACT_ALLIN);
    _table.preActions().forgetCall();
    _table.preActions().forgetCheck();
    _table.preActions().updatePreActButtons();
}

// A player with fewer chips than the blind pays all of them. The others still have to match the whole blind.
void PokerBetting::postBlind(const Bet& action, const char* name, double blind, uint32_t seatAction)
{
    const Player* player = playerAt(action.seatNumber, action);
    if (!player)
        return;
    _console->logDebug("[POKER] player:" + player->firstName() + " is " + name + " for $" + numberText(action.amount));
    const bool isShort = player->balance() < blind;
    if (isShort)
        _console->logDebug(
            std::string("[POKER] player is below the ") + (seatAction == SEATACT_BLINDBIG ? "big" : "small") + " blind");
    _model->currentBet = std::max(_model->currentBet, blind);
    processBetAction(action, isShort ? player->balance() : action.added);
    show(action, seatAction);
}

void PokerBetting::processSmallBlindAction(const poker::SmallBlind& action)
{
    postBlind(action, "SmallBlind", _model->smallBlind, SEATACT_BLINDSMALL);
}

void PokerBetting::processBigBlindAction(const poker::BigBlind& action)
{
    postBlind(action, "BigBlind", _model->bigBlind, SEATACT_BLINDBIG);
}

void PokerBetting::processPostBlindsAction(const poker::PostBlinds& action)
{
    for (const int32_t number : action.seatsBlinded) {
        Player* player = playerAt(number, action);
        if (!player)
            continue;
        _console->logDebug("[POKER] player:" + player->firstName() + " is PostBlinded for $" + numberText(action.amount));
        const double paid = std::min(action.amount, player->balance()); // nobody pays more than they have
        player->setBalance(player->balance() - paid);
        player->bet += paid;
        if (const auto seat = _model->seats().find(number); seat != _model->seats().end())
            seat->second->bet += paid;
        showBalance(*player);
        view().setSeatBet(number, action.amount);
    }
}

void PokerBetting::processBlindsNowAction(const poker::BlindsNow& action)
{
    _model->smallBlind = action.small;
    _model->bigBlind = action.big;
    _console->logDebug("Blinds now " + numberText(action.big) + "/" + numberText(action.small));
}

void PokerBetting::processDealerButtonAt(const poker::DealerButtonAt& action)
{
    _model->dealerButton = action.seatNumber;
    view().placeDealerButton(action.seatNumber);
}

void PokerBetting::processCollectBets(const poker::CollectBets& action)
{
    _console->logDebug("[POKER] processCollectBets(" + action.text() + ")");
    _model->setPotValue(action.pot, action.total);
    clearBets();
    view().collectBets(action.pot, action.total);
}

void PokerBetting::processRefundBet(const poker::RefundBet& action)
{
    Player* player = playerAt(action.seatNumber, action);
    if (!player)
        return;
    player->setBalance(player->balance() + action.amount);
    showBalance(*player);
}

// A player who was idle for two hands has to stand up.
void PokerBetting::processFoldAction(const poker::Fold& action)
{
    const bool isLocal = isOwn(action.seatNumber);
    if (view().talk.currentTurnSeat == action.seatNumber)
        view().talk.currentTurnSeat = -1;
    view().setSeatFold(action.seatNumber, isLocal);
    --_model->playersInHand;
    if (isLocal) {
        if (view().talk.idleHandsCount >= 2 && !isTournament()) { // not ==, because a hand may end without a fold
            _table.visit().onStandUpSignal();
            view().talk.idleHandsCount = 0;
        }
        view().talk.foldControlsUpdateSignal.dispatch();
    }
    _model->removeSeat(action.seatNumber);
    if (isLocal)
        view().talk.updateSpectatePlaySignal.dispatch(true);
}

// Turns

void PokerBetting::processPlayerTurnAction(const poker::PlayerTurnAction& action)
{
    auto& choice = _table.preActions();
    choice.takePrivateData();
    _console->logDebug(
        "[POKER] processPlayerTurnAction(...): pre-act: " + std::to_string(choice.chosen()) + " action:" + action.text());
    view().talk.currentTurnSeat = action.seatNumber;
    const Player* player = playerAt(action.seatNumber, action);
    if (!player)
        return;
    view().highlightSeat(action.seatNumber);
    if (view().hasSeatView(action.seatNumber)) // the player may have stood up just before the turn
        view().startTimer(action.seatNumber, view().tableSpec->turnSeconds(player->idleCount));
    if (!own() || _player->seatNumber() <= 0)
        return;
    _model->currentBet = action.minBet;
    _model->currentMinRaise = action.minRaise;
    choice.updatePreActButtons(); // drops a choice that was made just when the price rose
    if (player == own())
        takeOwnTurn(*player);
}

void PokerBetting::takeOwnTurn(const Player& player)
{
    if (auto* dialog = _popups->find("BuyInDialogView"))
        dialog->removeFromParent(true); // it would cover the cards while the time runs
    auto& choice = _table.preActions();
    if (choice.chosen() == ACT_CALLANY && _model->currentBet == player.bet)
        choice.choose(ACT_NONE); // there is nothing to pay, so let the player decide
    switch (choice.chosen()) {
    case ACT_NONE:
        view().startPlayerTimer(view().tableSpec->turnSeconds(player.idleCount));
        view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_ACTION);
        break;
    case ACT_CHECK:
    case ACT_CALL:
    case ACT_CALLANY:
        _table.visit().onBetSignal(std::trunc(std::min(_model->currentBet, player.bet + player.balance())));
        view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_ACTION);
        break;
    case ACT_CHECKFOLD:
        if (player.bet >= _model->currentBet) {
            _table.visit().onBetSignal(_model->currentBet);
            break;
        }
        _table.visit().onFoldSignal();
        view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_IDLE);
        break;
    case ACT_FOLD:
        _table.visit().onFoldSignal();
        view().endTimer();
        view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_IDLE);
        break;
    default:
        break;
    }
    choice.updatePlayerHandStrength();
    choice.updatePreActButtons();
    choice.choose(ACT_NONE);
    choice.hasActed = true;
}

}
