#pragma once
#include "machines/PickBonus.h"
#include "reels/ReelSignals.h"
#include "slots/classic/SlotsWindowMediator.h"
#include "ui/ScreenShaker.h"

namespace ui::controls {
class ZAZFrameClip;
}

namespace view {

// Carved steps that the tide uncovers: stones fall on them, and lamps stay where they are for as long as the free spins last.
class AztecsView : public SlotsWindow {
public:
    AztecsView(const SlotMachineSpec&, bool skipSplash);
    void playFreeSpinTransitionOutAnimation() override;
    void onSymbolStopped(const util::BaseSymbol&);

    void startScenery();
    void startHawkAnimations();

    // The wheel comes out of the water, and sinks again.
    bool useSocialSpins = false; // whose controls make way for it
    void showPrizeWheel();
    void lowerPrizeWheel();
    Signal<> wheelRaisedSignal, _lowerPrizeWheelComplete;
    void shake(double magnitude, double violence); // points across, and seconds from one place to the next
    void stopShaking();
    ui::controls::ZAZFrameClip* getWedgeAnim(int wedge) const;

private:
    static constexpr double HAWK_DURATION = 18; // seconds
    void layoutComplete() override;
    void registerResources(resources::ResourceBundle&) override;
    void awaitHawk(display::DisplayObject&);
    void fly(display::DisplayObject& hawk);
    void raisePrizeWheel();
    void wheelIsDown();
    void startAll(const char* emitters, double stagger = 0); // seconds between two
    void restWheel();

    util::ScreenShaker _shaker;
    double _wheelHeight = 0; // where it rests
    Inject<bool> _isSoftware{"usingSoftwareRendering"};
};

}

namespace mediator {

// Which prize lies on which wedge of the wheel. The way on to the tiles has two of them, side by side.
struct WedgePlan {
    static constexpr int NUMBER_OF_WEDGES = 8, GOTO_WHEEL_POS = 4;
    explicit WedgePlan(const dataModel::bonus::Prizes& choices);
    int wedgeOf(int choice) const;

private:
    int _goto = -1, _start = 0; // the choice that leads on, and the wedge of the first one
};

class AztecsMediator : public SlotsWindowMediator {
public:
    view::AztecsView& view() const { return static_cast<view::AztecsView&>(SlotsWindowMediator::view()); }
    void spin() override;
    bool canPlaySpinSound() const override;
    void stop(bool quickly) override;
    void freeSpinTransitionOutComplete() override;
    void displayBonusGameStartTransition() override;
    void displayBonusGame() override;
    void displayBonusGameEndTransition() override;
    void onBonusGameBroken() override;

private:
    void begin() override;
    void onRemoveFromStage() override;
    void label(const dataModel::bonus::PickGamePrize&, int wedge, double bet) const;
    void spinWheel();
    void wheelStops(int wedge);
    void showWedge(int wedge);
    void wedgeShown();
    void payOut();
    void playUsualMusic();

    Ref<const dataModel::bonus::PickStageOutcome> _stage; // what the wheel shows
    bool _isMusicOff = true; // the machine's own, which comes with the next spin
    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
    Inject<sounds::SoundManager> _sounds; // of all rooms
};

}
