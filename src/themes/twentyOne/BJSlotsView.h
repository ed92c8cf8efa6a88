#pragma once
#include "machines/BlackjackSlots.h"
#include "reels/ReelSignals.h"
#include "slots/classic/SlotsWindow.h"
#include "twentyOne/DealersHand.h"

namespace view {

// Reels that deal cards: each line is a hand of the player, against one dealer beside the reels. Each theme derives from it.
class BJSlotsView : public SlotsWindow {
public:
    using Rules = dataModel::spec::BJSlotMachineSpec;
    using Hand = dataModel::slots::BJSlotsOutcome;

    const Rules& rules() const { return *_rules; }
    DealersHand& dealer() const { return *_dealer; }
    static const Hand* handOn(size_t line, const Answer&); // none: the answer has no hand there

    void spin() override;
    void stopWindow(const Answer&, bool quickStop) override;

    // What a hand is worth stands beside the row on which it begins.
    void setHandValue(size_t line, int value);
    display::DisplayObject* besideHand(const char* group, size_t line) const;
    virtual void clearHandValues();

    virtual void showPlayerBlackjack(util::BaseSymbol& card);
    void showHeldBlackjacks(); // that waited until it was sure that the dealer has none

    void setShoeCardsRemaining(int count); // a larger one than before: it has been filled anew
    void takeFromShoe(int cards);

    // For the dealer's cards.
    ui::controls::LayoutGroup& dealerArea() const { return *_dealerArea; }
    virtual Point dealerSpawnPoint() const; // in that area
    void setDealerHandValue(int);
    using SlotsWindow::spinClock;

protected:
    BJSlotsView(const SlotMachineSpec&, std::string layout, bool skipSplash);
    void registerResources(resources::ResourceBundle&) override;
    std::string soundBundle() const override { return "21Rirada"; } // of all themes
    void layoutComplete() override;
    void removeFromStage() override;
    Ref<WinDisplay> makeWinDisplay() override;
    Ref<SlotsControls> makeControls() override;
    Point middleOf(const char* group) const; // in the dealer's area

private:
    void initializePaylineIndexes();
    void onReelStopped(int reel);
    void onSymbolStopped(util::BaseSymbol&);
    void celebrate(Ref<util::BaseSymbol> card);
    bool isMixedAlways() const { return _rules->reshufflePercent == 0 || _rules->reshufflePercent == 100; }
    void showShoe();

    const Ref<const Rules> _rules;
    Ref<DealersHand> _dealer;
    ui::controls::LayoutGroup* _dealerArea = nullptr;
    std::vector<int> _paylineIndex; // the display of each line's hand; -1: none is left for it
    int _shoeCards = 0;
    Ref<const Answer> _spin; // on which the reels stop
    std::vector<Ref<util::BaseSymbol>> _heldBlackjacks; // the second card of each
    std::vector<Call> _suspense; // before those that an ace makes
    int _blackjacks = 0; // celebrated in this spin

    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"};
    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
