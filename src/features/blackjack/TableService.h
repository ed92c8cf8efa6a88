#pragma once
#include "blackjack/TableData.h"
#include "doors/Blackjack.h"
#include "games/ILeavableGame.h"
#include "games/OneByOneService.h"

namespace model {
class ActionModel;
class DelayedEventsModel;
class IDrinksModel;
class IGameSpecs;
class IMasterControlProgram;
class ProgressTrackerModel;
class SocialEventModel;
class TableModel;
}
namespace processes {
class ProcessManager;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace view {
class ICelebrations;
class TableView;
class ViewLayerManager;
}

namespace service {

class IAdjustService;
class IStatsController;

// Seats the player at a blackjack table and sends what he does there. Each answer brings the table up to date and queues what has
// happened, for the screen to play back.
class TableService : public OneByOneService, public ITableService, public ILeavableGame {
public:
    TableService();

    // To a table. The screen opens when the server has found a seat; otherwise the player is told, and is back in the lobby.
    void sitAtTheme(const std::string& theme); // none: the lesson
    void sitWithFriend(const std::string& friendId, int32_t specId);
    void sitAtTournament(bool resit = false) override;
    void sitAtPremiumTournament(int32_t entryId) override;
    void sitAtTokenTournament() override;
    void tournamentRematch() override;
    void sitAtSeat(int32_t seat); // another one, at the same table
    bool leave() override; // before all that waits
    const char* questionBeforeLeaving() const override;
    void sendToLobby(); // without asking: the visit is over

    // What the player does, with the hand whose turn it is.
    void bet(double amount);
    void insurance(bool accept);
    void play(std::string_view button); // "HIT", "STAND", "DOUBLE_DOWN", "SPLIT", "SURRENDER"
    void tipDealer();
    void readyForNextRound(); // the server then says what it waits for, even in the middle of a round

    void getTable(); // what the others do

    // For the screen.
    bool rebuildTable(); // as the last answer tells it; false: the player does not sit there
    void tableShown(); // for the first time
    void tableRemoved();

private:
    using Response = dataModel::Response;
    using TableData = dataModel::TableData;
    enum Kind { Leave, Sit, Play, Ready, Tip };

    void sit(const char* path, Value fields); // at another table
    void ask(Kind, const char* path, Value fields = Value::map());
    void complete(Question&) const override;
    bool isWatched(std::string_view path) const override;

    void answered(const char* path, const Value& answer, const Response&, bool isLate) override;
    void handle(const char* path, const Value& answer, const Response&);
    void takeTable(Ref<const TableData>, bool isPoll);
    void notReady(const TableData&);
    void refused(const char* path, const std::string& message);
    void left(const Value& answer);

    void openTable(Ref<const TableData>);
    void changeTable(Ref<const TableData>);
    void readTable(const TableData&);
    void readOwnSeat(const TableData&);
    bool isSeated() const;
    bool wasAtTournament() const;

    int _answers = 0; // that brought actions
    Ref<const TableData> _last; // of this visit
    Ref<const TableData> _next; // the table to which the player is on his way
    Weak<view::TableView> _view;
    double _loadStart = 0; // seconds
    Call _reminder; // that the server asks the player once more

    Inject<model::TableModel> _table;
    Inject<model::ActionModel> _actions;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SocialEventModel> _socialEvents;
    Inject<processes::ProcessManager> _processes;
    Inject<view::ICelebrations> _celebrations;
    Inject<view::ViewLayerManager> _layers;
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<model::ProgressTrackerModel> _progress;
    InjectOptional<IAdjustService> _adjust;
    InjectOptional<IStatsController> _stats;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _leaveTable{"LeaveTableCommandSignal"}, _loadPlayer{"LoadPlayerSignal"},
        _displayLobby{"DisplayLobbySignal"}, _hideLobby{"HideLobbySignal"}, _showLoading{"ShowLoadingViewSignal"},
        _loadingShown{"LoadingViewLoadedSignal"}, _hideLoading{"HideLoadingViewSignal"}, _stopActions{"StopProcessingActions"},
        _startsSoon{"TournamentStartingCountdownSignal"};
};

}
