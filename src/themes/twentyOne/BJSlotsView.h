#pragma once
#include "machines/BlackjackSlots.h"
#include "reels/ReelSignals.h"
#include "slots/classic/SlotsWindow.h"
#include "twentyOne/DealersHand.h"

namespace view {

// The reels show cards: each payline is a hand of the player, against one dealer beside the reels. Base class of all themes.
class BJSlotsView : public SlotsWindow {
public:
    using Rules = dataModel::spec::BJSlotMachineSpec;
    using Hand = dataModel::slots::BJSlotsOutcome;

    const Rules& rules() const { return *_rules; }
    DealersHand& dealer() const { return *_dealer; }
    static const Hand* handOn(size_t line, const Answer&); // null: the answer has no hand for this line

    void spin() override;
    void stopWindow(const Answer&, bool quickStop) override;

    // The value of a hand is shown beside the row in which its line begins.
    void setHandValue(size_t line, int value);
    display::DisplayObject* besideHand(const char* group, size_t line) const;
    virtual void clearHandValues();

    virtual void showPlayerBlackjack(util::BaseSymbol& card);
    void showHeldBlackjacks(); // those held back until the dealer's second card was revealed

    void setShoeCardsRemaining(int count); // plays the shuffling animation if there are more cards than before
    void takeFromShoe(int cards);

    // For the dealer's cards.
    ui::controls::LayoutGroup& dealerArea() const { return *_dealerArea; }
    virtual Point dealerSpawnPoint() const; // in the coordinates of dealerArea()
    void setDealerHandValue(int);
    using SlotsWindow::spinClock;

protected:
    BJSlotsView(const SlotMachineSpec&, std::string layout, bool skipSplash);
    void registerResources(resources::ResourceBundle&) override;
    std::string soundBundle() const override { return "21Rirada"; } // shared by all themes
    void layoutComplete() override;
    void removeFromStage() override;
    Ref<WinDisplay> makeWinDisplay() override;
    Ref<SlotsControls> makeControls() override;
    Point middleOf(const char* group) const; // in the coordinates of dealerArea()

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
    std::vector<int> _paylineIndex; // by line: index of the display for the hand's value; -1: the layout has too few
    int _shoeCards = 0;
    Ref<const Answer> _spin; // the answer on which the reels stop
    std::vector<Ref<util::BaseSymbol>> _heldBlackjacks; // the second cards of blackjacks, see showHeldBlackjacks()
    std::vector<Call> _suspense; // delays before blackjacks whose second card is an ace
    int _blackjacks = 0; // number celebrated in this spin

    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"};
    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
