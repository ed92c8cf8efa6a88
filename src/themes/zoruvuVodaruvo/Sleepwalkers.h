#pragma once
#include "reels/ReelSignals.h"
#include "slots/family/FamilySlotsMediator.h"

namespace view {

// A drowsy mist lies over the town. Whoever it touches falls asleep once the reels stand, and now and then it takes all of them.
class ZoruvuVodaruvoView : public FamilySlotsView {
public:
    ZoruvuVodaruvoView(const SlotMachineSpec&, bool skipSplash);
    void spin() override;
    void stopWindow(const Answer&, bool quickStop) override;
    void playFreeSpinTransitionInAnimation() override;
    void showInfectedSpin();
    void splat(const display::DisplayObject& target);
    display::DisplayObject* freespinSplash() const { return _freespinSplash.get(); }
    std::array<bool, 5> scatterReels{}; // that have shown one in this spin

private:
    Ref<ReelSparkles> makeSparkles() override;
    Ref<SlotsControls> makeControls() override;
    void playFreeSpinSounds() override { playSound("fsTransition"); } // the music comes with the splash
    void hideInfectedSpin();
    void showInfectedHotdog();
    void showFreespinSplashScreen();

    bool _infectedSpin = false;
    Call _delayStopWindow, _sound;
    Ref<display::DisplayObject> _freespinSplash; // the same each time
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
        int reel, place; // on its strip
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

    std::vector<Sleeper> _sleepers; // who fall asleep in this spin, as they have landed
    std::vector<Ref<display::DisplayObject>> _transitions;

    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
