#pragma once
#include "twentyOne/BJSlotsMediator.h"

namespace view {

// Moonlight Twenty-One: moons are jokers, and each blackjack raises the tide gauge by one mark.
class PlunderView : public BJSlotsView {
public:
    PlunderView(const SlotMachineSpec&, bool skipSplash);
    void addSkullToHandValue(size_t line, const std::string& joker); // marks the value with a small moon
    void setNumBlackjacks(int);

private:
    void clearHandValues() override;
    void showPlayerBlackjack(util::BaseSymbol& card) override;
    Point dealerSpawnPoint() const override { return middleOf("background"); }
    void moveMeter(double y, double height, Callback<> reached);
    void moveSea(const std::string& animation);

    int _numBlackjacks = 0; // number shown in this spin
};

}

namespace mediator {

class PlunderMediator : public BJSlotsMediator {
public:
    static constexpr char JOKER = 'Z'; // first letter of the jokers' symbol names
    PlunderMediator() { paytableViewLayout = "21ZizididPaytableViewLayout.json"; }
    view::PlunderView& view() const { return static_cast<view::PlunderView&>(BJSlotsMediator::view()); }

private:
    void showHandValues(int reel) override;
};

}
