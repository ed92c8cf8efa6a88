#pragma once
#include "bonusGames/SlotsTemplateMultilevelPickBonusGameView.h"
#include <functional>
#include <set>

namespace view {

// A pick game in which a pick also removes another item from the board, unopened, unless it brings further picks. A stage ends
// when no item or no prize is left.
class SlotsTemplateMultilevelPickBonusAndLoseGameView : public SlotsTemplateMultilevelPickBonusGameView {
public:
    // The class name in machine specs.
    static constexpr const char* NAME = "view.slots.SlotsTemplateMultilevelPickBonusAndLoseGameView";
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
    std::vector<Item*> shuffled(bool isOpen) const; // items that can be picked (isOpen) or not, and aren't animated
    void animate(Item&, const char* animation, std::function<void()> over);
    void endStageWhenOver();

    std::map<int, std::string> _types; // by item: the types of the prizes that are being revealed
    int _picksGained = 0; // by the last prize that brought further picks
    // Items whose reveal or removal still plays. Another animation would end it without calling its callback.
    std::set<const Item*> _moving;
    int _numReturning = 0; // running series of putBack()
};

}
