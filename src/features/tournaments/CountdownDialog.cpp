#include "core/ConsoleModel.h"
#include "core/TimeUtil.h"
#include "tournaments/TournamentManager.h"
#include "view/offerDialog.h"

// Counts down the last seconds before a tournament, with an animation of the keeper.
namespace {

class TournamentCountdownDialog : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        listen(*_countdown, &TournamentCountdownDialog::tick);
        listen(*_started, [this] { later(0, [this] { closeDialog(); }); }); // the tournament is running
    }
    void layoutComplete() override
    {
        if (!_manager->isStarting()) // it was queued behind another dialog for too long
            return closeDialog();
        showTime(_manager->millisecondsToStart());
    }
    void onCloseClick() override // with the Escape key
    {
        _counted->dispatch(); // the player was there before the start
        BaseDialog2ViewMediator::onCloseClick();
    }
    void showTime(double milliseconds) { setContextText("time", util::TimeUtil::clockFormat(milliseconds, false)); }

    void tick(double milliseconds)
    {
        constexpr int entrance = 4;
        constexpr double untilGone = 2; // seconds
        const int seconds = int(milliseconds / 1000);
        setContextValue("seconds", seconds);
        showTime(milliseconds);
        if (seconds <= entrance && !std::exchange(_wasCounted, true)) {
            if (seconds == entrance)
                view().playAnimation("play1");
            else // a slow frame has skipped that second
                _console->logError("The countdown was there without the keeper.");
            _counted->dispatch();
        }
        if (seconds <= 0)
            later(untilGone, [this] { closeDialog(); });
    }

    bool _wasCounted = false;
    Inject<model::ConsoleModel> _console;
    Inject<model::TournamentManager> _manager;
    Inject<BaseSignal> _countdown{"TournamentCountdownSignal"}, _counted{"KesCountDownSignal"},
        _started{"TournamentStartedSignal"};
};

}

namespace features {

void installCountdownDialog(Kernel& k)
{
    view::offerDialog<TournamentCountdownDialog>(k, "TournamentCountdownDialogView", "slotsTemplateTournamentCountdown.json");
}

}
