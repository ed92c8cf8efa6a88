#pragma once
#include "blackjack/table/TablePart.h"

namespace dataModel {
struct ChatData;
}
namespace model {
class IChatModel;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace view {
class PopupManager;
}

namespace mediator {

// What is shown around the table: cards left in the shoe, bet limits, rules, the dealer's tip, chat messages, and a tournament's
// countdown.
class TableSigns : public TablePart {
public:
    explicit TableSigns(TableViewMediator&);
    void offerTip(); // if the player can afford it
    void tip();
    void toggleBots();

private:
    void setUp() override;
    void tableBuilt() override;
    void showShoe(int32_t cards);
    void showTipHint();
    void showRules();

    void openChat();
    void said(const dataModel::ChatData&);

    void countDown(double milliseconds);
    void tournamentStarted();
    void tellLate();

    double _tip = unset; // unset in tournaments
    int _unread = 0;
    Call _notice;
    bool _saw = false; // the player was here before the tournament started
    bool _isCounting = false;
    int _lastSecond = -1;

    Inject<model::ConsoleModel> _console;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<view::PopupManager> _popups;
    InjectOptional<model::IChatModel> _chat;
    Inject<service::IStatsController> _stats;
    Inject<BaseSignal> _saveSettings{"SaveSettingsSignal"}, _updateImpulseBuy{"UpdateImpulseBuyCommandSignal"},
        _countdown{"TournamentCountdownSignal"}, _started{"TournamentStartedSignal"}, _leaveTable{"LeaveTableCommandSignal"},
        _roundsRemaining{"TournamentRoundsRemainingSignal"}, _tipDealer{"TIP_DEALER"};
};

}
