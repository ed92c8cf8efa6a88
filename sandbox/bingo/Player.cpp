#include "Player.h"
#include "../Guest.h"
#include <algorithm>

namespace house::bingo {

namespace {

template <class T> const T& anyOf(const std::vector<T>& list, Random& dice)
{
    return list[size_t(dice.whole(0, int64_t(list.size()) - 1))];
}

// Called numbers count without a mark, and a mark would take the prize on its square: both would be wasted.
Squares takenOn(const Card& card, const std::vector<int>& balls)
{
    Squares taken = card.marks | card.called(balls);
    for (const auto& [square, prize] : card.specials)
        taken.set(square);
    return taken;
}

std::vector<size_t> without(const Squares& taken)
{
    std::vector<size_t> free;
    for (size_t square = 0; square < squares; ++square) {
        if (square != centre && !taken.test(square))
            free.push_back(square);
    }
    return free;
}

void give(Card& card, size_t square)
{
    card.marks.set(square);
    card.gifts.set(square);
    card.specials.erase(square);
}

void mark(Card& card, int count, const std::vector<int>& balls, Random& dice)
{
    for (; count > 0; --count) {
        const std::vector<size_t> free = without(takenOn(card, balls));
        if (!free.empty())
            give(card, anyOf(free, dice));
    }
}

// Marks a square and its neighbours, except those with a prize, at the place where most are still missing. Returns that place.
size_t explode(Card& card, const std::vector<int>& balls, Random& dice)
{
    constexpr int side = 5;
    const Squares taken = takenOn(card, balls);
    const auto around = [](size_t square) {
        const int column = int(square) / side, row = int(square) % side;
        std::vector<size_t> all{square};
        if (column > 0)
            all.push_back(square - side);
        if (column < side - 1)
            all.push_back(square + side);
        if (row > 0)
            all.push_back(square - 1);
        if (row < side - 1)
            all.push_back(square + 1);
        return all;
    };
    std::vector<size_t> best;
    long most = -1;
    for (size_t square = 0; square < squares; ++square) {
        const std::vector<size_t> hit = around(square);
        const long fresh = std::ranges::count_if(hit, [&](size_t each) { return each != centre && !taken.test(each); });
        if (fresh > most)
            best.clear();
        if (fresh >= most)
            best.push_back(square);
        most = std::max(most, fresh);
    }
    const size_t place = anyOf(best, dice);
    for (const size_t square : around(place)) {
        if (square != centre && !card.specials.contains(square))
            give(card, square);
    }
    return place;
}

void place(Card& card, const char* kind, const std::vector<int>& balls, Random& dice)
{
    if (const std::vector<size_t> free = without(takenOn(card, balls)); !free.empty())
        card.specials[anyOf(free, dice)] = kind;
}

}

Squares Card::called(const std::vector<int>& balls) const
{
    Squares found;
    for (size_t square = 0; square < squares; ++square)
        found[square] = square != centre && std::ranges::find(balls, numbers[square]) != balls.end();
    return found;
}

bool Player::isLive() const
{
    return std::ranges::any_of(cards, &Card::isLive);
}

int Player::numCards() const
{
    return int(std::ranges::count_if(cards, &Card::isBought));
}

void Player::earn(const char* kind, double amount)
{
    results[kind] += amount;
    const std::string_view what = kind;
    double* purse = guest->purse(what.starts_with("HONEYPOT_") ? what.substr(9) : what);
    if (!purse)
        return;
    *purse += amount;
    if (visit) // otherwise the guest has left these cards
        (purse == &guest->chips ? guest->bingo.wonChips : guest->bingo.wonBeans) += amount;
}

// In the order in which the client shows them; the most important first, because some players don't watch to the end.
Value Player::resultsInOrder() const
{
    Value all = Value::map();
    for (const char* kind :
        {"BINGO_BEANS", "CHIPS", "XP", "COLLECTION", "HONEYPOT_BINGO_BEANS", "HONEYPOT_CHIPS", "HONEYPOT_XP"}) {
        if (const auto found = results.find(kind); found != results.end())
            all.set(kind, found->second);
    }
    return all;
}

const char* kindOf(int powerup)
{
    const auto* found = std::ranges::find(powerups, powerup, &Powerup::id);
    return found == std::end(powerups) ? nullptr : found->kind;
}

void chooseNext(Player& player, Random& dice)
{
    std::vector<int> stock, free;
    for (const Powerup& each : powerups) {
        if (player.guest->count(each.kind, each.id) > 0)
            stock.push_back(each.id);
        if (each.isFree)
            free.push_back(each.id);
    }
    player.isFromStock = !stock.empty();
    player.powerup = anyOf(player.isFromStock ? stock : free, dice);
}

std::optional<Explosion> usePowerup(Player& player, const std::vector<int>& balls, bool hasMissingPiece, Random& dice)
{
    std::vector<Card*> live;
    for (Card& card : player.cards) {
        if (card.isLive())
            live.push_back(&card);
    }
    if (live.empty())
        return {};
    Card& any = *anyOf(live, dice);
    Card& fullest
        = **std::ranges::max_element(live, {}, [&](const Card* card) { return share(card->called(balls) | card->gifts); });
    switch (player.powerup) {
    case 9001:
        mark(any, 1, balls, dice);
        break;
    case 9002:
        mark(any, 2, balls, dice);
        break;
    case 9003: {
        const size_t centreOfIt = explode(fullest, balls, dice);
        return Explosion{size_t(&fullest - player.cards.data()), centreOfIt};
    }
    case 9004:
    case 9005:
        for (Card* card : live)
            place(*card, player.powerup == 9004 ? "CHIPS" : "XP", balls, dice);
        break;
    case 9006:
        place(fullest, "INSTANTBINGO", balls, dice);
        break;
    case 9008:
        place(any, hasMissingPiece ? "COLLECTION" : "HONEYPOT", balls, dice);
        break;
    default:
        place(any, "HONEYPOT", balls, dice);
    }
    return {};
}

}
