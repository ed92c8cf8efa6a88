#include "poker/table/PokerBoard.h"
#include "animations/AnimationUtil.h"
#include "display/Image.h"
#include "poker/table/PocketCards.h"

namespace view {

namespace {

constexpr int boardPlaces = 5;

}

// All animations share one listener. _isClearing and _done tell it what to do.
void PokerBoard::play(const std::string& movement)
{
    animations::AnimationUtil::animate(_table.getControl("board", true), movement, bind(&PokerBoard::played));
}

void PokerBoard::played()
{
    if (std::exchange(_isClearing, false))
        hide();
    if (const Callback<> done = std::exchange(_done, {}))
        done();
}

void PokerBoard::hide(int from)
{
    for (int place = from; place < boardPlaces; ++place)
        setShown(_table.getControlFromGroup("animatedCards", place, true), false);
}

void PokerBoard::shuffle(Callback<> done)
{
    _done = std::move(done);
    play("SHUFFLE");
}

void PokerBoard::deal(const Cards& cards, const std::string& round, bool isImmediate, Callback<> done)
{
    const int first = isImmediate || round == "FLOP" ? 0 : round == "TURN" ? 3 : round == "RIVER" ? 4 : int(_cards.size());
    _round = round;
    _isClearing = false;
    if (first == 0) {
        _cards.clear();
        hide();
    }
    for (size_t i = 0; i < cards.size() && first + int(i) < boardPlaces; ++i) {
        const int place = first + int(i);
        _cards.push_back(cards[i]);
        setShown(_table.getControlFromGroup("animatedCards", place, true), true);
        auto* face = _table.getFromGroup<display::Image>("boardCards", place, true);
        _table.layout().skinDisplayObject(face, _table.cardTexture(cards[i]));
        _table.layout().skinDisplayObject(_table.getControlFromGroup("boardCardBacks", place, true), _table.cardTexture("xx"));
        if (face)
            face->setColor(cardAsItIs);
    }
    _table.setShownIfThere("board", true);
    _done = std::move(done);
    play(isImmediate ? round + "_INSTANT" : round);
}

void PokerBoard::highlight(const Cards& winning)
{
    for (size_t place = 0; place < _cards.size(); ++place) {
        if (auto* face = _table.getFromGroup<display::Image>("boardCards", int(place), true))
            face->setColor(std::ranges::find(winning, _cards[place]) == winning.end() ? cardThatLoses : cardAsItIs);
    }
}

void PokerBoard::clear()
{
    if (_round == "FLOP" || _round == "TURN" || _round == "RIVER") {
        _done = {};
        _isClearing = true;
        play("clearTheBoard_" + _round);
    }
    _round.clear();
    _cards.clear();
}

}
