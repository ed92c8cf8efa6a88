#pragma once
#include "reels/ReelSignals.h"
#include "slots/family/FamilySlotsMediator.h"

namespace service {
class IPlayerService;
}
namespace util {
class MatineeDrumReel;
}

namespace view {

// A machine with four tall film figures. In some spins the projector makes all of them wild. In free spins one figure is wild,
// which the player chooses, and the cells where it has landed stay lit.
class VarodoriRadidivView : public FamilySlotsView {
public:
    VarodoriRadidivView(const SlotMachineSpec&, bool skipSplash);
    void playFreeSpinTransitionInAnimation() override;
    void playFreeSpinTransitionOutAnimation() override;
    void openCurtain(const Callback<>& complete = {}); // it closes at the end of free spins
    Ref<PayoutFrame> makePayoutFrame() override;
    void chooseWild(const std::string& pick); // name of the chosen figure's wild symbol, like "Major3Wild"
    const char* currentFreeSpinWildStyle() const { return _wildStyle; }
    // Adds a light over a figure. It stays until returnAllStyleInstances() is called for the style.
    Ref<display::DisplayObject> addOverlay(const char* style, display::Container& place, Point at);

private:
    void layoutComplete() override;
    Ref<WinDisplay> makeWinDisplay() override;
    Ref<SlotsControls> makeControls() override;
    Ref<ReelSparkles> makeSparkles() override;
    sounds::BaseSoundManager::Name startSpinSound() override;
    void playFreeSpinSounds() override { playTheme("FSMusic"); }
    void freeSpinTransitionInAnimationComplete() override;
    util::MatineeDrumReel* drums() const;
    void resetFreeSpinWilds();

    const char* _wildStyle = nullptr;
};

}

namespace mediator {

class VarodoriRadidivMediator : public FamilySlotsMediator {
public:
    view::VarodoriRadidivView& view() const { return static_cast<view::VarodoriRadidivView&>(FamilySlotsMediator::view()); }
    void spin() override;
    void onBetResponse(const Answer&) override;
    void onReelsStopped(Callback<> settled) override;
    void freeSpinTransitionInComplete() override;
    void onFreeSpinsButtonClicked() override { } // the player has to choose a figure
    void freeSpinTransitionOutComplete() override;
    void playCoinSpray(double amount, double totalBet) override { showWinCelebration(view(), amount, totalBet); }
    void displayBonusGame() override;
    void displayBonusGameEndTransition() override;

private:
    struct Landed {
        int reel;
        Point at;
    };
    void begin() override;
    bool flashesAllFirst() const override { return false; }
    bool totalHasScatterPayout() const override { return false; }
    void onSymbolStopped(util::BaseSymbol&);
    void onFreeSpinPlayButton();
    void onPickTouch(const display::TouchEvent&);
    void pick(const std::string& name);
    void startPicked();
    void rememberLight();
    void addFreeSpinWildSymbols();
    void addBonusSpinWilds(int reel);

    bool _isBonusSpin = false; // the projector makes the figures of this spin wild
    std::vector<Landed> _figures; // figures that have landed in such a spin
    std::vector<Point> _wilds, _lit; // in free spins: wild figures that have landed, and cells that are lit
    bool _hasPicked = false;
    bool _knowsPrize = false; // the archive has shown its prize

    Inject<service::IPlayerService> _playerService;
    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
