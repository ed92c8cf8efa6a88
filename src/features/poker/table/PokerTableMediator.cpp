#include "poker/table/PokerTableMediator.h"
#include "chat/ExtendedChatModel.h"
#include "core/ConsoleModel.h"
#include "display/Stage.h"
#include "doors/Drinks.h"
#include "games/ActionModel.h"
#include "games/MasterControlProgram.h"
#include "games/SignalJSONStateDecoder.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerService.h"
#include "poker/PokerTableModel.h"
#include "poker/table/PokerBetting.h"
#include "poker/table/PokerCompany.h"
#include "poker/table/PokerDealing.h"
#include "poker/table/PokerDrinks.h"
#include "poker/table/PokerNarrator.h"
#include "poker/table/PokerPlayback.h"
#include "poker/table/PokerPreActions.h"
#include "poker/table/PokerSeats.h"
#include "poker/table/PokerVisit.h"
#include "poker/table/TablePanels.h"
#include "ui/controls/ZAZSprite3D.h"

namespace mediator {

using model::MasterControlProgram;
using namespace constants::poker::PokerEnums;

namespace {

constexpr const char* INITIAL = "INITIAL";

}

PokerTableMediator::PokerTableMediator() = default;
PokerTableMediator::~PokerTableMediator() = default;

template <class P> Ref<P> PokerTableMediator::add()
{
    Ref<P> part = _injector->make<P>(*this);
    _parts.push_back(part);
    return part;
}

// Setup

void PokerTableMediator::postConstruct()
{
    ViewMediatorOf::postConstruct();
    _playback = add<PokerPlayback>();
    _narrator = add<PokerNarrator>();
    _preActions = add<PokerPreActions>();
    _betting = add<PokerBetting>();
    _dealing = add<PokerDealing>();
    _seats = add<PokerSeats>();
    _visit = add<PokerVisit>();
    _company = add<PokerCompany>();
    add<PokerDrinks>();
    buildFSM();
}

void PokerTableMediator::registerListeners()
{
    // First, so that the table is drawn before other listeners get the answer.
    listen(_service->serviceResponseSignal, &PokerTableMediator::onServiceResponse);
    for (const auto& part : _parts)
        part->setUp();
    listen(_playback->lost, &PokerTableMediator::askAnew);
    listen(*_hideTable, &PokerTableMediator::shutdownTable);
    listen(*_mcp->getStateEnteredSignalByName(MasterControlProgram::STATE_POKER_SERVER_LEAVE), [this] {
        endGame();
        listenOnce(*_covered, &PokerTableMediator::hideTable); // otherwise the screen goes black
    });
    listen(_chat->onNewChatMessage, [this](const dataModel::ExtendedChatData& line) { view().addChatBubble(line); });
    listen(view().talk.restartActionsSignal, &PokerTableMediator::onRestartActions);
}

void PokerTableMediator::layoutComplete()
{
    if (_drinks)
        _drinks->onDrinkAdd.dispatch(_player->seatNumber());
    _playback->startProcessingActions();
    addControlsUI();
    _chat->enabled = true;
    _sounds->stopMusic();
    view().playMusic("mainMusic");
    view().playLoopSound("rain", 0.25);
}

void PokerTableMediator::addControlsUI()
{
    _dealing->updatePlayerXP();
    view().talk.idleHandsCount = 0;
    mount("TableControlsView", view().getControl<display::Container>("tableControlsViewParent", true));
    view().setContextValue("emojiCost", PokerVisit::EMOJI_COST);
    _visit->showPurse();
    // PlayPokerCommand waits for these two panels. A missing one is reported as loaded.
    for (const auto& [panel, place] :
        {std::pair("InfoControlsView", "infoControlsParent"), {"ActionControlsView", "actionControlsParent"}}) {
        if (!mount(panel, view().getControl<display::Container>(place, true)))
            later(0, [this] { view().talk.pokerTableViewChildLoadedSignal.dispatch(); });
    }
    auto* menu = view().getControl<display::Container>("miniMenu", true);
    mount("ExtraInfoView",
        menu ? dynamic_cast<display::Container*>(view::BaseView::findChildByNameR("pokerParent", *menu)) : nullptr);
    view().updateCurrency();
}

bool PokerTableMediator::mount(const char* name, display::Container* place)
{
    const auto* make = _injector->find<view::MakeTablePanel>(name);
    if (!make || !place)
        return false;
    const Ref<view::BaseView> panel = (*make)(view());
    const Value known = layout().context.all();
    for (const auto& [key, value] : known.entries()) // braces in these values have been evaluated already
        panel->layout().context.setUnread(key, value);
    place->addChild(panel);
    layout().addToChildViews(*panel, *panel);
    return true;
}

// The states of a hand

Value holdemStates()
{
    const std::pair<const char*, std::vector<const char*>> ways[]
        = {{INITIAL, {}}, {"WAITING", {"TOURNAMENT_BUYIN", "SHUFFLING"}}, {"TOURNAMENT_BUYIN", {"WAITING", "SHUFFLING"}},
            {"SHUFFLING", {"START_ROUND"}}, {"START_ROUND", {"START_ROUND", "MOVE_DEALER_BUTTON"}},
            {"MOVE_DEALER_BUTTON", {"SMALL_BLIND", "BIG_BLIND", "END_ROUND"}}, {"SMALL_BLIND", {"BIG_BLIND"}},
            {"BIG_BLIND", {"POST_BLINDS"}}, {"POST_BLINDS", {"DEAL_PLAYER_CARDS"}},
            {"DEAL_PLAYER_CARDS", {"END_BETTING_ROUND", "NORMAL_BETTING_ROUND"}},
            {"NORMAL_BETTING_ROUND", {"END_BETTING_ROUND", "PLAYER_TURN"}},
            {"RAISE_BETTING_ROUND", {"END_BETTING_ROUND", "PLAYER_TURN"}},
            {"PLAYER_TURN", {"RAISE_BETTING_ROUND", "END_BETTING_ROUND", "PLAYER_TURN"}},
            {"END_BETTING_ROUND", {"DECLARE_WINNERS", "END_BETTING_ROUND", "NORMAL_BETTING_ROUND"}},
            {"DECLARE_WINNERS", {"PLAYER_REVEAL", "END_ROUND"}}, {"PLAYER_REVEAL", {"PLAYER_REVEAL", "END_ROUND"}},
            {"END_ROUND", {"WAITING"}}};
    Value names = Value::list(), transitions = Value::list();
    const auto lead = [&](const char* from, const char* to) { transitions.add(Value::map({{"from", from}, {"to", to}})); };
    for (const auto& [state, next] : ways)
        names.add(state);
    // Every state can return to INITIAL, and INITIAL leads to every state.
    for (const auto& [state, next] : ways) {
        if (std::string_view(state) != INITIAL)
            lead(state, INITIAL);
    }
    for (const auto& [state, next] : ways)
        lead(INITIAL, state);
    for (const auto& [state, next] : ways) {
        for (const char* each : next)
            lead(state, each);
    }
    return Value::map({{"initial", INITIAL}, {"states", names}, {"transitions", transitions}});
}

void PokerTableMediator::buildFSM()
{
    _states = util::statemachine::SignalJSONStateDecoder(holdemStates(), *_injector, *_commands).build();
    listen(_states->getState(STATE_DEAL_PLAYER_CARDS)->entered, [this] { _preActions->peekStatus = NO_PEEK; });
    listen(_states->getState(STATE_NORMAL_BETTING_ROUND)->entered, [this] {
        _console->logDebug("[POKER] onNormalBettingRoundEntered()");
        _model->raiseAllowed = true;
        _preActions->hasActed = false;
    });
    listen(_states->getState(STATE_PLAYER_TURN)->tearDown, [this] { onPlayerTurnTeardown(); });
}

const std::string& PokerTableMediator::state() const
{
    return _states->current().name();
}

void PokerTableMediator::changeState(const std::string& state)
{
    _console->logDebug("[POKER] changeState(...): FSM state change: " + state);
    if (_states)
        _states->perform(state);
    _model->setState(state);
}

void PokerTableMediator::onPlayerTurnTeardown()
{
    view().talk.currentTurnSeat = -1;
    view().hideAllTimers();
    if (!_model->getSeatForPlayerId(_player->playerId))
        return;
    const auto* own = _model->getPlayer(_player->playerId);
    if (own && own->balance() != 0 && !own->needsToPostBlind)
        _preActions->enablePreActButtons();
    else
        view().talk.actionControlsUpdateSignal.dispatch(ACTSTATE_IDLE);
    if (own)
        view().endTimer(own->idleCount > 0);
}

void PokerTableMediator::onRestartActions()
{
    _playback->clear();
    changeState(INITIAL);
}

// Drawing the table

// The first answer is drawn as a whole, and so are answers to "poker/join" and to a spectator who enters a tournament. All others
// are played action by action.
void PokerTableMediator::onServiceResponse(const std::string& request, const TableData& table)
{
    const bool isFirst = !std::exchange(_playback->isTableKnown, true);
    if (isFirst || request == "poker/join" || (request == "poker/sit" && table.tournament)) {
        _console->logDebug("[POKER] First table update received. " + request);
        if (!isFirst) {
            onRestartActions(); // the new state includes all actions that are still queued
            _model->currentBet = table.bet;
            _preActions->forget(); // it was meant for one hand
            clearTable();
        }
        drawTable(table);
        // The seat may be gone before the player has seen it.
        const bool hadSeat = !isFirst && view().getContextValue("playerStatus") != "spectating" && !_service->awaitsSeat();
        if (hadSeat && !_model->isPlayerSeated(_player->playerId))
            _visit->stoodUp(0);
        else if (request == "poker/join" && view().getContextValue("playerStatus") == "awaited")
            _visit->attemptToSit(); // the news of this seat came too late to be played
    }
    if (_preActions->peekStatus == PEEKED && _service->getLastPrivateData())
        _preActions->peekStatus = REVEALED;
    if (!isFirst)
        return;
    if (_model->isPlayerSeated(_player->playerId))
        view().setContextValue("playerStatus", "sitting");
    else
        _visit->arrive();
}

void PokerTableMediator::clearTable()
{
    view().EndOfRoundReset();
    view().clearSeatBets();
    for (int seat = 1; seat <= view::PokerTableView::MAX_SEATS; ++seat) {
        if (view().hasSeatView(seat))
            view().removeSeatView(seat);
    }
}

void PokerTableMediator::drawTable(const TableData& table)
{
    const std::string& stage = table.tournamentState; // empty at other tables
    _playback->hasTournamentStarted = !stage.empty() && stage != constants::poker::TournamentState::TOURNAMENTSTATE_STARTING;
    if (_playback->hasTournamentStarted)
        view().updateGameStatus(GAMESTATUS_NONE); // it doesn't wait for players any more
    if (table.board && !table.board->cards.empty()) {
        const size_t count = table.board->cards.size();
        view().dealToBoard(table.board->cards, count == 4 ? "TURN" : count == 5 ? "RIVER" : "FLOP", true);
    }
    std::string log;
    std::map<int, view::PokerTableView::Cards> cards;
    const auto* own = _model->getPlayer(_player->playerId);
    for (const auto& player : _model->players()) {
        log += "  " + player->firstName() + ":" + player->userId + " seat:" + std::to_string(player->seatNumber) + " balance:$"
            + numberText(player->balance()) + "\n";
        if (player->seatNumber < 1)
            continue;
        if (!view().hasSeatView(player->seatNumber))
            _seats->addSeat(*player);
        if (!_model->getSeatForPlayerId(player->userId))
            continue;
        if (player != own) {
            cards[player->seatNumber] = {"xx", "xx"};
            continue;
        }
        view().setContextValue("playerStatus", "sitting");
        view().talk.updateSpectatePlaySignal.dispatch(false);
        const auto& known = _service->getLastPrivateData();
        if (known && known->holeCards && !known->holeCards->cards.empty())
            cards[player->seatNumber] = known->holeCards->cards;
    }
    _console->logDebug("[POKER] Players at table:\n" + log);
    _model->playersInHand = int32_t(_model->seats().size());
    if (own && own->seatNumber > 0)
        view().setCenterSeat(own->seatNumber);
    else {
        for (int seat = 1; seat <= view().tableSpec->numSeats; ++seat) {
            if (view().hasSeatView(seat))
                continue;
            view().setCenterSeat(seat);
            break;
        }
    }
    view().talk.seatsUpdatedSignal.dispatch();
    view().dealToPlayers(cards);
    view().clearSeatBets();
    int numBets = 0;
    for (const auto& [number, seat] : _model->seats()) {
        if (!(seat->bet > 0))
            continue;
        view().setSeatBet(number, seat->bet);
        ++numBets;
    }
    _console->logDebug("[POKER] " + std::to_string(numBets) + " bets on the table.");
    view().updateCurrency();

    _narrator->tableDrawn(table.bet);
    _model->dealerButton = table.dealerButton;
    view().placeDealerButton(table.dealerButton);
    _model->clearPots();
    for (size_t i = 0; i < table.pots.size(); ++i) {
        if (!table.pots[i] || !(table.pots[i]->value > 0))
            continue;
        _model->setPotValue(int32_t(i), table.pots[i]->value);
        view().updatePot(int(i), table.pots[i]->value);
    }
    _model->enableSignals = false;
    _model->id = table.id;
    _model->revision = table.revision;
    _model->round = table.round;
    _model->enableSignals = true;
    _model->newTable = table.newTable;
    if (own)
        _model->localPlayerIdleUpdateSignal.dispatch(own->idleCount);
}

// Actions were lost: joins again to get the whole table.
void PokerTableMediator::askAnew()
{
    changeState(INITIAL);
    _service->join({.specId = _model->specId, .gameId = int64_t(_model->id)});
}

// Keys

void PokerTableMediator::onKeyUp(const display::KeyEvent& key)
{
    using device::Key;
    if (!_player->usesShortcuts() || !view().isLoaded())
        return;
    if (key.code == 'C') {
        _isTilted = !_isTilted;
        return _isTilted ? view().toPerspective() : view().toOrthographic();
    }
    auto* table = view().container3D();
    display::Stage* stage = view().stage();
    if ((key.code != Key::Up && key.code != Key::Down) || !table || !stage)
        return;
    constexpr double step = 5, turn = 0.01;
    const double way = key.code == Key::Up ? 1 : -1;
    if (key.shift)
        table->setZ(table->z() - way * step);
    else if (key.alt)
        table->setY(table->y() + way * step);
    else
        stage->setFieldOfView(stage->fieldOfView() + way * turn);
    _console->logDebug(
        "fov: " + numberText(stage->fieldOfView()) + " y: " + numberText(table->y()) + " z: " + numberText(table->z()));
}

// Leaving

void PokerTableMediator::hideTable()
{
    _displayLobby->dispatch();
    shutdownTable();
}

void PokerTableMediator::shutdownTable()
{
    _console->logDebug("[POKER] Shutting down the poker table");
    _chat->clearChatHistory();
    _player->leaveTable();
    _sounds->stopMusic();
    _removeTable->dispatch();
}

void PokerTableMediator::endGame()
{
    view().setTouchable(false);
    for (const auto& part : _parts)
        part->dispose();
    _service->tableClosed();
    _model->resetGame();
}

void PokerTableMediator::onRemoveFromStage()
{
    endGame();
    for (const char* place : {"tableControlsViewParent", "infoControlsParent", "actionControlsParent", "pokerParent"}) {
        if (auto* panels = view().getControl<display::Container>(place, true))
            panels->removeChildren(0, -1, true);
    }
    if (const auto states = std::exchange(_states, nullptr)) {
        states->current().tearDown.dispatch({});
        states->dispose();
    }
}

void PokerTableMediator::onMediatorRemove()
{
    // If the line has broken, nothing else does this. The next table would count these chips, and take the player for leaving.
    _player->chipStack.set(0);
    _player->standUpAndLeave = false;
    _removed->dispatch();
}

}
