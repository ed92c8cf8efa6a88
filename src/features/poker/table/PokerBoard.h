#pragma once
#include "poker/table/PokerTableView.h"

namespace view {

// The five cards in the middle of the table.
class PokerBoard : public Scoped {
public:
    using Cards = PokerTableView::Cards;
    explicit PokerBoard(PokerTableView& table)
        : _table(table)
    {
    }

    const Cards& cards() const { return _cards; }
    void shuffle(Callback<> done);
    // "FLOP", "TURN" or "RIVER" with its new cards; at once: with all that lie there.
    void deal(const Cards&, const std::string& round, bool isImmediate, Callback<> done);
    void highlight(const Cards& winning); // the others turn grey
    void clear();

private:
    void play(const std::string& movement);
    void played();
    void hide(int from = 0);

    PokerTableView& _table;
    Cards _cards;
    std::string _round; // the last one
    Callback<> _done; // hears the end of what moves
    bool _isClearing = false;
};

}
