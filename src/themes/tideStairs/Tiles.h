#pragma once
#include "machines/PickBonus.h"
#include "slots/classic/BonusScreen.h"
#include "ui/ScreenShaker.h"
#include "view/BaseViewMediator.h"
#include <map>

namespace view {

// The second stage of the bonus game: a board of stone tiles with animals. All tiles of one animal win its prize. Whichever tiles
// the player turns, the animal of the server's prize is the first to be complete.
class AztecsBonusFlipGameView : public BonusScreen {
public:
    using SlotsOutcome = data::betable::SlotsOutcome;
    explicit AztecsBonusFlipGameView(const SlotsOutcome&);
    const Ref<const SlotsOutcome> outcome;

    void playOutro();
    void sparkleTile(const display::DisplayObject&); // also used for markers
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

// The animals of the tiles, in the order in which they are turned.
struct TileDeal {
    struct Match {
        const char* animal;
        int tiles; // number of tiles that win its prize
    };
    static constexpr Match validMatches[]{// the highest prize first
        {"Quetzlcoatl", 5}, {"Jaguar", 3}, {"Eagle", 2}, {"Monkey", 2}, {"Warrior", 2}, {"Dragon", 2}};
    TileDeal(int winner, Random&); // winner: the index in validMatches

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
    dataModel::bonus::Prizes _prizes; // highest prize first
    size_t _winningMatchIndex = 0;
    std::optional<TileDeal> _deal; // empty: there is no prize to play for
    size_t _currentPick = 0; // number of open tiles
    bool _allowPicks = false;
    std::map<const display::DisplayObject*, const TileDeal::Match*> _turned; // open tiles and their animals
    std::map<std::string, int> _pickCounts; // by animal: number of lit markers

    Inject<BaseSignal> _endTransition{"DisplayBonusGameEndTransitionSignal"};
    Inject<bool> _isSoftware{"usingSoftwareRendering"};
};

}
