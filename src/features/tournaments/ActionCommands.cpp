#include "games/ActionCommands.h"
#include "Kernel.h"
#include "core/ConsoleModel.h"
#include "core/TimeUtil.h"
#include "doors/Tournaments.h"
#include "games/BaseGameModel.h"
#include "games/IMasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/CurrencyType.h"
#include "records/GameType.h"
#include "sounds/AnnouncerModel.h"
#include "tournaments/TournamentActions.h"
#include "tournaments/TournamentManager.h"
#include "tournaments/TournamentResults.h"
#include "view/PopupManager.h"
#include <climits>

namespace command::action {

namespace {

using namespace dataModel::action;
using enums::GameType;

constexpr const char *inProgress = "TOURNAMENT_IN_PROGRESS", *ended = "TOURNAMENT_ENDED";

// Sorted for the results dialog: the winner first, players without a place at the end.
TournamentResults inOrder(TournamentResults results)
{
    std::ranges::stable_sort(results, {}, [](const auto& result) {
        return !result ? INT_MAX : result->place > 0 ? result->place : INT_MAX - 1;
    });
    return results;
}

// Base class of the commands for tournaments at tables and at slot machines.
template <class A> class TournamentCommand : public ActionCommand<A> {
protected:
    void deal(double chips)
    {
        _player->tableCurrency = enums::GrantType::TOURNAMENT_CHIPS; // the end of the last tournament has reset it
        _player->tournamentChips.set(chips);
    }
    // Whoever doesn't leave pays for the next tournament, so nothing may hide the results until it begins. Whoever has to leave
    // the game sees them in the lobby.
    void show(const TournamentResults& results)
    {
        const bool isTable = _mcp->isCurrentStateBlackjack();
        const auto* game = (isTable ? _blackjack : _slots).get();
        _popups->addPopup(
            make<view::TournamentResultsDialogView>(inOrder(results), isTable, game ? game->ownEntry() : std::nullopt),
            {.queueable = false, .persist = true});
    }
    std::string clockUntil(Date time) const { return util::TimeUtil::clockFormat(_manager->millisecondsUntil(time), false); }

    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::TournamentManager> _manager;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::PopupManager> _popups;
    InjectOptional<model::ITournamentGame> _blackjack{"BLACKJACK"}, _slots{"SLOTS"};
    InjectOptional<model::BaseGameModel> _table{"BLACKJACK"}, _bank{"SLOTS"}; // they hold the tournament's state
};

template <class A> class SoonCommand : public TournamentCommand<A> {
    void play(const A& soon) override
    {
        constexpr int tight = 5; // seconds
        const std::string name = soon.action(), starts = this->clockUntil(soon.deadline);
        const int seconds = int(this->_manager->millisecondsUntil(soon.deadline) / 1000);
        this->_console->logMessage(name + ": Starting Chips: " + std::to_string(soon.startingChips) + ", Starts In: " + starts);
        if (seconds <= 0)
            this->_console->logError(name + ": expired deadline" + starts);
        else if (seconds <= tight)
            this->_console->logWarning(name + ": close to expiring " + starts);
        this->deal(soon.startingChips);
        constexpr bool isAtMachine = std::is_same_v<A, SlotsTournamentSoonAction>;
        if (auto* game = (isAtMachine ? this->_slots : this->_blackjack).get())
            game->dealTournamentChips(soon.startingChips);
        _starting->dispatch(Value(soon.deadline));
        this->currentActionDone();
    }
    Inject<BaseSignal> _starting{"TournamentStartingCountdownSignal"};
};
using TournamentSoonActionCommand = SoonCommand<TournamentSoonAction>;
using SlotsTournamentSoonActionCommand = SoonCommand<SlotsTournamentSoonAction>;

class TournamentStartedActionCommand : public TournamentCommand<TournamentStartedAction> {
    void play(const TournamentStartedAction& started) override
    {
        _console->logMessage("TournamentStartedAction: Starting Chips: " + std::to_string(started.startingChips)
            + ", Rounds Remaining: " + std::to_string(started.roundsRemaining));
        deal(started.startingChips);
        if (_table)
            _table->setState(inProgress);
        if (_blackjack)
            _blackjack->dealTournamentChips(started.startingChips);
        _roundsRemaining->dispatch(started.roundsRemaining);
        _started->dispatch();
        currentActionDone();
    }
    Inject<BaseSignal> _roundsRemaining{"TournamentRoundsRemainingSignal"}, _started{"TournamentStartedSignal"};
};

class SlotsTournamentStartedActionCommand : public TournamentCommand<SlotsTournamentStartedAction> {
    void play(const SlotsTournamentStartedAction& started) override
    {
        _console->logMessage("SlotsTournamentStartedAction: Starting Chips: " + std::to_string(started.startingChips)
            + ", Time Remaining: " + clockUntil(started.tournamentEndTime));
        deal(started.startingChips);
        _started->dispatch();
        _ending->dispatch(Value(started.tournamentEndTime));
        if (_bank)
            _bank->setState(inProgress);
        currentActionDone();
    }
    Inject<BaseSignal> _started{"TournamentStartedSignal"}, _ending{"SlotsTournamentEndingCountdownSignal"};
};

class TournamentBustOutActionCommand : public TournamentCommand<TournamentBustOutAction> {
    void play(const TournamentBustOutAction& out) override
    {
        _console->logMessage("TournamentBustOutAction - Player: " + out.playerId + ", Seat: " + std::to_string(out.seat));
        if (out.playerId == _player->playerId) {
            _announcer->playAnnouncerSound("denied");
            show(out.results);
        }
        currentActionDone();
    }
    Inject<model::AnnouncerModel> _announcer;
};

// For tables and slot machines. The results are shown when the next tournament is known, or after some seconds without it.
class TournamentEndedActionCommand : public TournamentCommand<TournamentEndedAction> {
    void play(const TournamentEndedAction& over) override
    {
        constexpr double patience = 5; // seconds
        _console->logMessage("TournamentEndedAction");
        _results = over.results;
        _ended->dispatch();
        listenOnce(*_themeUpdated, &TournamentEndedActionCommand::showResults);
        later(patience, &TournamentEndedActionCommand::showResults);
        _getTheme->dispatch();
    }
    void showResults()
    {
        _player->tableCurrency = "CHIPS";
        if (_table)
            _table->setState(ended);
        if (_bank && _bank->spec)
            _bank->setState(ended);
        if (!_mcp->isCurrentStateLobby()) // the player is still at the machine
            show(_results);
        currentActionDone();
    }

    TournamentResults _results;
    Inject<BaseSignal> _ended{"TournamentEndedSignal"}, _getTheme{"GetTournamentThemeSignal"},
        _themeUpdated{"UpdatedTournamentThemeSignal"};
};

}

}

namespace features {

void installTournamentActions(Kernel& k)
{
    using namespace dataModel;
    using namespace dataModel::action;
    using namespace command::action;
    k.classes.add<TournamentResult, TournamentSoonAction, SlotsTournamentSoonAction, TournamentStartedAction,
        SlotsTournamentStartedAction, TournamentBustOutAction, TournamentEndedAction, SlotsTournamentEndedAction>();
    using Signal = signals::ActionCommandSignal;
    k.commands.map<Signal, TournamentSoonActionCommand>("TournamentSoonAction");
    k.commands.map<Signal, SlotsTournamentSoonActionCommand>("SlotsTournamentSoonAction");
    k.commands.map<Signal, TournamentStartedActionCommand>("TournamentStartedAction");
    k.commands.map<Signal, SlotsTournamentStartedActionCommand>("SlotsTournamentStartedAction");
    k.commands.map<Signal, TournamentBustOutActionCommand>("TournamentBustOutAction");
    k.commands.map<Signal, TournamentEndedActionCommand>("TournamentEndedAction");
    k.commands.map<Signal, TournamentEndedActionCommand>("SlotsTournamentEndedAction");
}

}
