#include "oldBrass/OldBrass.h"
#include "animations/AnimationUtil.h"
#include "machines/SlotsBetResponse.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BetPanel.h"
#include "slots/classic/Celebrations.h"
#include "slots/family/FamilyWinDisplay.h"
#include "ui/controls/OdometerLabel.h"
#include "wiring/Injector.h"

namespace view {

using animations::AnimationUtil;

namespace {

constexpr double dim = 0.2; // alpha of the rods while the reels turn, and of the numbers of lines that aren't played

class BrassControls : public FamilyControls {
public:
    explicit BrassControls(DuzeruVeviveView& tavern)
        : FamilyControls(tavern)
        , _tavern(tavern)
    {
        _digitTime = 0.001;
    }
    void setBet(double lineBet, double lines) override
    {
        const int before = std::exchange(_played, int(lines));
        FamilyControls::setBet(lineBet, lines);
        const std::string total = numberText(std::trunc(lineBet * lines * _tavern.spec().betMultiplier));
        _tavern.writeIfThere("betAmount", total); // not abbreviated
        _tavern.writeIfThere("freeSpinBetAmount", total);
        if (_played == before)
            return;
        if (_played < before) {
            for (int line = 0; line < before; ++line)
                showPayline(line, false);
        }
        const bool isFirst = before == 0; // set when the machine opens, not by the player
        for (int line = _played == before + 1 ? before : 0; line < _played; ++line)
            showPayline(line, true);
        if (!isFirst)
            _tavern.playSound("line" + std::to_string(_played));
    }
    void dimPaylines() const
    {
        for (int line = 0; line < _tavern.getControlGroupLength("paylines"); ++line)
            _tavern.getControlFromGroup("paylines", line)->setAlpha(dim);
    }
    void countSpin() override
    {
        dimPaylines();
        if (isShown(SocialSpins))
            FamilyControls::countSpin();
    }

private:
    // The jingle and the counting are short, since this machine is played fast. They end together.
    double playBangupSound(double win, bool isHeard) override
    {
        constexpr double share = 0.125, shortest = 0.3; // seconds that can be heard
        constexpr const char* sound = "duzeruVeviveBangup";
        const double seconds = FamilyControls::playBangupSound(win, false) * share;
        const auto stop = [this] {
            if (_tavern.localSoundManager())
                _tavern.localSoundManager()->stopSoundBySoundId(sound);
        };
        if (isHeard && _tavern.localSoundManager()) {
            stop();
            _bangup = _tavern.localSoundManager()->playSoundFromList(sound, "game");
            _endOfJingle.cancel();
            _endOfJingle = later(std::max(seconds, shortest), stop);
        }
        return seconds;
    }
    // The button for the number of lines belongs to paid spins. The count of played spins is shown for social spins only.
    void showBar(Group which, bool isShown) override
    {
        FamilyControls::showBar(which, isShown);
        _tavern.setShownIfThere(which == Main ? "BetOneButton" : "spinsPlayed", isShown && which != FreeSpins);
    }
    void showPayline(int line, bool isPlayed) const
    {
        const auto set = [&](const char* group, int place, bool isVisible, double alpha) {
            if (auto* part = _tavern.getControlFromGroup(group, place, true)) {
                part->setVisible(isVisible);
                part->setAlpha(alpha);
            }
        };
        for (const char* side : {"paylineNumbers", "paylineNumbersRight"})
            set(side, line, true, isPlayed ? 1 : dim);
        set("paylines", line, isPlayed, 1);
        for (int dot : {2 * line, 2 * line + 1})
            set("paylineDotSelected", dot, isPlayed, 1);
        if (isPlayed)
            _tavern.playPaylineFireBurst(line);
    }

    DuzeruVeviveView& _tavern;
    Call _endOfJingle;
    int _played = 0;
};

// Nothing announces what the last reel may bring.
class BrassSparkles : public ReelSparkles {
public:
    using ReelSparkles::ReelSparkles;

private:
    void postConstruct() override { } // doesn't listen to the reels
};

// Flashes the rods of the winning lines one after the other, the highest win first.
class BrassWinDisplay : public FamilyWinDisplay {
public:
    explicit BrassWinDisplay(DuzeruVeviveView& tavern)
        : FamilyWinDisplay(tavern)
        , _tavern(tavern)
    {
        _pauseBehind = 5;
    }
    void highlightMBallStyle(const Answer& answer, Callback<> complete) override
    {
        highlightOutcomes(answer, std::move(complete));
    }
    void highlightAllOutcomes(const Answer& answer, const char*, Callback<> complete) override
    {
        highlightOutcomes(answer, std::move(complete));
    }
    void highlightLines(int) override { } // the rods show them

private:
    int lineOf(const Outcome& outcome) const // -1: the win isn't on a line
    {
        const auto& lines = _tavern.spec().paylines();
        const auto found = outcome.payline ? std::ranges::find(lines, *outcome.payline) : lines.end();
        return found == lines.end() ? -1 : int(found - lines.begin());
    }
    std::vector<Turn> inOrder(const Answer& answer) const override
    {
        std::vector<Turn> turns = FamilyWinDisplay::inOrder(answer);
        std::ranges::stable_sort(turns, std::greater(), [](const Turn& turn) { return turn.outcome->payout; });
        return turns;
    }
    Ref<Animation> flashOf(const Turn& turn) override
    {
        const int line = lineOf(*turn.outcome);
        auto* rod = line < 0 ? nullptr : _tavern.getControlFromGroup("paylines", line, true);
        if (!rod)
            return FamilyWinDisplay::flashOf(turn);
        return _tavern.layout().animation.playAnimation("flashPayline", animations::Targets(*rod), {}, _tavern.layout());
    }
    void onPaylineAnimationStart(const Turn& turn, bool isFirstTime) override
    {
        if (!isQuiet())
            _tavern.playSound("scoreFlash");
        if (const int line = lineOf(*turn.outcome); line >= 0)
            _tavern.playPaylineFireBurst(line);
        _tavern.controls().setLineWinAmount(turn.payout);
        animateWinningSymbols(turn, isFirstTime);
    }
    DuzeruVeviveView& _tavern;
};

}

DuzeruVeviveView::DuzeruVeviveView(const SlotMachineSpec& machine, bool skipSplash)
    : FamilySlotsView(machine, "slots/DuzeruVevive/duzeruVeviveLayout.json", skipSplash,
        {.atlases = {"Payline", "Wins"}, .spinSounds = 6, .hasSpinTune = false})
{
}

Ref<WinDisplay> DuzeruVeviveView::makeWinDisplay()
{
    return make<BrassWinDisplay>(*this);
}

Ref<ReelSparkles> DuzeruVeviveView::makeSparkles()
{
    return _injector->make<BrassSparkles>(*this);
}

Ref<SlotsControls> DuzeruVeviveView::makeControls()
{
    return _injector->make<BrassControls>(*this);
}

void DuzeruVeviveView::playFreeSpinTransitionInAnimation()
{
    SlotsWindow::playFreeSpinTransitionInAnimation();
    controls().show(SlotsControls::FreeSpins);
}

void DuzeruVeviveView::playFreeSpinTransitionOutAnimation()
{
    SlotsWindow::playFreeSpinTransitionOutAnimation();
    controls().show(SlotsControls::Main);
}

void DuzeruVeviveView::playSpinSound()
{
    playSound("startSpin");
    FamilySlotsView::playSpinSound();
}

void DuzeruVeviveView::playPaylineFireBurst(int line) const
{
    for (int fire : {2 * line, 2 * line + 1})
        AnimationUtil::animate(getControlFromGroup("fireAnimation", fire, true), "animation");
}

void DuzeruVeviveView::playWinMessage(const char* which)
{
    constexpr const char* animation = "showWinMessage";
    auto* message = getControl(which, true);
    if (!message)
        return;
    machineClock().tweens.kill(animation);
    if (auto running = layout().animation.playAnimation(animation, animations::Targets(*message), {}, layout()))
        machineClock().tweens.add(animation, running);
    playSound("messageDisplayPop");
}

}

namespace mediator {

using view::DuzeruVeviveView;

void DuzeruVeviveMediator::onReelsStopped(Callback<> settled)
{
    view().controls().stopSpinSound();
    settled();
}

void DuzeruVeviveMediator::freeSpinTransitionOutComplete()
{
    if (autoSpins().isSocial())
        view().controls().hide(view::SlotsControls::Main);
    SlotsWindowMediator::freeSpinTransitionOutComplete();
}

void DuzeruVeviveMediator::displayBigWinMessage(const Answer& result)
{
    auto* counter = view().getControl<ui::controls::OdometerLabel>("winAmount", true);
    if (counter && isSet(counter->targetValue())) // the jingle ends with the counter
        listenOnce(counter->onTargetReached, [this] { view().controls().stopBangupSound(); });
    constexpr double big = 16, huge = 40, jackpot = 10000; // in total bets
    const double totalBet = wins().totalBet(result), times = totalBet > 0 ? result.spinPayout() / totalBet : 0;
    if (times < big)
        return;
    view().playWinMessage(times >= jackpot ? DuzeruVeviveView::JACKPOT_MESSAGE
            : times >= huge                ? DuzeruVeviveView::HUGE_WIN_MESSAGE
                                           : DuzeruVeviveView::BIG_WIN_MESSAGE);
    view().playSound(times >= jackpot ? "jackpotWin" : "mediumWin");
}

}
