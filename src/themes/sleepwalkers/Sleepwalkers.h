#pragma once
#include "reels/ReelSignals.h"
#include "slots/family/FamilySlotsMediator.h"

namespace view {

// A town in a drowsy mist: some people fall asleep when the reels have stopped. In an "infected spin" the mist covers all reels.
class ZoruvuVodaruvoView : public FamilySlotsView {
public:
    ZoruvuVodaruvoView(const SlotMachineSpec&, bool skipSplash);
    void spin() override;
    void stopWindow(const Answer&, bool quickStop) override;
    bool canStopQuickly() const override { return !_infectedSpin; }
    void playFreeSpinTransitionInAnimation() override;
    void showInfectedSpin();
    display::DisplayObject* freespinSplash() const { return _freespinSplash.get(); }
    std::array<bool, 5> scatterReels{}; // reels with a scatter symbol in this spin

private:
    Ref<ReelSparkles> makeSparkles() override;
    Ref<SlotsControls> makeControls() override;
    void playFreeSpinSounds() override { playSound("fsTransition"); } // the music starts with the splash screen
    void hideInfectedSpin();
    void showInfectedHotdog();
    void showFreespinSplashScreen();

    bool _infectedSpin = false;
    Call _delayStopWindow, _sound;
    Ref<display::DisplayObject> _freespinSplash; // created once, then reused
};

}

namespace mediator {

class ZoruvuVodaruvoMediator : public FamilySlotsMediator {
public:
    view::ZoruvuVodaruvoView& view() const { return static_cast<view::ZoruvuVodaruvoView&>(FamilySlotsMediator::view()); }
    void spin() override;
    void onBetResponse(const Answer&) override;
    void onReelsStopped(Callback<> settled) override;
    void freeSpinTransitionInComplete() override;
    void playCoinSpray(double amount, double totalBet) override { showWinCelebration(view(), amount, totalBet); }
    void displayBonusGame() override;

private:
    struct Sleeper {
        const dataModel::spec::Symbol* symbol;
        int reel, place; // place: index in the strip
        bool operator==(const Sleeper&) const = default;
    };
    void begin() override;
    bool flashesAllFirst() const override { return false; }
    display::DisplayObject* freeSpinSplash() const override { return view().freespinSplash(); }
    void splashTouched() override;
    void onSymbolStopped(util::BaseSymbol&);
    void makeTransition(const util::BaseSymbol&);
    void replace(const Sleeper&, bool isAwake);
    void restoreHumanSymbols();

    std::vector<Sleeper> _sleepers; // the symbols that fall asleep in this spin, in landing order

    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
