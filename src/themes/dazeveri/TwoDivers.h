#pragma once
#include "reels/ReelSignals.h"
#include "slots/classic/SlotsWindowMediator.h"
#include <map>

namespace ui::controls {
class ZAZParticleSystem;
}

namespace view {

// The player dives as Mira or as Tom. Gems that land fly to the diver's pendant, and pearls to a string that lasts as long as the
// free spins. What they are worth the server has decided.
class DazeveriView : public SlotsWindow {
public:
    DazeveriView(const SlotMachineSpec&, bool skipSplash);

    enum Hero { NO_HERO, HERO_PRINCESS, HERO_MERMAN };
    static constexpr int PEARL_TIER_1 = 3, PEARL_TIER_2 = 7, PEARL_TIER_3 = 11, MAX_PEARL_COUNT = 11;
    Hero selectedHero() const { return _selectedHero; } // once for each visit
    void choose(Hero); // and the machine's intro begins, if it has waited for this
    void doIntro(Callback<> complete);

    void spin() override;
    void playFreeSpinTransitionInAnimation() override;
    void playFreeSpinTransitionOutAnimation() override;
    void onSymbolStopped(util::BaseSymbol&);
    static constexpr double PEARL_DELAY = 1; // seconds in which one sees it in its shell
    bool awaitsPearls() const { return _pearlCount < _pearlStartCount; }

    int storedPearls() const; // that the server remembers
    void forgetStoredPearls();

private:
    using ParticleSystem = ui::controls::ZAZParticleSystem;
    struct Place {
        double x, y, scaleX, scaleY;
    };
    struct Flight {
        const char *part, *trail; // the symbol's part, and the style of what it leaves behind
        double seconds, secondsPerPoint;
    };

    void registerResources(resources::ResourceBundle&) override;
    Ref<SlotsControls> makeControls() override;
    void removeFromStage() override;

    // The choice
    void showChoice();
    void flashPortraits();
    void flash(const char* portrait, double delay);
    void endChoice();
    void dress();
    void startBubbles();
    void blowBubble(int index);

    // Treasures
    std::string own(const char* group) const; // the chosen diver's group of that name
    display::DisplayObject* getMultiplierText(int index) const;
    display::DisplayObject* getGem(int index) const;
    display::DisplayObject* getGemHighlight(int index) const;
    display::DisplayObject* getPearl(int index) const;
    void restoreMultipliers();
    void restoreText(int index) const;
    void restoreSymbols();
    void showPearls() const;
    void flyGem(util::BaseSymbol&);
    void gemArrives(int index);
    void flyPearl(util::BaseSymbol&);
    void fly(util::BaseSymbol&, display::DisplayObject& treasure, const Flight&, Callback<> arrived);
    ParticleSystem* trailOf(display::DisplayObject& treasure, const char* style);

    Hero _selectedHero = NO_HERO;
    bool _isChoiceShown = false;
    Callback<> _afterIntro; // who waits for it
    int _pearlCount = 0, _pearlStartCount = 0; // that fly or have flown; with those that are about to
    int _multiplierCount = 0; // gems of this spin
    std::map<display::DisplayObject*, Ref<ParticleSystem>> _trailParticles; // one for each treasure, used again
    std::map<display::DisplayObject*, Place> _originalPositions;
    std::vector<Ref<util::BaseSymbol>> _symbolsToRestore; // whose gem or pearl has left them

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _slotsService;
};

}

namespace mediator {

class DazeveriMediator : public SlotsWindowMediator {
public:
    view::DazeveriView& view() const { return static_cast<view::DazeveriView&>(SlotsWindowMediator::view()); }
    void spin() override;
    bool canPlaySpinSound() const override;
    void onReelsStopped(Callback<> settled) override;
    bool hasPayout() const override;
    double winCelebrationDelay() const override;
    void onFreeSpinsButtonClicked() override;
    void freeSpinTransitionOutComplete() override;

private:
    void begin() override;
    void prepareChoice(int& locator);
    void onKeyUp(const display::KeyEvent&) override;
    void onTouchPortrait(const display::TouchEvent&);
    void choose(view::DazeveriView::Hero);

    SpinGate::Hold _choice; // who dives
    bool _isMusicOff = true; // the machine's own, which comes with the next spin
    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
