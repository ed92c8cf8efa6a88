#include "slots/classic/BetPanel.h"
#include "base/Log.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "doors/Chat.h"
#include "doors/Slots.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/PlayerSettingsData.h"
#include "slots/SlotsPaytableView.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/Celebrations.h"
#include "slots/classic/FreeSpins.h"
#include "slots/classic/Spins.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "sounds/Presses.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"

namespace mediator {

using display::Gestures;
using view::SlotsControls;

BetPanel::BetPanel(SlotsWindowMediator& machine)
    : ClassicPart(machine)
    , _bet(machine.view())
{
}

void BetPanel::setUp()
{
    _bet.setLines(_bet.allLines());
    _bet.chooseDefault();
    _bet.show();

    onButtons(
        {"spinButton", "phoneSpinButton", "playButton"}, [this] { onSpinButton(); }, "spinButtonRollover");
    onButtons(
        {"maxSpinButton", "phoneMaxSpinButton"}, [this] { onMaxSpinButton(); }, "spinButtonRollover");
    onButtons(
        {"betPerLineButton", "phoneBetButton"}, [this] { onChangeLineBet(); }, "buttonRollover");
    onButtons({"BetOneButton"}, [this] { onPlusLines(); });
    onButtons(
        {"paytableButton", "phonePaytableButton", "helpAndPaytableButton", "freeSpinHelpAndPaytableButton"},
        [this] { onPaytableButton(); }, "buttonRollover");
    onButtons({"skipButton", "socialSkipButton"}, [this] { skip(); });
    for (const char* bar : {"freeSpinControls", "socialSpinControls"}) // also where "Skip" is still dimmed
        view().whenTouched(view().getControl(bar, true), bind([this] { _stoppedByHand = now(); }));
    onButtons(
        {"tooBigButton"}, [this] { onTooBigButton(); }, "spinButtonRollover");
    _bet.killTooBigButton();
    if (view().getButton("autoplayButton", true))
        machine().soundOnHover("autoplayButton", "buttonRollover");

    for (const char* name : {"container", "gameContainer", "freeSpinPrompt"}) {
        auto* area = view().getControl(name, true);
        for (int fingers = 1; area && fingers <= 2; ++fingers) {
            view().stage()->gestures().swipe(
                *area, fingers, Gestures::Up | Gestures::Down, bind([this, fingers] { onSwipe(fingers); }));
        }
    }
    listen(_player->onLevelChanged, [this](int level) {
        if (_bet.takeLevel(level))
            machine().stopAutoSpins(); // the player has agreed to the lower price
    });
    listen(*_tournamentStarted, [this] { _bet.playAllLines(); });
    view().controls().setTotalChips(_player->tableBalance(), true);
    listen(_player->tableChips().changed, [this](double chips) {
        if (isSet(chips))
            view().controls().setTotalChips(chips);
    });
}

template <class F> void BetPanel::onButtons(std::initializer_list<const char*> names, F triggered, const char* hoverSound)
{
    for (const char* name : names) {
        auto* button = view().getButton(name, true);
        if (!button)
            button = view().getButtonFromGroup(name, 0, true);
        if (!button)
            continue;
        listen(*button, display::EventType::Triggered, triggered);
        if (hoverSound && !std::string_view(name).starts_with("phone")) // touch screens have no hovering
            machine().soundOnHover(name, hoverSound);
    }
}

void BetPanel::enableSkipping(bool isEnabled)
{
    for (const char* name : {"skipButton", "socialSkipButton"}) {
        if (auto* button = view().getButton(name, true))
            button->setEnabled(isEnabled);
    }
}

void BetPanel::enable(bool isEnabled)
{
    _isEnabled = isEnabled;
    for (const char* name : {"spinButton", "maxSpinButton", "phoneSpinButton", "phoneMaxSpinButton", "playButton"}) {
        if (auto* button = view().getButton(name, true))
            button->setEnabled(isEnabled);
    }
}

// Bets

bool BetPanel::canAffordSpin() const
{
    return _player->tableBalance() >= totalBet();
}

bool BetPanel::isOverLimit() const
{
    return !spec().tournament && _player->isOverBetLimit(double(lineBet()) * lines());
}

void BetPanel::changed()
{
    _bet.killTooBigButton();
    _bet.show();
    view().wins().kill();
    _service->keepAlive();
}

void BetPanel::onChangeLineBet()
{
    _bet.killTooBigButton();
    _bet.chooseNext();
    view().playSound(_bet.isHighest() ? "maxBet" : "bet");
    _bet.tellChange();
}

// Free spins and social spins have lines of their own.
void BetPanel::changeLines(int by)
{
    if (machine().freeSpins().isInSeries() || machine().autoSpins().isSocial())
        return;
    _bet.setLines(lines() + by);
    changed();
    view().wins().highlightLines(lines());
}

void BetPanel::onPlusLines()
{
    view().playSound("linesIncreaseClick");
    changeLines(machine().moreLines(lines(), _bet.allLines()) - lines());
}

// Spinning

void BetPanel::onSpinButton()
{
    // Whoever presses "Stop" or "Skip" twice, at the end of automatic or given spins, wants no other one.
    constexpr double pause = 1.2; // seconds
    if (now() - _stoppedByHand < pause)
        return;
    if (machine().autoSpins().left() > 0 && !machine().spins().areReelsAtRest())
        _stoppedByHand = now();
    sounds::Presses::answered(); // by the reels
    machine().stopAutoSpins();
    machine().spins().mainAction();
}

void BetPanel::skip()
{
    _stoppedByHand = now();
    view().wins().kill();
}

void BetPanel::onMaxSpinButton()
{
    sounds::Presses::answered();
    machine().stopAutoSpins();
    _bet.raise();
    _bet.setLines(_bet.allLines());
    changed();
    Spins& spins = machine().spins();
    spins.clickSound = "maxSpinButtonClick";
    if (!spins.mainAction())
        spins.clickSound = "spinButtonClick";
}

bool BetPanel::hearsSpinKeys() const
{
    return _isEnabled && !machine().isSplashShown();
}

void BetPanel::onSpacebar()
{
    if (machine().freeSpins().awaitsStart())
        machine().onFreeSpinsButtonClicked();
    else if (machine().freeSpins().isInSeries() || machine().autoSpins().isSocial())
        skip();
    else
        onSpinButton();
}

void BetPanel::onSwipe(int fingers)
{
    if (!hearsSpinKeys())
        return;
    if (machine().freeSpins().awaitsStart() && fingers == 1)
        machine().onFreeSpinsButtonClicked();
    else if (machine().freeSpins().isInSeries() || machine().autoSpins().isSocial())
        return;
    else if (fingers == 1)
        onSpinButton();
    else
        onMaxSpinButton();
}

void BetPanel::onKeyUp(const display::KeyEvent& key)
{
    using device::Key;
    if (key.alt || key.ctrl || _popups->isModalShown())
        return;
    const bool canChoose = view().controls().isShown(SlotsControls::Main);
    if (key.code == Key::Tab && _chat) {
        _chat->setChatView(true);
    } else if (key.code == Key::Space && hearsSpinKeys()) {
        onSpacebar();
    } else if (key.code == Key::Comma && canChoose) {
        view().playSound(key.shift ? "linesDecreaseClick" : "betDecreaseClick");
        if (key.shift)
            return changeLines(-1);
        _bet.lower();
        changed();
    } else if (key.code == Key::Period && canChoose) {
        if (key.shift)
            return onPlusLines();
        view().playSound("betIncreaseClick");
        _bet.raise();
        changed();
    } else if (key.code == Key::KeypadTimes) {
        view().playSound("maxBet");
        _bet.chooseHighest();
        changed();
    } else if (key.code == Key::KeypadPlus) {
        onChangeLineBet();
    }
}

// Tournaments have no shop, so the player gets an affordable bet.
void BetPanel::onTooBigButton()
{
    _bet.lowerToBalance();
    changed();
    view().wins().highlightLines(lines());
}

// Paytable

void BetPanel::onPaytableButton()
{
    if (_reading)
        return;
    _reading = machine().gate().hold("paytable");
    view().playSound("buttonClick");
    _service->keepAlive();
    const bool isOverReels = machine().isPaytableOverReels();
    if (isOverReels)
        view().controls().showReelBlocker(true);
    const auto paytable = machine().makePaytable();
    listenOnce(paytable->removeFromStageSignal, [this, isOverReels] {
        if (isOverReels)
            view().controls().showReelBlocker(false);
        // Something may have begun below the paytable that shows the main controls at its end.
        if (machine().freeSpins().isInSeries() || machine().autoSpins().isSocial() || machine().wins().frame().showsBigWin())
            view().controls().hide(SlotsControls::Main);
        _reading.release();
        machine().spins().showText(); // the server may still want a pause, in which a press is remembered
    });
    _popups->addPopup(paytable, {.modal = !isOverReels});
}

}
