#pragma once
#include "machines/PickBonus.h"
#include "reels/ReelSignals.h"
#include "slots/classic/OwnMusicMediator.h"
#include "ui/ScreenShaker.h"

namespace ui::controls {
class ZAZFrameClip;
}

namespace view {

// A machine with falling symbols on carved steps. In free spins, lamps stay in their cells until the series ends.
class AztecsView : public SlotsWindow {
public:
    AztecsView(const SlotMachineSpec&, bool skipSplash);
    void playFreeSpinTransitionOutAnimation() override;
    void onSymbolStopped(const util::BaseSymbol&);

    void startScenery();
    void startHawkAnimations();

    // The prize wheel of the bonus game rises out of the water, and sinks afterwards.
    bool useSocialSpins = false; // the wheel hides the controls of social spins, not the main ones
    void showPrizeWheel();
    void lowerPrizeWheel();
    Signal<> wheelRaisedSignal, _lowerPrizeWheelComplete;
    void shake(double magnitude, double violence); // points, and seconds between two movements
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
    void startAll(const char* emitters, double stagger = 0); // seconds between two emitters
    void restWheel();

    util::ScreenShaker _shaker;
    double _wheelHeight = 0; // y of the wheel's container at rest
    Inject<bool> _isSoftware{"usingSoftwareRendering"};
};

}

namespace mediator {

// Assigns the prizes to the wedges of the wheel. The prize that leads to the tiles (GOTO) takes two neighbouring wedges.
struct WedgePlan {
    static constexpr int NUMBER_OF_WEDGES = 8, GOTO_WHEEL_POS = 4;
    explicit WedgePlan(const dataModel::bonus::Prizes& choices);
    int wedgeOf(int choice) const;

private:
    int _goto = -1, _start = 0; // index of the GOTO prize, and wedge of the first prize
};

class AztecsMediator : public OwnMusicMediator {
public:
    view::AztecsView& view() const { return static_cast<view::AztecsView&>(OwnMusicMediator::view()); }
    void stop(bool quickly) override;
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

    Ref<const dataModel::bonus::PickStageOutcome> _stage; // the stage that the wheel shows
    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
    Inject<sounds::SoundManager> _sounds; // sounds that all rooms share
};

}
