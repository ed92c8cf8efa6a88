#pragma once
#include "machines/PickBonus.h"
#include "slots/classic/BonusScreen.h"
#include "view/BaseViewMediator.h"

namespace display {
class ColorMatrixFilter;
}
namespace ui::controls {
class ZAZParticleSystem;
}

namespace view {

// A bonus game: the player opens some of the crates on a quay. The server has decided the prizes, whichever crates are opened.
class ZazorevoViZevUdedoBonusGameView : public BonusScreen {
public:
    using SlotsOutcome = data::betable::SlotsOutcome;
    explicit ZazorevoViZevUdedoBonusGameView(const SlotsOutcome&);
    const SlotsOutcome& outcome() const { return *_outcome; }

    ui::controls::ZAZParticleSystem* psHover() const { return _hover.get(); } // around the crate under the pointer
    ui::controls::ZAZParticleSystem* psClick() const { return _click.get(); } // where a crate was opened

private:
    void registerResources(resources::ResourceBundle&) override;
    void viewLoaded(resources::ResourceBundle&) override;
    void layoutComplete() override;

    const Ref<const SlotsOutcome> _outcome;
    Ref<ui::controls::ZAZParticleSystem> _hover, _click, _drops;
};

}

namespace mediator {

class ZazorevoViZevUdedoBonusGameMediator : public ViewMediatorOf<view::ZazorevoViZevUdedoBonusGameView> {
private:
    struct Crate {
        display::DisplayObject* item;
        int place;
        Ref<display::ColorMatrixFilter> glow;
        bool isOpen = false;
    };
    void onAddedToStage() override;
    void registerListeners() override;
    void layoutComplete() override;

    void placeCrates();
    void onTouchHover(const display::TouchEvent&, const Crate&);
    void onTouch(Crate&);
    void showProgress();
    void showOpen(const Crate&);
    void showPrize(const display::DisplayObject& where, double amount);
    void showOthers();
    void showEndTransition();

    void waterWaves();
    void sparkles();
    void flashBonusItems();
    std::string text(const dataModel::bonus::PickGamePrize&) const;

    double _bet = 0, _won = 0;
    dataModel::bonus::Prizes _picks, _otherChoices;
    size_t _pickCount = 0;
    std::vector<Crate> _crates; // in the order in which they were placed
    int _sparkles = 0; // number of running sparkles

    Inject<BaseSignal> _hideTransition{"HideBonusGameTransitionSignal"}, _hide{"HideBonusGameSignal"},
        _endTransition{"DisplayBonusGameEndTransitionSignal"};
};

}
