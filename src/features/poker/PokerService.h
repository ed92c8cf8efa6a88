#pragma once
#include "games/ILeavableGame.h"
#include "games/OneByOneService.h"
#include "poker/PokerData.h"
#include <optional>

namespace model {
class ActionModel;
class ExperimentModel;
class IDrinksModel;
class IGameSpecs;
class IMasterControlProgram;
class PokerTableModel;
class SocialEventModel;
class VersionModel;
}
namespace processes {
class ProcessManager;
}
namespace signals {
struct DisplayMessagePopupSignal;
}

namespace service {

// Which table to join, and which seat to take; -1: any.
struct JoinTableData {
    int32_t specId = -1;
    int64_t gameId = -1;
    int32_t seatIndex = -1; // from 1
};

// How the table's screen opens.
struct PlayTableData {
    bool spectate = false; // only watch
    bool resit = false; // reopen the screen for the next game at a tournament table
};

}

namespace signals::command {

// Arguments: the table, the state to enter, options.
struct PlayPokerCommandSignal : Signal<const service::JoinTableData&, const std::string&, const service::PlayTableData&> { };
struct RestartPokerTournamentCommandSignal : Signal<int> { }; // spec id
struct GetAvailablePokerTablesSignal : Signal<> { };
struct GetNewPokerTableSignal : Signal<int> { }; // spec id

}

namespace service {

// Requests about one hold'em table. Each answer updates the table's model and queues the actions that have happened.
class PokerService : public OneByOneService, public ILeavableGame {
public:
    using TableData = dataModel::poker::PokerTableData;
    using PrivateData = dataModel::poker::PokerPrivateData;

    PokerService();

    // Joining and leaving
    void join(const JoinTableData&); // as a spectator
    void joinRandom(const std::vector<int32_t>& specIds);
    void readTableAnew(int64_t gameId); // for a table that the player has already joined
    void sit(const JoinTableData&);
    void sitAtTournament(const JoinTableData&);
    bool leave() override; // drops all requests that still wait
    const char* questionBeforeLeaving() const override;
    void fund(int64_t gameId, double amount);

    // In a hand
    void bet(double amount); // the player's whole bet in this betting round
    void fold();
    void peek();
    void reveal(const std::string& revealType);

    // Besides the hand
    void sitOut();
    void back();
    void chipPeek(int32_t seatNumber);
    void sendEmoji(int32_t seatNumber, const std::string& texture, int32_t cost, int32_t emojiId);
    void unlockEmojiPackage(int32_t seatNumber, int32_t cost, int32_t packageId);
    void updatePreferences(bool autoReBuyIn, bool autoTopOff);

    void getTable(); // polls for new actions
    void keepAlive(); // does nothing if called again within 30 seconds
    bool isActionRequest() const; // a bet, a fold or a peek is being sent
    bool hasDecided() const; // a bet or a fold is being sent or waits to be sent
    bool awaitsSeat() const { return _waiting.contains(Seat); } // the request for it isn't sent yet
    void tableClosed(); // drops waiting requests and ignores late answers, except those about leaving

    const Ref<const TableData>& getLastTableData() const { return _lastTableData; } // the newest with a new revision
    const Ref<const PrivateData>& getLastPrivateData() const { return _lastPrivateData; }

    Signal<const std::string&, const TableData&> serviceResponseSignal; // request path; after each answer with table data
    Signal<const TableData&> onPokerFundServiceSignal, onPokerSitServiceSignal;
    Signal<> onPokerSitAskedSignal; // a seat has been requested
    Signal<int> onPokerStandUpServiceSignal; // the seat that the player had
    Signal<const JoinTableData&> onPokerSitFailSignal; // the table to watch instead
    Signal<const std::string&> onPokerRefusedSignal; // request path

protected:
    void postConstruct() override;

private:
    using Response = dataModel::Response;
    enum Kind { Leave, Seat, Funds, Act, Show, Look, Emoji, Wishes, Presence };

    void ask(Kind, const char* path, Value fields = Value::map());
    void complete(Question&) const override;
    bool isWatched(std::string_view path) const override;

    void answered(const char* path, const Value& answer, const Response&, bool isLate) override;
    void readTable(const Value& answer, const TableData&, bool isSit);
    void takeTable(const char* path, const Value& answer, const Ref<const TableData>&);
    void takeDrinks(const TableData&);
    void notReady(const TableData&);
    void refused(const char* path, const std::string& message);
    void left(bool isLate);
    void openJoinedTable(const TableData&);

    bool _initialized = false; // the model shows the requested table
    bool _randomJoin = false, _readsAnew = false;
    int _answers = 0;
    double _lastKeepAlive = 0;
    Ref<const TableData> _lastTableData;
    Ref<const PrivateData> _lastPrivateData;
    int32_t _privateRound = 0; // the hand to which _lastPrivateData belongs

    Inject<model::ActionModel> _actions;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PokerTableModel> _table;
    Inject<model::SocialEventModel> _socialEvents;
    Inject<model::VersionModel> _version;
    Inject<processes::ProcessManager> _processes;
    InjectOptional<model::IDrinksModel> _drinks;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::command::PlayPokerCommandSignal> _play;
    Inject<BaseSignal> _leaveTable{"LeaveTableCommandSignal"};
};

}
