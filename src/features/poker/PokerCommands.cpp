#include "Kernel.h"
#include "core/ConsoleModel.h"
#include "core/ProgressTrackerModel.h"
#include "doors/Poker.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerActions.h"
#include "poker/PokerLobbyModel.h"
#include "poker/PokerTableModel.h"
#include "poker/table/PokerTableView.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "server/ServiceHub.h"
#include "view/ViewLayerManager.h"

namespace features {

void installPokerLobby(Kernel&);

}

namespace service {

namespace {

// The lobby's requests about all tables.
class PokerLobbyService : public BaseService {
public:
    PokerLobbyService() { queuesRequests = true; }

    void getAvailablePokerGames(const std::vector<int32_t>& specIds)
    {
        std::string ids;
        for (const int32_t id : specIds)
            ids += (ids.empty() ? "" : ",") + std::to_string(id);
        post("poker/availablegames", ids.empty() ? Fields() : Fields{{"specIds", ids}}, &PokerLobbyService::tablesArrived);
    }
    void getNewPokerTable(int32_t specId) { post("poker/newtable", {{"specId", specId}}, &PokerLobbyService::tableCreated); }

private:
    void tablesArrived(const Value& answer)
    {
        model::PokerLobbyModel::Tables tables;
        for (const Value& game : answer["games"].items()) {
            if (const auto table = hub->serializer.fromObject<dataModel::poker::PokerGameSummary>(game))
                tables.push_back(table);
        }
        if (tables.empty())
            _console->logError("No poker tables were available on the server.");
        _lobby->setAvailableTablesWithSignal(tables);
    }
    void tableCreated(const Value& answer)
    {
        const Value& game = answer["game"];
        if (!game.isNone())
            _lobby->onTableCreated({.specId = game["specId"].toInt32(), .gameId = int64_t(game["id"].toNumber())});
    }

    Inject<model::ConsoleModel> _console;
    Inject<model::PokerLobbyModel> _lobby;
};

}

}

namespace command {

namespace {

using model::MasterControlProgram;
using service::JoinTableData;
using service::PlayTableData;

class GetAvailablePokerTablesCommand : public Command {
public:
    void execute() { _service->getAvailablePokerGames(_lobby->selectedTableSpecIds); }

private:
    Inject<model::PokerLobbyModel> _lobby;
    Inject<service::PokerLobbyService> _service;
};

// Opens the screen of a table, or takes a seat if the table is open already. The command lives as long as the screen that it
// opened.
class PlayPokerCommand : public Command {
public:
    void execute(const JoinTableData& table, const std::string& state, const PlayTableData& how)
    {
        _console->logDebug("[POKER] PlayPokerCommand specId:" + std::to_string(table.specId)
            + " gameId:" + std::to_string(table.gameId) + " seatIndex:" + std::to_string(table.seatIndex));
        _console->logDebug("[POKER] PlayPokerCommand currentState:" + _mcp->currentState());
        _console->logDebug(std::string("[POKER] PlayPokerCommand spectate:") + (how.spectate ? "true" : "false")
            + " resit:" + (how.resit ? "true" : "false"));
        if (!_mcp->isCurrentStatePoker())
            return;
        _joined = table;
        _how = how;
        const bool isAtTable = _mcp->currentState() == MasterControlProgram::STATE_POKER_GAME
            || _mcp->currentState() == MasterControlProgram::STATE_POKER_TOURNAMENT;
        if (isAtTable && !how.resit)
            return how.spectate ? _service->getTable() : sit();
        _progress->resetProgress(model::ProgressTrackerData::TOTAL_PROGRESS_POKER);
        _hideLobby->dispatch();
        if (!openTable())
            return;
        if (!isAtTable)
            _mcp->setState(state);
    }

private:
    bool openTable()
    {
        _spec = util::PokerUtil::getSpec(*_specs, _joined.specId);
        if (!_spec) {
            _console->logError("[POKER] Nobody knows the table " + std::to_string(_joined.specId));
            _hideLoading->dispatch();
            _displayLobby->dispatch();
            return false;
        }
        stay();
        _view = make<view::PokerTableView>(*_spec, _player->settings && _player->settings->highVisDeck);
        listenOnce(_view->talk.pokerTableViewChildLoadedSignal, [this] {
            _console->logDebug("[POKER] tableViewLoaded()");
            if (_how.spectate)
                join();
            else
                sit();
        });
        listenOnce(*_removeTable, [this] {
            _layers->layerRemoveChild(view::Layer::GAME, *_view, true);
            finish();
        });
        _layers->layerAddChild(view::Layer::GAME, _view);
        return true;
    }

    void sit()
    {
        _console->logDebug("[POKER] doServiceSit()");
        _hideLoading->dispatch();
        const auto spec = util::PokerUtil::getSpec(*_specs, _joined.specId);
        if (spec && spec->tournament)
            return _service->sitAtTournament(_joined);
        if (_joined.seatIndex < 0)
            _console->logWarning("[POKER] expecting to sit but no seat number provided");
        _service->sit(_joined);
    }

    void join()
    {
        _console->logDebug("[POKER] doServiceJoin()");
        _hideLoading->dispatch();
        const auto& game = _player->inGame;
        const bool isThere = game && game->gameSpecClass == dataModel::GameReference::POKER_TABLE_SPEC
            && int64_t(game->gameId) == _joined.gameId; // a random join has already joined this table
        isThere ? _service->readTableAnew(_joined.gameId) : _service->join(_joined);
    }

    JoinTableData _joined;
    PlayTableData _how;
    Ref<const dataModel::spec::PokerTableSpec> _spec;
    Ref<view::PokerTableView> _view;

    Inject<model::ConsoleModel> _console;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ProgressTrackerModel> _progress;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::PokerService> _service;
    Inject<view::ViewLayerManager> _layers;
    Inject<BaseSignal> _removeTable{"PokerTableViewRemoveSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _displayLobby{"DisplayLobbySignal"}, _hideLobby{"HideLobbySignal"};
};

// Watches the table at which another player sits.
class WatchPokerTableCommand : public Command {
public:
    void execute(double gameId, int specId) { _lobby->joinTable({.specId = specId, .gameId = int64_t(gameId)}); }

private:
    Inject<model::PokerLobbyModel> _lobby;
};

class RestartPokerTournamentCommand : public Command {
public:
    void execute(int specId)
    {
        constexpr double untilNext = 0.1; // seconds
        _console->logDebug("[POKER] Restarting Poker Tournament View/Mediator");
        stay();
        listenOnce(*_tableGone, [this, specId] {
            later(untilNext, [this, specId] {
                _lobby->nextGameAtTournamentTable({.specId = specId});
                finish();
            });
        });
        listenOnce(*_covered, [this] {
            if (_mcp->currentState().ends_with("_leave"))
                finish(); // the player has gone back meanwhile, and the table leads to the lobby
            else
                _hideTable->dispatch();
        });
        _progress->resetProgress(model::ProgressTrackerData::TOTAL_PROGRESS_POKER); // otherwise the bar is full at first
        _showLoading->dispatch();
    }

private:
    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PokerLobbyModel> _lobby;
    Inject<model::ProgressTrackerModel> _progress;
    Inject<BaseSignal> _tableGone{"PokerTableMediatorRemovedSignal"}, _hideTable{"ForceHideTableSignal"},
        _showLoading{"ShowLoadingViewSignal"}, _covered{"LoadingViewLoadedSignal"};
};

}

}

namespace features {

void installPokerControls(Kernel&);
void installPokerTable(Kernel&);

void installPoker(Kernel& k)
{
    using namespace dataModel;
    using namespace signals::command;
    installPokerLobby(k);
    k.classes.add<spec::PokerTableSpec, spec::PokerTournamentTableSpec, poker::PokerGameSummary, poker::PokerTableData,
        poker::PokerPrivateData, poker::PokerTableViewData, settings::poker::SeatSettings>();
    {
        using namespace action::poker;
        k.classes.add<SeatAction, Bet, AllIn, BigBlind, SmallBlind, action::poker::Call, Check, Raise, ChipPeek, DealerButtonAt,
            DealtOut, Fold, Fund, Peek, PlayerTurnAction, RefundBet, Reveal, SendEmoji, StandUp, UnlockEmojiPackage, Muck,
            PlayerRevealAction, RemoveFromHand, BlindsNow, CollectBets, SeatCard, DealToPlayers, DealToBoard, EndOfRound,
            PokerSit, PostBlinds, PotResult, RoundStarts, StateChange, TournamentComplete, TournamentStanding,
            DeclareWinnersAction, ProceedToNextRound, Shuffle, TournamentStarts, TriggerPokerDrinkAction,
            DeactivatePokerDrinkAction, SetActivePokerDrinksAction>();
    }
    for (const char* signal : {"PokerTableViewRemoveSignal", "PokerTableMediatorRemovedSignal", "ForceHideTableSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.injector.singleton<PlayPokerCommandSignal>();
    k.injector.singleton<RestartPokerTournamentCommandSignal>();
    k.injector.singleton<WatchPokerTableCommandSignal>();
    k.injector.singleton<GetAvailablePokerTablesSignal>();
    k.injector.singleton<GetNewPokerTableSignal>();

    k.injector.singleton<service::PokerService>();
    k.injector.bind<service::ILeavableGame, service::PokerService>(enums::GameType::POKER);
    k.injector.singleton<service::PokerLobbyService>();
    k.injector.singleton<model::PokerTableModel>();
    k.injector.bind<model::BaseGameModel, model::PokerTableModel>(enums::GameType::POKER);
    k.injector.singleton<model::PokerLobbyModel>();

    using namespace command;
    k.commands.map<GetAvailablePokerTablesSignal, GetAvailablePokerTablesCommand>();
    using GetNewPokerTableCommand = CallCommand<&service::PokerLobbyService::getNewPokerTable>;
    k.commands.map<GetNewPokerTableSignal, GetNewPokerTableCommand>();
    k.commands.map<PlayPokerCommandSignal, PlayPokerCommand>();
    k.commands.map<RestartPokerTournamentCommandSignal, RestartPokerTournamentCommand>();
    k.commands.map<WatchPokerTableCommandSignal, WatchPokerTableCommand>();
    installPokerTable(k);
    installPokerControls(k);
}

}
