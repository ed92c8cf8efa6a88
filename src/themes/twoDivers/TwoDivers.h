#pragma once
#include "reels/ReelSignals.h"
#include "slots/classic/OwnMusicMediator.h"
#include <map>

namespace ui::controls {
class ZAZParticleSystem;
}

namespace view {

// The player chooses one of two divers. Gems that land fly to the diver's pendant, and pearls to a string that is kept until the
// free spins end. All of this is only shown: the server decides what is won.
class DazeveriView : public SlotsWindow {
public:
    DazeveriView(const SlotMachineSpec&, bool skipSplash);

    enum Hero { NO_HERO, HERO_PRINCESS, HERO_MERMAN };
    static constexpr int PEARL_TIER_1 = 3, PEARL_TIER_2 = 7, PEARL_TIER_3 = 11, MAX_PEARL_COUNT = 11;
    Hero selectedHero() const { return _selectedHero; } // chosen once per visit
    void choose(Hero); // also starts the intro, which waits for the choice
    void doIntro(Callback<> complete);

    void spin() override;
    void playFreeSpinTransitionInAnimation() override;
    void playFreeSpinTransitionOutAnimation() override;
    void onSymbolStopped(util::BaseSymbol&);
    static constexpr double PEARL_DELAY = 1; // seconds for which a pearl stays in its shell
    bool awaitsPearls() const { return _pearlCount < _pearlStartCount; }

    int storedPearls() const; // pearls in the state that the server has saved
    void forgetStoredPearls();

private:
    using ParticleSystem = ui::controls::ZAZParticleSystem;
    struct Place {
        double x, y, scaleX, scaleY;
    };
    struct Flight {
        const char *part, *trail; // the treasure's part of the symbol, and the style of its trail
        double seconds, secondsPerPoint;
    };

    void registerResources(resources::ResourceBundle&) override;
    Ref<SlotsControls> makeControls() override;
    void removeFromStage() override;

    // Choice of the diver
    void showChoice();
    void flashPortraits();
    void flash(const char* portrait, double delay);
    void endChoice();
    void dress();
    void startBubbles();
    void blowBubble(int index);

    // Treasures
    std::string own(const char* group) const; // name of the chosen diver's control group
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
    Callback<> _afterIntro; // called after the intro
    int _pearlCount = 0, _pearlStartCount = 0; // pearls on the string or flying there; the same and those still in their shells
    int _multiplierCount = 0; // gems of this spin
    std::map<display::DisplayObject*, Ref<ParticleSystem>> _trailParticles; // by treasure, reused
    std::map<display::DisplayObject*, Place> _originalPositions;
    std::vector<Ref<util::BaseSymbol>> _symbolsToRestore; // their gem or pearl is hidden, since it has flown away

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _slotsService;
};

}

namespace mediator {

class DazeveriMediator : public OwnMusicMediator {
public:
    view::DazeveriView& view() const { return static_cast<view::DazeveriView&>(OwnMusicMediator::view()); }
    void onReelsStopped(Callback<> settled) override;
    bool hasPayout() const override;
    double winCelebrationDelay() const override;
    void onFreeSpinsButtonClicked() override;

private:
    void begin() override;
    void prepareChoice(int& locator);
    void onKeyUp(const display::KeyEvent&) override;
    void onTouchPortrait(const display::TouchEvent&);
    void choose(view::DazeveriView::Hero);

    SpinGate::Hold _choice; // no spins until the player has chosen a diver
    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
