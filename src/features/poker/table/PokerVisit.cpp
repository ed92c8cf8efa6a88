#include "poker/table/PokerVisit.h"
#include "doors/Accounts.h"
#include "doors/Drinks.h"
#include "doors/Offers.h"
#include "games/MasterControlProgram.h"
#include "machines/ThemeStates.h"
#include "poker/PokerLobbyModel.h"
#include "poker/PokerService.h"
#include "poker/lobby/ScreenPart.h"
#include "poker/table/PeekHolder.h"
#include "poker/table/PokerCompany.h"
#include "poker/table/PokerDealing.h"
#include "poker/table/PokerNarrator.h"
#include "poker/table/PokerPlayback.h"
#include "poker/table/PokerPreActions.h"
#include "poker/table/PokerSeats.h"
#include "poker/table/PokerTableMediator.h"
#include "poker/table/SeatView.h"
#include "records/CurrencyType.h"
#include "records/MessagePopupContent.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include <cmath>

namespace mediator {

using namespace constants::poker::PokerEnums;
using util::i18n::Translation;

namespace {

// What keeps the player out of a cup, as a text's key. Null: nothing, or chips, which the shop has.
const char* obstacleTo(const dataModel::spec::PokerTournamentTableSpec& cup, const model::ZAZSlotsPlayerModel& player)
{
    if (player.level() < cup.levelRequired)
        return "refused_closed";
    return cup.currency == enums::CurrencyType::SNG_ENTRY && player.sngEntryTokens() == 0 ? "refused_price" : nullptr;
}

}

void PokerVisit::setUp()
{
    listen(view().talk.preShowMuckSignal, &PokerVisit::onPreShowMuckSignal);
    listen(view().talk.stackPeekButtonSignal, &PokerVisit::onStackPeekSignal);
    listen(view().talk.sendEmojiButtonSignal, &PokerVisit::onSendEmojiSignal);
    listen(view().talk.pocketCardsPeekSignal, &PokerVisit::onPocketCardsPeekSignal);
    listen(view().talk.standUpSignal, &PokerVisit::onStandUpSignal);
    listen(view().talk.leaveSignal, &PokerVisit::onLeaveSignal);
    listen(view().talk.onBetSignal, &PokerVisit::onBetSignal);
    listen(view().talk.onFoldSignal, &PokerVisit::onFoldSignal);
    listen(view().talk.showCardsSignal, &PokerVisit::onShowCardsSignal);
    listen(view().talk.spectatePlayButtonSignal, &PokerVisit::onSpectatePlayClicked);
    listen(view().talk.sitButtonSignal, [this] { // a seat is chosen, so don't offer another one
        _lobby->takeHaste();
        _offer.cancel();
    });
    listen(_service->onPokerFundServiceSignal, &PokerVisit::onFundResponse);
    listen(_service->onPokerSitAskedSignal, [this] { view().setContextValue("playerStatus", "awaited"); });
    listen(_service->onPokerSitServiceSignal, [this] { attemptToSit(); });
    listen(_service->onPokerStandUpServiceSignal, &PokerVisit::stoodUp);
    listen(_service->onPokerSitFailSignal, &PokerVisit::onSitFailResponse);
    listen(_service->onPokerRefusedSignal, &PokerVisit::refused);
    listen(_player->chips.changed, [this] { showPurse(); });
    listen(view().talk.seatsUpdatedSignal, [this] {
        if (!own())
            setSpectatingMessage();
    });
}

void PokerVisit::showPurse() const
{
    view().setContextText("playerBalance", util::LocUtil::numberToCurrency(_player->chips, false, false, 5, 0));
}

// Sitting down

void PokerVisit::attemptToSit()
{
    const Ref<Player> player = own();
    if (!player)
        return;
    doSit(*player);
    view().talk.seatsUpdatedSignal.dispatch();
    if (!isTournament())
        return view().updateGameStatus(GAMESTATUS_WAITINGNXTRND);
    const std::string& state = _model->state();
    const bool isWaiting = state.find_first_not_of(" \t\r\n") == state.npos || state == STATE_WAITING || state == "INITIAL";
    if (!isWaiting)
        return;
    if (dynamic_cast<const model::PokerThemeStateModel*>(_model->themeState.get()) && _model->newTable)
        _table.company().showSNGIntro(true);
    else
        _console->logWarning("[POKER] No theme state!");
}

void PokerVisit::doSit(const Player& player)
{
    const int32_t seat = player.seatNumber;
    if (seat <= 0)
        return _console->logWarning("[POKER] player seat number is invalid");
    if (_model->getSeatForPlayerId(player.userId))
        return _console->logWarning("[POKER] player already has a seat");
    for (const auto& other : _model->players()) {
        if (other->seatNumber == seat && other->userId != player.userId)
            return _console->logError("[POKER] Already a player in that seat. seatNumber:" + std::to_string(seat)
                + " occupant:" + other->fullName() + " taker:" + player.fullName());
    }
    _player->setSeatNumber(seat);
    if (_drinks)
        _drinks->onDrinkAdd.dispatch(seat);
    if (!view().hasSeatView(seat))
        _table.seats().addSeat(player);
    if (const auto* cup = dynamic_cast<const dataModel::spec::PokerTournamentTableSpec*>(view().tableSpec.get())) {
        const double* price = cup->fundOptions.find(cup->currency);
        _player->fundAmount = price ? std::trunc(*price) : 0;
    }
    view().setCenterSeat(seat);
    view().setContextValue("playerStatus", "sitting");
    view().talk.updateSpectatePlaySignal.dispatch(false);
    if (_player->fundAmount > 0) {
        _player->chipStack.set(player.balance());
        if (player.balance() <= 0) {
            _table.narrator().arrives(seat);
            doFund();
        }
    } else {
        _console->logWarning("Player sat but didn't fund afterwards");
        onStandUpSignal();
    }
    showPurse();
}

// Waits until the answer about the seat has been handled.
void PokerVisit::doFund()
{
    later(0.1, &PokerVisit::fund);
}

void PokerVisit::fund()
{
    const auto* spec = _model->tableSpec();
    const double amount = _player->fundAmount;
    if (!spec || amount <= 0 || _player->chipStack + amount > spec->maxFund)
        return;
    _service->fund(int64_t(_model->id), amount);
    _player->fundAmount = 0;
}

void PokerVisit::onFundResponse(const dataModel::poker::PokerTableData& table)
{
    const auto* told = table.players.find(_player->playerId);
    onFund(told && *told ? (*told)->balance() : 0);
    showPurse();
}

void PokerVisit::onFund(double amount)
{
    if (!isSet(amount))
        return _console->logWarning("[POKER] fundAmount is NaN!");
    _player->chipStack.set(amount);
}

void PokerVisit::onSitFailResponse(const service::JoinTableData& table)
{
    _console->logWarning("[POKER] Failed to sit!");
    _showPopup->tell({.title = Translation::get("Poker", "service_spectate_table_confirm_title"),
        .message = Translation::get("Poker", "service_spectate_table_confirm_message"),
        .button = Translation::get("Poker", "service_spectate_table_confirm_button")});
    _console->logDebug("[POKER] Attempting to spectate...");
    showAsSpectator();
    _service->join(table);
}

// Watching

void PokerVisit::setSpectatingMessage()
{
    const auto* cup = dynamic_cast<const dataModel::spec::PokerTournamentTableSpec*>(view().tableSpec.get());
    const int wanted = cup ? cup->minPlayersToStart : view().tableSpec->maxPlayers;
    const bool isOpen = wanted > int(_model->players().size()) && !_table.playback().hasTournamentStarted;
    const std::string key = std::string("spectate_message_") + (isOpen ? "join_" : "closed_") + (cup ? "tourny" : "table");
    const char* obstacle = isOpen && cup ? obstacleTo(*cup, *_player) : nullptr;
    view().setContextText("spectatingMessage", obstacle ? Translation::get("UI", obstacle) : Translation::get("Poker", key));
    view().talk.updateSpectatePlaySignal.dispatch(isOpen && !obstacle);
}

void PokerVisit::arrive()
{
    constexpr double lookAround = 0.8; // seconds
    showAsSpectator();
    if (_lobby->takeHaste() && !isTournament())
        _offer = later(lookAround, &PokerVisit::onSpectatePlayClicked);
}

void PokerVisit::showAsSpectator()
{
    setSpectatingMessage();
    view().setContextValue("playerStatus", "spectating");
}

int32_t PokerVisit::findFreeSeat() const
{
    const int32_t seats = view().tableSpec->maxPlayers, dealer = _model->dealerButton > 0 ? _model->dealerButton : 1;
    for (int32_t i = 0; i < seats; ++i) {
        const int32_t seat = (dealer + 3 + i) % seats + 1;
        if (!_model->getPlayerAtSeat(seat))
            return seat;
    }
    return 0;
}

void PokerVisit::onSpectatePlayClicked()
{
    if (isTournament()) {
        const auto& cup = *view().tableSpec;
        if (balanceOf(*_player, cup.currency) <= cup.minFund) { // on a chair without chips they would keep the others waiting
            setSpectatingMessage();
            if (_offers)
                _offers->showSpecificInterstitial(isPremium(cup.currency) ? "buyZolts" : "buyChips", true);
            return;
        }
        view().talk.restartActionsSignal.dispatch();
        const int64_t id = int64_t(_model->id);
        return _lobby->sitAtTournamentTable({.specId = _model->specId, .gameId = id > 0 ? id : -1});
    }
    if (own())
        return attemptToSit();
    if (const int32_t seat = findFreeSeat()) {
        view().talk.sitButtonSignal.dispatch(seat);
        view().talk.updateSpectatePlaySignal.dispatch(false);
        listenOnce(*_popupClosed, [this] { // who doesn't buy in now may sit down later
            if (!own())
                setSpectatingMessage();
        });
        return;
    }
    setSpectatingMessage();
    view().talk.updateSpectatePlaySignal.dispatch(true);
}

// Playing

void PokerVisit::onBetSignal(double total)
{
    _console->logDebug(
        "[POKER] Betting for $" + numberText(total) + " with a table balance of $" + numberText(_player->tableBalance()));
    if (isSet(total))
        _service->bet(std::max(0., std::trunc(total)));
}

void PokerVisit::onFoldSignal()
{
    _service->fold();
}

void PokerVisit::onPocketCardsPeekSignal()
{
    if (_model->seats().contains(_player->seatNumber()))
        _service->peek();
    _table.preActions().peekStatus = PEEKED;
    _table.preActions().takePrivateData();
    _table.preActions().updatePlayerHandStrength();
}

// Sends the choice that the player made before being asked.
void PokerVisit::onPreShowMuckSignal()
{
    if (!view().talk.playerTimerVisible)
        return;
    const int choice = view().talk._showBothTriggered ? POCKETCARDS_REVEAL_BOTH
        : view().talk._showLeftTriggered              ? POCKETCARDS_REVEAL_LEFT
        : view().talk._showRightTriggered             ? POCKETCARDS_REVEAL_RIGHT
        : view().talk._muckBothTriggered              ? POCKETCARDS_REVEAL_NONE
                                                      : 0;
    if (choice == 0)
        return;
    view().talk.showCardsSignal.dispatch(choice);
    view().endTimer();
}

void PokerVisit::onShowCardsSignal(int showCardsType)
{
    _service->reveal(enumToString(showCardsType));
}

// Others

void PokerVisit::onStackPeekSignal(int32_t seat)
{
    const Player* player = own();
    if (!player)
        return;
    _service->chipPeek(seat);
    const view::SeatView* from = view().seatView(player->seatNumber);
    if (view::SeatView* at = view().seatView(seat); at && from)
        at->streamAction(from->getSeatProfilePic(), view::PeekHolder::PEEK_ICON);
}

void PokerVisit::onSendEmojiSignal(int32_t seat, const std::string& texture, int32_t emojiId)
{
    const Player* player = own();
    if (!player)
        return;
    view::SeatView* to = view().seatView(seat);
    if (to && to->panel())
        to->panel()->toggleSideBar();
    if (_player->chips <= EMOJI_COST) { // not sent, so not shown either
        if (_offers)
            _offers->showSpecificInterstitial("buyChips");
        return;
    }
    _player->spend("CHIPS", EMOJI_COST);
    _service->sendEmoji(seat, texture, EMOJI_COST, emojiId);
    const view::SeatView* from = view().seatView(player->seatNumber);
    if (seat == player->seatNumber)
        _table.company().showStatusEmoji(texture);
    else if (to && from)
        to->streamAction(from->getSeatProfilePic(), texture, true);
}

void PokerVisit::refused(const std::string& path)
{
    if (path == "poker/sendEmoji" || path == "poker/unlockEmojiPackage")
        _players->forceUpdatePlayerData(); // the price wasn't taken, so get the real balance
}

// Leaving

void PokerVisit::onStandUpSignal()
{
    const Player* player = own();
    if (!player)
        return;
    view().endTimer(player->idleCount > 0);
    _service->leave();
}

void PokerVisit::stoodUp(int32_t seat)
{
    if (_player->standUpAndLeave) // who leaves doesn't become a spectator
        return;
    if (seat != 0)
        _table.seats().removeSeat(seat, true);
    view().toOrthographic();
    view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_IDLE);
    _player->chipStack.set(0);
    _player->leaveTable();
    _player->setSeatNumber(0);
    view().talk.idleHandsCount = 0;
    view().talk.seatsUpdatedSignal.dispatch();
    showAsSpectator();
}

void PokerVisit::onLeaveSignal()
{
    using Places = model::MasterControlProgram;
    // Going back enters STATE_POKER_PLAYER_LEAVE, whose listener may call this function again.
    if (_mcp->currentState() != Places::STATE_POKER_PLAYER_LEAVE) {
        _player->forceLeaveTable = true;
        _mcp->executeAction(Places::ACTION_BACK);
    }
    _player->forceLeaveTable = false;
    if (_mcp->currentState() != Places::STATE_POKER_PLAYER_LEAVE)
        return;
    _service->leave();
    _mcp->setState(Places::STATE_POKER_SERVER_LEAVE);
    _showLoading->dispatch();
}

}
