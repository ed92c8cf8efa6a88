#include "DealersHand.h"

namespace house::blackjack {

namespace {

// How long the client shows each action, in seconds.
constexpr double dealtToDealer = 0.42, revealed = 0.92, checked = 1.02;

Value about(size_t card, std::string_view id, const Value& totals)
{
    return Value::map({{"seat", 0}, {"hand", 0}, {"cardNumber", card}, {"card", id}, {"handValues", totals}});
}

}

void DealersHand::clear(bool hidesFirst)
{
    _cards.clear();
    _hand = {};
    _isFirstHidden = hidesFirst;
}

void DealersHand::take(Card card)
{
    _cards.push_back(card);
    _hand.take(card);
    const bool isHidden = _isFirstHidden && _cards.size() == 1;
    _journal.tell("DealAction", about(_cards.size() - 1, isHidden ? "Xx" : card.id(), totals()), dealtToDealer);
}

void DealersHand::check()
{
    _journal.tell("DealerCheckCardAction", Value::map(), checked);
}

void DealersHand::reveal()
{
    _isFirstHidden = false;
    _journal.tell("RevealCardAction", about(0, _cards[0].id(), _hand.totals()), revealed);
}

void DealersHand::tellBlackjack()
{
    _journal.tell("DealerBlackjackAction");
    _journal.tell("BlackjackAction", Value::map({{"seat", 0}, {"hand", 0}, {"chips", 0}, {"winAmount", 0}}));
}

Value DealersHand::totals() const
{
    Hand open;
    for (size_t at = _isFirstHidden; at < _cards.size(); ++at)
        open.take(_cards[at]);
    return open.cards ? open.totals() : Value::list();
}

Value DealersHand::shown() const
{
    Value cards = Value::list();
    for (size_t at = 0; at < _cards.size(); ++at)
        cards.add(at || !_isFirstHidden ? _cards[at].id() : "Xx");
    return cards;
}

}
