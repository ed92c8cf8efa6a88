#pragma once
#include "blackjack/TableData.h"
#include "blackjack/TableSignals.h"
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
class PopupManager;
class TableView;
class ViewLayerManager;
}

namespace service {

class IAdjustService;
class IStatsController;

// Seats the player at a blackjack table and sends their decisions. Each answer updates the table's model and queues the actions
// that have happened.
class TableService : public OneByOneService, public ITableService, public ILeavableGame {
public:
    TableService();

    // Finding a seat. The table's screen opens when the server has found one; otherwise the player gets a message and returns to
    // the lobby.
    void sitAtTheme(const std::string& theme); // empty: the tutorial
    void sitAtTable(int32_t tableId, int32_t specId);
    void sitWithFriend(const std::string& friendId, int32_t specId);
    void sitAtTournament(bool resit = false) override;
    void sitAtPremiumTournament(int32_t entryId) override;
    void sitAtTokenTournament() override;
    void tournamentRematch() override;
    void sitAtSeat(int32_t seat); // another seat at the same table
    bool leave() override; // drops all requests that still wait
    const char* questionBeforeLeaving() const override;
    void sendToLobby(); // without asking the player

    // The player's decisions, for the active hand
    void bet(double amount);
    bool hasBet(int32_t round) const; // also while the bet is on its way to the server
    void insurance(bool accept);
    void play(std::string_view button); // "HIT", "STAND", "DOUBLE_DOWN", "SPLIT", "SURRENDER"
    void tipDealer();
    void readyForNextRound(); // the server then repeats what it waits for, even during a round
    void buyCount(uint32_t tableId);
    void buyPlayAdvice(uint32_t tableId, int32_t hand);

    void getTable(); // polls for new actions
    void abort() override;
    const Ref<const dataModel::TableData>& getLastTableData() const { return _last; } // the newest answer
    bool rebuildTable(); // from the last answer; false: the player has no seat there

protected:
    void postConstruct() override;

private:
    using Response = dataModel::Response;
    using TableData = dataModel::TableData;
    enum Kind { Leave, Sit, Play, Ready, Tip, Advice };

    void tableShown(); // when the screen has loaded
    void tableRemoved();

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
    bool hasGoneElsewhere() const;
    bool wasAtTournament() const;

    int _answers = 0; // number of answers with actions
    Ref<const TableData> _last; // the newest answer since the player sat down
    Ref<const TableData> _next; // the table to open when the current one has been removed
    Weak<view::TableView> _view;
    double _loadStart = 0; // seconds
    bool _hasNewSession = false; // and no news from the table since
    Call _reminder; // calls readyForNextRound() again

    Inject<model::TableModel> _table;
    Inject<model::ActionModel> _actions;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SocialEventModel> _socialEvents;
    Inject<processes::ProcessManager> _processes;
    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<model::ProgressTrackerModel> _progress;
    InjectOptional<IAdjustService> _adjust;
    Inject<IStatsController> _stats;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::TableServiceResponseSignal> _response;
    Inject<BaseSignal> _leaveTable{"LeaveTableCommandSignal"}, _loadPlayer{"LoadPlayerSignal"},
        _displayLobby{"DisplayLobbySignal"}, _hideLobby{"HideLobbySignal"}, _showLoading{"ShowLoadingViewSignal"},
        _loadingShown{"LoadingViewLoadedSignal"}, _hideLoading{"HideLoadingViewSignal"}, _stopActions{"StopProcessingActions"},
        _startsSoon{"TournamentStartingCountdownSignal"}, _viewLoaded{"TableViewLoadedSignal"},
        _viewRemoved{"TableViewRemovedSignal"};
};

}
