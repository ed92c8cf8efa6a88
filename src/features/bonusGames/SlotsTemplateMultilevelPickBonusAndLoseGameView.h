#pragma once
#include "bonusGames/SlotsTemplateMultilevelPickBonusGameView.h"

namespace view {

// Each pick costs a second thing on the board, which goes unseen. A stage lasts as long as the board does.
class SlotsTemplateMultilevelPickBonusAndLoseGameView : public SlotsTemplateMultilevelPickBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateMultilevelPickBonusAndLoseGameView"; // in specs
    using SlotsTemplateMultilevelPickBonusGameView::SlotsTemplateMultilevelPickBonusGameView;
};

}

namespace mediator {

class SlotsTemplateMultilevelPickBonusAndLoseGameMediator : public SlotsTemplateMultilevelPickBonusGameMediator {
private:
    void onPickItemClick(Item&, int index) override;
    void openBoard() override;
    bool hasBoards() const override { return false; }
    bool tellsNumbers() const override { return false; }

    const char* applyHere(const Prize&, int index);
    void revealed(int index);
    void removePick();
    void addPicks();
    void playResetAnimations(std::vector<Item*> closed, int count);
    std::vector<Item*> shuffled(bool isOpen) const;
    void endStageWhenOver();

    std::map<int, std::string> _types; // of the prizes that are coming to light, by item
    int _picksGained = 0; // by the last prize that gave any
    int _numRemoving = 0;
    bool _isPuttingBack = false;
};

}
