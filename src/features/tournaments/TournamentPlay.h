#pragma once
#include "doors/Celebrations.h"
#include "slots/machine/MachinePart.h"

namespace signals {
struct DisplayMessagePopupSignal;
}

namespace model {
class TournamentManager;
}
namespace view {
class PopupManager;
}

namespace mediator {

// A tournament at a slot machine: no bets before its start and in its last moments, and the seats are sorted by rank. It does
// nothing at other machines.
class TournamentPlay : public MachinePart {
public:
    explicit TournamentPlay(SlotMachineMediator&);
    void setUp() override;
    bool allowsBet() override;

private:
    void disposing() override;
    void soon(const Value& start);
    void countDown(double milliseconds);
    void started();
    void tellLate();
    void timeRemaining(double milliseconds);
    void ended();

    void rankSeats(); // sorts the seats by rank
    void showPlace(int seat, int32_t place);
    void showOwnSeat();
    void playCommonSound(const char* sound) const;

    bool _wasCounted = false; // the player has seen the countdown, or returns to the tournament
    bool _hasCountdown = false; // its dialog has been opened
    std::optional<double> _timeLeft; // milliseconds, at the last signal
    uint32_t _position = 0; // the player's rank, from 1; 0: not shown yet
    Call _placeTimer;
    view::Stage _stage; // held until the end: no news covers the reels while each second counts

    Inject<model::SlotsBankModel> _bank;
    Inject<model::TournamentManager> _manager;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::ConsoleModel> _console;
    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
    Inject<service::IStatsController> _stats;
    Inject<sounds::ISoundManager> _commonSounds;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _startIsKnown{"TournamentStartingCountdownSignal"}, _countdown{"TournamentCountdownSignal"},
        _counted{"KesCountDownSignal"}, _started{"TournamentStartedSignal"}, _remaining{"SlotsTournamentTimeRemainingSignal"},
        _ended{"TournamentEndedSignal"}, _firstPlace{"TournamentFirstPlaceSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _leaveTable{"LeaveTableCommandSignal"};
};

}
