#pragma once
#include "base/Date.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace dataModel {
struct FriendsTournament;
}
namespace games {
class Travel;
}
namespace model {
class BaseGameModel;
class IMasterControlProgram;
class ITableModel;
class SlotsBankModel;
class ZAZSlotsPlayerModel;
}
namespace processes {
class ProcessManager;
}
namespace view {
class PopupManager;
}

namespace model {

// The clocks of tournaments: until the start, until the end at a slot machine, and until the next announcement. The first two
// send the remaining milliseconds plus one second with "TournamentCountdownSignal" and "SlotsTournamentTimeRemainingSignal", each
// time that the whole seconds change, and 0 at the end.
class TournamentManager : public Scoped {
public:
    static constexpr double TOASTER_VISIBLE_INTERVAL = 600; // seconds

    void startTournamentToasterTimer();
    void startTournamentStartingTimer(Date start); // start and end are server times
    void startSlotsTournamentEndingTimer(Date end);
    bool isStarting() const { return _starting.isPending(); }
    double millisecondsToStart() const; // the value that the signal sends
    double millisecondsUntil(Date) const; // without the additional second; 0 for past times

    // Open the dialog for entering a tournament: the next one of "SLOTS" or "BLACKJACK", or a friend's. The current game is left
    // first.
    void offerBuyIn(const std::string& game);
    void offerBuyIn(Ref<const dataModel::FriendsTournament>);

private:
    void tickStart();
    void tickEnd();
    void announce();
    void leaveFor(Callback<> dialog);

    Call _announcing, _starting, _ending;
    Date _start, _end;
    int _lastStartSecond = 0, _lastEndSecond = 0;

    Inject<games::Travel> _travel;
    Inject<IMasterControlProgram> _mcp;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<SlotsBankModel> _bank;
    Inject<processes::ProcessManager> _time;
    Inject<view::PopupManager> _popups;
    InjectOptional<ITableModel> _table;
    Inject<BaseSignal> _countdown{"TournamentCountdownSignal"}, _timeRemaining{"SlotsTournamentTimeRemainingSignal"},
        _showToaster{"ShowTournamentSoonToasterSignal"};
};

}
