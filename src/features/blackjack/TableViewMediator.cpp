#include "blackjack/TableViewMediator.h"
#include "blackjack/TableModel.h"
#include "blackjack/TableService.h"
#include "blackjack/Tutorial.h"
#include "blackjack/table/BetControls.h"
#include "blackjack/table/HandOutcomes.h"
#include "blackjack/table/TableCards.h"
#include "blackjack/table/TableChips.h"
#include "blackjack/table/TableControls.h"
#include "blackjack/table/TableEffects.h"
#include "blackjack/table/TableKeys.h"
#include "blackjack/table/TableSeats.h"
#include "blackjack/table/TableSigns.h"
#include "core/ConsoleModel.h"
#include "doors/Chat.h"
#include "games/ActionModel.h"
#include "games/LeaveQuestion.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "server/VersionModel.h"
#include "sounds/SoundManager.h"
#include "wiring/Injector.h"

namespace mediator {

using model::MasterControlProgram;

TableViewMediator::TableViewMediator() = default;
TableViewMediator::~TableViewMediator() = default;

template <class P> Ref<P> TableViewMediator::add()
{
    Ref<P> part = _injector->make<P>(*this);
    _parts.push_back(part);
    return part;
}

// Setup

void TableViewMediator::postConstruct()
{
    ViewMediatorOf::postConstruct();
    _motions = _processes->createMiniProcessManager("BlackjackTable");
    _cards = add<TableCards>(); // parts receive signals in the order of their creation
    _chips = add<TableChips>();
    _effects = add<TableEffects>();
    _outcomes = add<HandOutcomes>();
    _controls = add<TableControls>();
    _bets = add<BetControls>();
    _signs = add<TableSigns>();
    _seats = add<TableSeats>();
    _keys = add<TableKeys>();

    const auto entered = [this](const char* state) -> auto&
    {
        return *_mcp->getStateEnteredSignalByName(state);
    };
    // Also while the layout is loading.
    listen(entered(MasterControlProgram::STATE_BLACKJACK_SERVER_LEAVE), &TableViewMediator::hideTable);
    listen(entered(MasterControlProgram::STATE_BLACKJACK_PLAYER_LEAVE), [this] { _leaveQuestion->ask(); });
    if (_mcp->currentState() == MasterControlProgram::STATE_BLACKJACK_PLAYER_LEAVE) // has turned back before having a seat
        _leaveQuestion->ask();
}

void TableViewMediator::onAddedToStage()
{
    if (!_player->completedBlackjackTutorial() && !_table->isInTournament())
        _tutorial->activateTutorial();
}

void TableViewMediator::registerListeners()
{
    listen(*_startActions, &TableViewMediator::startProcessingActions);
    listen(*_stopActions, &TableViewMediator::stopProcessingActions);
    listen(*_resetTable, &TableViewMediator::resetTable);
    listen(*_resetComplete, &TableViewMediator::buildTable);
    for (const auto& part : _parts)
        part->setUp();
}

void TableViewMediator::layoutComplete()
{
    if (!_table->ownSeat()) {
        _console->logError("Failed to find player with ID: " + _player->playerId + " at table on table init");
        return _service->sendToLobby();
    }
    _sounds->stopMusic();
    _sounds->playMusicFromList(view().spec().theme() + "Music");
    _sounds->stopBackgroundFx();
    _sounds->startBackgroundFx();
    if (!_version->pendingReset())
        buildTable();
    _interactive->dispatch();
    _viewLoaded->dispatch(view());
}

// Playing actions

void TableViewMediator::startProcessingActions()
{
    _console->logDebug("Start processing table actions.");
    _table->startTableUpdate();
    _actionTicks = every(0, [this] { _nextAction->dispatch(); });
}

void TableViewMediator::stopProcessingActions()
{
    _console->logDebug("Stop processing table actions.");
    _table->stopTableUpdate();
    _actionTicks.cancel();
    _actions->clearActionQueue();
}

void TableViewMediator::buildTable()
{
    for (const auto& part : _parts)
        part->tableBuilt();
    _cards->showActiveHand();
    _service->readyForNextRound();
    startProcessingActions();
}

// Draws the table again from the server's last answer. Running animations are completed, waiting calls are dropped.
void TableViewMediator::resetTable()
{
    if (!view().isLoaded() || !_table->isAtBlackjackTable())
        return;
    _console->logDebug("TableViewMediator: ResetTable");
    stopProcessingActions();
    _motions->tweens.completeAll();
    _motions->purge();
    if (_service->rebuildTable())
        _resetComplete->dispatch();
    else
        _service->sendToLobby();
}

void TableViewMediator::onKeyUp(const display::KeyEvent& key)
{
    if (view().isLoaded())
        _keys->released(key);
}

// Leaving

// The server has let the player go. The table is removed when the loading view covers it.
void TableViewMediator::hideTable()
{
    _sounds->stopMusic();
    stopProcessingActions();
    listenOnce(*_loadingShown, [this] {
        _player->leaveTable();
        view().removeFromParent(true);
    });
}

void TableViewMediator::onRemoveFromStage()
{
    _tutorial->deactivateTutorial();
    _motions->tweens.completeAll();
    for (const auto& part : std::exchange(_parts, {}))
        part->dispose();
}

void TableViewMediator::onMediatorRemove()
{
    stopProcessingActions();
    _sounds->stopMusic(); // a logout may remove the table without hideTable()
    _sounds->stopBackgroundFx();
    if (_chat) { // it lies over the table, and over whatever comes next
        _chat->setChatView(false);
        _chat->clearChatHistory();
    }
    _table->leftTable();
    _table->resetGame();
    _viewRemoved->dispatch();
}

}
