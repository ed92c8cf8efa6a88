#pragma once
#include "poker/table/PokerTableView.h"

namespace view {

// The five community cards in the middle of the table.
class PokerBoard : public Scoped {
public:
    using Cards = PokerTableView::Cards;
    explicit PokerBoard(PokerTableView& table)
        : _table(table)
    {
    }

    const Cards& cards() const { return _cards; }
    void shuffle(Callback<> done);
    // The round is "FLOP", "TURN" or "RIVER", the cards are its new ones. With isImmediate, pass all cards of the board.
    void deal(const Cards&, const std::string& round, bool isImmediate, Callback<> done);
    void highlight(const Cards& winning); // greys out the others
    void clear();

private:
    void play(const std::string& movement);
    void played();
    void hide(int from = 0);

    PokerTableView& _table;
    Cards _cards;
    std::string _round; // dealt last
    Callback<> _done; // called when the current animation ends
    bool _isClearing = false;
};

}
