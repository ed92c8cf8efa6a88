#pragma once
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

// A tournament at a machine: nobody spins before its start and in its last moments, and the seats stand in the order of what
// their players have. Other machines notice nothing of it.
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

    void rankSeats(); // shows who is where now
    void showPlace(int seat, int32_t place);
    void showOwnSeat();
    void playCommonSound(const char* sound) const;

    bool _wasCounted = false; // the player has seen the countdown, or comes back
    bool _hasCountdown = false; // its dialog opens once
    std::optional<double> _timeLeft; // milliseconds, as the clock has told last
    uint32_t _position = 0; // of the player, from 1 on; 0: none was shown yet
    Call _placeTimer;

    Inject<model::SlotsBankModel> _bank;
    Inject<model::TournamentManager> _manager;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::ConsoleModel> _console;
    Inject<view::PopupManager> _popups;
    InjectOptional<service::IStatsController> _stats;
    InjectOptional<sounds::ISoundManager> _commonSounds;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _startIsKnown{"TournamentStartingCountdownSignal"}, _countdown{"TournamentCountdownSignal"},
        _counted{"KesCountDownSignal"}, _started{"TournamentStartedSignal"}, _remaining{"SlotsTournamentTimeRemainingSignal"},
        _ended{"TournamentEndedSignal"}, _firstPlace{"TournamentFirstPlaceSignal"}, _hideLoading{"HideLoadingViewSignal"},
        _leaveTable{"LeaveTableCommandSignal"};
};

}
