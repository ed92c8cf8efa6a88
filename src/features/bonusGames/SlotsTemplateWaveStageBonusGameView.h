#pragma once
#include "bonusGames/SlotsTemplateBonusGameView.h"
#include "bonusGames/WaveStageOutcome.h"

namespace view {

// Rows of enemies walk towards the player, who opens a crate in each round and finds a weapon in it.
class SlotsTemplateWaveStageBonusGameView : public SlotsTemplateBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateWaveStageBonusGameView"; // the class name in machine specs
    using Outcome = dataModel::bonus::WaveStageOutcome;
    using SlotsTemplateBonusGameView::SlotsTemplateBonusGameView;
};

}

namespace mediator {

// A crate that is tapped during a round opens when the round is over.
class SlotsTemplateWaveStageBonusGameMediator : public SlotsTemplateBonusGameMediator {
private:
    using Figure = Ref<display::DisplayObject>;
    struct Weapon;
    struct Depth {
        double y, scale;
    };

    void layoutComplete() override;
    void onIntroEnd() override;
    void onStartGame() override;

    const dataModel::bonus::WaveStageOutcome& outcome() const;
    bool hasRoundsLeft() const { return _pickIndex < outcome().rounds.size(); }
    void tap(int item);
    void pick(int item);
    void fire(size_t round);
    void kill(const Figure&, double worth);
    void advance();
    void roundOver();
    void awaitPick();
    void stopAttack(); // stops the sounds of the attack
    void revealed();
    void endGame();
    void setTotal(double);

    Depth depthOf(size_t row) const;
    void addEnemyRow(int count);
    std::vector<double> spaceOut(size_t count, double scale, bool isEntering) const;
    void animateLater(const Figure&, double seconds, const char* animation, bool loops);

    std::vector<std::vector<Figure>> _rows; // the last row is the nearest to the player
    display::Container* _field = nullptr;
    size_t _pickIndex = 0; // number of picked rounds
    int _waitingItem = -1; // the crate that was tapped during a round; -1: none
    bool _isRoundPlaying = false;
    double _total = 0;
};

}
