#pragma once
#include "machines/PickBonus.h"
#include "slots/classic/BonusScreen.h"
#include "ui/ScreenShaker.h"
#include "view/BaseViewMediator.h"
#include <map>

namespace view {

// Behind the wheel lies a board of stone tiles, each with an animal. All the tiles of one animal win its prize: the one that the
// server has picked comes first, whichever tiles the player turns.
class AztecsBonusFlipGameView : public BonusScreen {
public:
    using SlotsOutcome = data::betable::SlotsOutcome;
    explicit AztecsBonusFlipGameView(const SlotsOutcome&);
    const Ref<const SlotsOutcome> outcome;

    void playOutro();
    void sparkleTile(const display::DisplayObject&); // or a marker
    Signal<> _introCompleteSignal, _outroCompleteSignal;

private:
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
    void introComplete();
    void flyInTiles();

    util::ScreenShaker _leftPanel, _rightPanel;
};

}

namespace mediator {

// Which animals the tiles show, one after the other.
struct TileDeal {
    struct Match {
        const char* animal;
        int tiles; // that win its prize
    };
    static constexpr Match validMatches[]{// the highest prize first
        {"Quetzlcoatl", 5}, {"Jaguar", 3}, {"Eagle", 2}, {"Monkey", 2}, {"Warrior", 2}, {"Dragon", 2}};
    TileDeal(int winner, Random&); // its place in that list

    std::vector<const Match*> tiles;
    size_t last = 0; // the tile that completes the prize
};

class AztecsBonusFlipGameMediator : public ViewMediatorOf<view::AztecsBonusFlipGameView> {
private:
    void onAddedToStage() override;
    void registerListeners() override;
    void layoutComplete() override;

    void onTouch(const display::TouchEvent&);
    void flip(display::DisplayObject& tile);
    void show(display::DisplayObject& tile, double width);
    void flipped(const display::DisplayObject& tile);
    void end();

    double _bet = 0;
    dataModel::bonus::Prizes _prizes; // the highest first
    size_t _winningMatchIndex = 0;
    std::optional<TileDeal> _deal; // none when there is nothing to play for
    size_t _currentPick = 0; // tiles that lie open
    bool _allowPicks = false;
    std::map<const display::DisplayObject*, const TileDeal::Match*> _turned; // and what they show
    std::map<std::string, int> _pickCounts; // markers that are lit

    Inject<BaseSignal> _endTransition{"DisplayBonusGameEndTransitionSignal"};
    Inject<bool> _isSoftware{"usingSoftwareRendering"};
};

}
