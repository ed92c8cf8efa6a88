#include "slots/SlotsSplashView.h"
#include "core/IStatsController.h"
#include "core/ProgressTrackerModel.h"
#include "doors/Slots.h"
#include "games/MasterControlProgram.h"
#include "machines/BlackjackSlots.h"
#include "server/LoginModel.h"
#include "slots/SlotsBankModel.h"
#include "texts/Translation.h"
#include "time/Tween.h"
#include "ui/controls/AnimatedLabel.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"

namespace view {

SlotsSplashView::SlotsSplashView(const dataModel::spec::SlotMachineSpec& machine, std::string layout)
    : BaseView(std::move(layout))
    , _machine(&machine)
{
    setName(NAME);
    _showActivity = false;
    _waitsForPictures = true;
    trackProgress = true;
    setContextValues(machine.plainFields());
    setContextText("theme", machine.theme());
    setContextText("name", machine.name.get());
}

}

namespace mediator {

using model::MasterControlProgram;
using ui::controls::AnimatedLabel;

namespace {

constexpr double untilCancel = 30, splashFadeTime = 1, cancelFadeTime = 0.5; // seconds

}

void SlotsSplashViewMediator::onAddedToStage()
{
    _stage = _celebrations->take();
    listen(_bank->slotsViewLoadedSignal, [this] { _slotsViewLoaded = true; });
    listen(_login->onLogout, [this] { view().removeFromParent(true); });
    setContextValue("loadingProgress", "");
    for (const char* state :
        {MasterControlProgram::STATE_SLOTS_SERVER_LEAVE, MasterControlProgram::STATE_MAP_SLOTS_SERVER_LEAVE}) {
        if (auto* entered = _mcp->getStateEnteredSignalByName(state))
            listen(*entered, [this] { view().removeFromParent(true); });
    }
}

void SlotsSplashViewMediator::layoutComplete()
{
    _slots->keepAlive();
    _hideLoading->dispatch();
    view().playAnimation("splashIn");
    _ticks = every(1, &SlotsSplashViewMediator::tick);
    _progressLabel = getLocLabel("progressLabel", true);
    listen(_progress->progressTrackerSignal, &SlotsSplashViewMediator::showProgress);
    showProgress(_progress->currentProgress(), _progress->totalProgress());
    fillLabels();
    if (auto* button = getButton("closeButton", true)) {
        button->setVisible(false);
        later(untilCancel, &SlotsSplashViewMediator::offerCancel);
    }
}

void SlotsSplashViewMediator::tick()
{
    if (++_secondsDisplayed >= view().slotMachineSpec().splashMinDisplayTime && _slotsViewLoaded)
        fadeToGame();
}

void SlotsSplashViewMediator::showProgress(double done, double all)
{
    const int percent = all > 0 ? int(std::clamp(done / all, 0., 1.) * 100) : 0;
    if (_progressLabel)
        _progressLabel->setData({percent});
    setContextText("loadingProgress", util::i18n::Translation::get("UI", "LoadingProgress", {percent}));
}

// Shows the numbers with which the splash advertises the machine: in a sentence of the layout, or with the words given here.
void SlotsSplashViewMediator::fillLabels()
{
    const auto show = [this](const char* id, int number, const char* what) {
        if (auto* sentence = getLocLabel(id, true)) {
            sentence->setData({number});
            sentence->setVisible(true);
        } else
            writeIfThere(id, std::to_string(number) + what);
    };
    const auto& machine = view().slotMachineSpec();
    const int spins = machine.getFreeSpinPayout();
    show("freeSpinPayout", spins, spins > 1 ? " FREE SPINS" : " FREE SPIN");
    if (auto* cards = dynamic_cast<const dataModel::spec::BJSlotMachineSpec*>(&machine)) {
        show("blackjackPayout", int(cards->getPayoutMultiplier(cards->PAYOUT_BLACKJACK)), "X BONUS");
        show("freeSpinBlackjackPayout", int(cards->getPayoutMultiplier(cards->PAYOUT_BLACKJACK, "FREE")), "X BLACKJACK");
    }
}

void SlotsSplashViewMediator::fadeToGame()
{
    _progress->incrementProgress();
    _ticks.cancel();
    if (std::exchange(_isFading, true))
        return;
    _slots->keepAlive();
    _bank->doIntroSignal.dispatchAsync();
    view().setTouchable(false);
    Tween::to(view(), splashFadeTime, {{"alpha", 0}},
        {.ease = ease::linear, .onComplete = bind([this] { view().removeFromParent(true); })});
}

void SlotsSplashViewMediator::offerCancel()
{
    auto* button = addButtonListeners("closeButton", &SlotsSplashViewMediator::cancel);
    if (!button || _isFading)
        return;
    button->setVisible(true);
    button->setAlpha(0);
    Tween::to(*button, cancelFadeTime, {{"alpha", 1}});
}

void SlotsSplashViewMediator::cancel()
{
    _stats->event({"Load", "theme_cancel", view().slotMachineSpec().theme()});
    _returnToLobby->dispatch();
}

}
