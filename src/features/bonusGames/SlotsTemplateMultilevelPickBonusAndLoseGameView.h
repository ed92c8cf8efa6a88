#pragma once
#include "bonusGames/SlotsTemplateMultilevelPickBonusGameView.h"
#include <functional>
#include <set>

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
    void putBack(int count);
    std::vector<Item*> shuffled(bool isOpen) const; // those that rest
    void animate(Item&, const char* animation, std::function<void()> over);
    void endStageWhenOver();

    std::map<int, std::string> _types; // of the prizes that are coming to light, by item
    int _picksGained = 0; // by the last prize that gave any
    std::set<const Item*> _moving; // that still open or go: another animation would end them without a word
    int _numReturning = 0; // rows of things that come back
};

}
