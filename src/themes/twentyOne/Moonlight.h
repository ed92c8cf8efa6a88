#pragma once
#include "twentyOne/BJSlotsMediator.h"

namespace view {

// Moonlight Twenty-One: moons stand for any card, and each blackjack lets the tide rise by a mark.
class PlunderView : public BJSlotsView {
public:
    PlunderView(const SlotMachineSpec&, bool skipSplash);
    void addSkullToHandValue(size_t line, const std::string& joker); // a small moon
    void setNumBlackjacks(int);

private:
    void clearHandValues() override;
    void showPlayerBlackjack(util::BaseSymbol& card) override;
    Point dealerSpawnPoint() const override { return middleOf("background"); }
    void moveMeter(double y, double height, Callback<> reached);

    int _numBlackjacks = 0; // of this spin, as far as they are shown
};

}

namespace mediator {

class PlunderMediator : public BJSlotsMediator {
public:
    static constexpr char JOKER = 'Z'; // begins the names of moons
    PlunderMediator() { paytableViewLayout = "21ZizididPaytableViewLayout.json"; }
    view::PlunderView& view() const { return static_cast<view::PlunderView&>(BJSlotsMediator::view()); }

private:
    void showHandValues(int reel) override;
};

}
