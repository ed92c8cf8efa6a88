#pragma once
#include "slots/family/FamilySlotsMediator.h"

namespace view {

// A machine with three reels. Its paylines are brass rods that light up; the player chooses how many of them to play.
class DuzeruVeviveView : public FamilySlotsView {
public:
    static constexpr const char *BIG_WIN_MESSAGE = "bigWinMessage", *HUGE_WIN_MESSAGE = "hugeWinMessage",
                                *JACKPOT_MESSAGE = "jackpotMessage";
    DuzeruVeviveView(const SlotMachineSpec&, bool skipSplash);
    void playPaylineFireBurst(int line) const;
    void playWinMessage(const char* which);

    // Free spins begin with a prompt, unlike on other machines of the family.
    void playFreeSpinTransitionInAnimation() override;
    void playFreeSpinTransitionOutAnimation() override;

private:
    Ref<WinDisplay> makeWinDisplay() override;
    Ref<ReelSparkles> makeSparkles() override;
    Ref<SlotsControls> makeControls() override;
    void playSpinSound() override;
};

}

namespace mediator {

class DuzeruVeviveMediator : public FamilySlotsMediator {
public:
    view::DuzeruVeviveView& view() const { return static_cast<view::DuzeruVeviveView&>(FamilySlotsMediator::view()); }
    int moreLines(int lines, int most) const override { return lines < most ? lines + 1 : 1; }
    void playReelStopSound(int reel) override { view().playSound("reelStopSound" + std::to_string(reel)); }
    void onReelsStopped(Callback<> settled) override;
    void displayBigWinMessage(const Answer&) override;

    void freeSpinTransitionInComplete() override { SlotsWindowMediator::freeSpinTransitionInComplete(); }
    void onFreeSpinsButtonClicked() override { SlotsWindowMediator::onFreeSpinsButtonClicked(); }
    void freeSpinTransitionOutComplete() override;

private:
    bool totalHasScatterPayout() const override { return false; }
};

}
