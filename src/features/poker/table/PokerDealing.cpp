#include "poker/table/PokerDealing.h"
#include "poker/PokerService.h"
#include "poker/table/PokerBetting.h"
#include "poker/table/PokerNarrator.h"
#include "poker/table/PokerPlayback.h"
#include "poker/table/PokerPreActions.h"
#include "poker/table/PokerTableMediator.h"
#include "poker/table/PokerVisit.h"
#include "poker/table/TablePanels.h"
#include "records/IGameSpecs.h"
#include "records/LevelSpec.h"
#include "texts/Translation.h"
#include <cmath>

namespace mediator {

using namespace constants::poker::PokerEnums;
namespace poker = dataModel::action::poker;

namespace {

constexpr std::pair<const char*, int> revealTypes[] = {{REVEAL_BOTH, POCKETCARDS_REVEAL_BOTH},
    {REVEAL_LEFT, POCKETCARDS_REVEAL_LEFT}, {REVEAL_RIGHT, POCKETCARDS_REVEAL_RIGHT}, {REVEAL_NONE, POCKETCARDS_REVEAL_NONE}};

}

int stringToEnum(std::string_view revealType)
{
    const auto* found = std::ranges::find_if(revealTypes, [&](const auto& each) { return each.first == revealType; });
    return found == std::end(revealTypes) ? POCKETCARDS_REVEAL_BOTH : found->second;
}

const char* enumToString(int showCardsType)
{
    const auto* found = std::ranges::find(revealTypes, showCardsType, &std::pair<const char*, int>::second);
    return found == std::end(revealTypes) ? REVEAL_NONE : found->first;
}

void PokerDealing::setUp()
{
    _levelSpec = _specs->getSpec<dataModel::spec::LevelSpec>(1);
    plays(&PokerDealing::processRoundStarts, Playing::AtOnce, GAMESTATUS_NONE);
    plays(&PokerDealing::shuffle, Playing::AtOnce, GAMESTATUS_SHUFFLING);
    plays(&PokerDealing::dealToPlayers, Playing::AtOnce, GAMESTATUS_DEALING);
    plays(&PokerDealing::processDealToBoard, Playing::Longer, GAMESTATUS_DEALING);
    plays(&PokerDealing::peek);
    plays(&PokerDealing::askToReveal, Playing::AtOnce, GAMESTATUS_NONE);
    plays(&PokerDealing::processReveal, Playing::Longer);
    plays(&PokerDealing::processMuck, Playing::Longer);
    plays(&PokerDealing::processPotResultAction, Playing::Longer);
    plays(&PokerDealing::processEndOfRoundAction, Playing::AtOnce, GAMESTATUS_WAITINGNXTRND);
    plays(&PokerDealing::processStateChangeAction);
    plays(&PokerDealing::dealtOut, Playing::AtOnce, GAMESTATUS_NONE);
    plays(&PokerDealing::declareWinners, Playing::AtOnce, GAMESTATUS_NONE);
    plays(&PokerDealing::proceed);
    listen(view().talk.showMuckSignal, &PokerDealing::revealEnded);
}

// Dealing

void PokerDealing::processRoundStarts(const poker::RoundStarts& action)
{
    _showMuckCount = 0;
    auto& table = view();
    table.talk.forgetCards();
    table.talk.playerTimerVisible = false;
    _model->clearPots();
    _model->removeAllSeats();
    for (const int32_t number : action.seatsIn) {
        Player* player = _model->getPlayerAtSeat(number);
        if (!player) {
            _console->logError("[POKER] no player at seat to process round: " + action.text());
            continue;
        }
        player->needsToPostBlind = false;
        auto seat = make<dataModel::poker::PokerSeatData>();
        seat->seatNumber = number;
        seat->playerId = player->userId;
        _model->addSeat(seat);
    }
    _table.betting().clearBets();
    table.clearSeatBets();
    _table.preActions().clearPlayerHandStrength();
    if (const Player* player = own()) {
        _console->logDebug("[POKER] round start balance: $" + view::tableAmount(player->balance()));
        if (player->idleCount > 0)
            ++table.talk.idleHandsCount;
    }
    table.talk.currentTurnSeat = -1;
}

void PokerDealing::shuffle(const poker::Shuffle&)
{
    view().shuffle();
}

std::vector<int32_t> PokerDealing::dealOrder(std::vector<int32_t> seats, int32_t dealer)
{
    std::erase_if(seats, [](int32_t seat) { return seat < 0; }); // burnt cards
    const auto behind = std::ranges::find_if(seats, [&](int32_t seat) { return seat > dealer; });
    std::rotate(seats.begin(), behind, seats.end());
    return seats;
}

void PokerDealing::dealToPlayers(const poker::DealToPlayers& action)
{
    constexpr double betweenSeats = 0.5;
    const std::vector<int32_t> seats = dealOrder(action.seatsDealt, view().dealerButton());
    _model->playersInHand = int32_t(seats.size());
    const auto& known = _service->getLastPrivateData();
    double delay = 0;
    for (const int32_t seat : seats) {
        const bool isKnown = seat == _player->seatNumber() && known && known->holeCards && !known->holeCards->cards.empty();
        const auto held = _model->seats().find(seat);
        const auto hand = held == _model->seats().end() ? nullptr : held->second;
        later(delay, [this, seat, hand, cards = isKnown ? known->holeCards->cards : poker::Cards{"xx", "xx"}] {
            const auto now = _model->seats().find(seat); // the player may have folded, or another hand is shown
            if (now != _model->seats().end() && now->second == hand)
                processDealToPlayer(seat, cards);
        });
        delay += betweenSeats;
    }
}

void PokerDealing::processDealToPlayer(int32_t seat, const poker::Cards& cards)
{
    if (isOwn(seat)) {
        view().talk.cardPeekAvailableUpdateSignal.dispatch(true);
        if (view().talk.currentTurnSeat != seat)
            _table.preActions().enablePreActButtons();
    }
    view().dealToPlayer(seat, cards);
}

void PokerDealing::processDealToBoard(const poker::DealToBoard& action)
{
    view().clearSeatActions();
    view().dealToBoard(action.cards, action.bettingRound, false, bind([this, done = _table.playback().completion()] {
        _table.preActions().takePrivateData();
        done();
    }));
    view().clearSeatHighlights();
}

// Showing

void PokerDealing::peek(const poker::Peek& action)
{
    if (!isOwn(action.seatNumber))
        view().peekedCards(action.seatNumber);
}

void PokerDealing::askToReveal(const poker::PlayerRevealAction& action)
{
    const Player* player = own();
    if (view().talk.playerRevealed || !player || player->idleCount != 0)
        return;
    if (player->seatNumber == action.seatNumber)
        view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_SHOWDOWN_LOCAL);
    else if (_model->getSeatForPlayerId(player->userId))
        view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_SHOWDOWN);
}

// showMuckSignal reports when the cards have turned over. If it doesn't come, the hand continues after the timeout.
void PokerDealing::awaitReveal()
{
    ++_showMuckCount;
    _revealed = _table.playback().completion();
    _revealTimeout = later(REVEAL_PROCESSING_TIMEOUT_SEC, [done = _revealed] { done(); });
}

void PokerDealing::revealEnded()
{
    constexpr double toLookAtAll = 4; // seconds
    _revealTimeout.cancel();
    const Callback<> done = std::exchange(_revealed, {});
    if (!done)
        return;
    if (_model->playersInHand == _showMuckCount)
        later(toLookAtAll, [done] { done(); });
    else
        done();
}

void PokerDealing::processReveal(const poker::Reveal& action)
{
    awaitReveal();
    _console->logDebug("[POKER] processReveal(...): seatNumber: " + std::to_string(action.seatNumber));
    if (!playerAt(action.seatNumber, action))
        return;
    if (isOwn(action.seatNumber))
        view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_IDLE);
    view().revealCards(action.seatNumber, action.holeCards, stringToEnum(action.cardToReveal));
}

void PokerDealing::processMuck(const poker::Muck& action)
{
    awaitReveal();
    _console->logDebug("[POKER] processMuck(...): seatNumber: " + std::to_string(action.seatNumber));
    if (playerAt(action.seatNumber, action))
        view().revealCards(action.seatNumber, {}, POCKETCARDS_REVEAL_NONE);
}

// End of a hand

void PokerDealing::processPotResultAction(const poker::PotResult& action)
{
    constexpr double toCheer = 2.5, toRead = 0.5; // seconds
    view().clearSeatActions();
    view().clearSeatBets();
    view().clearSeatHighlights();
    view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_IDLE);
    for (const auto& [seat, chips] : action.payouts) {
        Player* player = _model->getPlayerAtSeat(seat);
        if (!player)
            continue;
        player->setBalance(player->balance() + chips);
        showBalance(*player);
        if (player == own())
            view().playAnimation(_table.narrator().wonAtShowdown ? "gameMessage_WinBig" : "gameMessage_Win");
    }
    later(toRead, [this, pot = action.potNumber, payouts = action.payouts] { view().payPot(pot, payouts); });
    later(toCheer, [done = _table.playback().completion()] { done(); });
}

void PokerDealing::processEndOfRoundAction(const poker::EndOfRound& action)
{
    _console->logDebug("[POKER] EndOfRoundAction revision:" + std::to_string(action.revision));
    _model->bet = _model->lastBet = 0;
    _table.betting().clearBets();
    _table.preActions().clearPlayerHandStrength();
    view().EndOfRoundReset();
    for (const auto& summary : action.seatSummaries) {
        if (!summary || !summary->player)
            continue;
        const std::string& id = summary->player->userId;
        if (id == _player->playerId) {
            _player->setXp(toUint32(summary->xp));
            _player->chipStack.set(summary->chips);
            earnedXp(summary->earnedXp);
        }
        const auto* seat = _model->getSeatForPlayerId(id);
        if (!seat)
            continue;
        _model->setXp(seat->seatNumber, toUint32(summary->xp));
        updatePlayerXP();
        _model->setChips(seat->seatNumber, summary->chips);
    }
    const bool isArriving = own() && _table.narrator().isArriving(own()->seatNumber); // the chips are on their way
    if (own() && own()->balance() <= 0 && !isArriving && !isTournament())
        view().updateGameStatus(GAMESTATUS_NONE); // without chips the player isn't in the next hand
    constexpr double untilBoughtIn = 0.5; // seconds; the server buys in again for a player who wants it and can pay
    const bool isToppedUp = attemptTopOff();
    const bool hasLostAll = own() && own()->balance() <= 0 && _model->getSeatForPlayerId(_player->playerId);
    if (hasLostAll && !isTournament() && !isToppedUp)
        later(untilBoughtIn, [this] {
            if (own() && own()->balance() <= 0)
                view().showBuyInDialog(); // without chips the player gets no cards
        });
}

void PokerDealing::earnedXp(double xp)
{
    if (xp > 0)
        _bam->dispatch(numberText(xp) + " XP");
}

void PokerDealing::updatePlayerXP()
{
    const int32_t level = _player->level();
    const double floor = _levelSpec ? _levelSpec->getLevelXpFloor(level) : 0,
                 next = _levelSpec ? _levelSpec->getXpToNextLevel(level) : 0;
    view().setContextText("levelXp", util::i18n::Translation::get("UI", "hudLevelLabel", {level}));
    view().setContextText("levelNumber", std::to_string(level));
    view().setContextValue("levelProgress", next > floor ? (_player->xp() - floor) / (next - floor) : 0);
}

bool PokerDealing::attemptTopOff()
{
    const bool isWanted = _player->pokerPlayer && _player->pokerPlayer->bAutoTopOff;
    const auto* spec = _model->tableSpec();
    const auto& newest = _service->getLastTableData(); // after an interruption, the table still plays what has happened before
    const bool isSeated = _player->seatNumber() > 0 && newest && newest->players.find(_player->playerId);
    if (!isSeated || isTournament() || !isWanted || !spec || spec->maxFund <= _player->chipStack)
        return false;
    const double delta = std::min(spec->maxFund - _player->chipStack, _player->tableBalance());
    if (_player->chipStack <= 0 && delta < spec->minFund)
        return false; // the table takes no less from whoever has lost all
    _console->logDebug("[POKER] attemptTopOff(...): delta:" + numberText(delta));
    _player->fundAmount = std::trunc(delta);
    _table.visit().doFund();
    return _player->fundAmount > 0;
}

void PokerDealing::processStateChangeAction(const poker::StateChange& action)
{
    _table.changeState(action.to);
    if (isTournament())
        _blindTimer->dispatch(false);
}

void PokerDealing::proceed(const poker::ProceedToNextRound&)
{
    _console->logDebug("[POKER] ProceedToNextRound");
}

}
