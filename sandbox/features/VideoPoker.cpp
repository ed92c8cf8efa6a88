#include "VideoPoker.h"
#include "Bar.h"
#include "Casino.h"
#include "Gifts.h"
#include "Limits.h"
#include <cmath>

namespace house {

namespace {

using videopoker::Cards;

constexpr double cheapestHand = 5; // chips

// The guest's hand at a machine: {"hand", "deck", "bet", "lines"} until the draw, then {"discard", "answer"}. It is stored,
// so a repeated request or a restart finds the same cards, and nothing is paid twice.
Value& openHand(Turn& turn, const Value& spec)
{
    return turn.guest.pokerHands[spec["id"].toInt32()];
}

Value listOf(const Cards& cards)
{
    Value list = Value::list();
    for (const std::string& card : cards)
        list.add(card);
    return list;
}

Cards cardsOf(const Value& list)
{
    Cards cards;
    for (const Value& card : list.items())
        cards.push_back(card.toText());
    return cards;
}

const Value& pokerOf(const Turn& turn)
{
    return turn.casino.shelf().spec("VideoPokerSpec", turn.request.form.number("specId"));
}

void addPot(const Turn& turn, const Value& spec, Value& answer)
{
    if (const Jackpot* pot = turn.casino.jackpot(spec["id"].toInt32()))
        answer.set("themeState", pot->state());
}

// The wished cards, or the planned ones of a new guest.
Value wishedCards(Turn& turn, const Value& spec)
{
    if (Value cards = turn.casino.plan().next("cards"); !cards.isNone() || !turn.casino.rules.hasTour)
        return cards;
    const int machine = spec["id"].toInt32();
    const Value tour = turn.casino.shelf().json("tour.json");
    const Value& stops = tour[std::to_string(machine)];
    size_t& done = turn.guest.slots.toured[machine];
    return done < stops.size() ? stops[done++]["cards"] : Value();
}

Value settle(Turn& turn, const Value& spec, const std::vector<int>& replaced)
{
    Guest& guest = turn.guest;
    Value& open = openHand(turn, spec);
    Cards hand = cardsOf(open["hand"]);
    const Cards dealt = hand, deck = cardsOf(open["deck"]);
    for (size_t i = 0; i < replaced.size(); ++i)
        hand[size_t(replaced[i])] = deck[i];

    const double bet = open["bet"].toNumber(), lines = open["lines"].toNumber(), wager = bet * lines;
    const int row = videopoker::judge(spec, hand);
    const double prize = row ? spec["paytable"][size_t(row - 1)]["pay"][size_t(lines - 1)].toNumber() * bet : 0;
    double jackpot = 0;
    if (Jackpot* pot = turn.casino.jackpot(spec["id"].toInt32())) {
        if (turn.casino.plan().next("pot").truth() || pot->isHitBy(wager, guest.luck)) {
            jackpot = pot->amount();
            pot->pay(jackpot, guest.identity());
        }
    }
    const double experience = std::ceil(wager / 10);
    guest.chips += prize + jackpot;
    guest.counters.countRound(prize + jackpot > 0);
    bar::clear(turn);
    const Value drinks = bar::sip(turn); // the new balance includes what the drinks have won
    guest.learn(experience, turn.casino.now());
    guest.nextRound = cheapestHand;
    Value answer = Value::map({{"hand", listOf(hand)}, {"winningPayline", row}, {"prizeAmount", prize},
        {"newBalance", guest.chips}, {"progressiveJackpotAmount", jackpot}, {"xp", experience}, {"endingXp", guest.xp},
        {"wager", wager}, {"specId", spec["id"]}, {"dealtHand", listOf(dealt)}, {"drinkData", drinks},
        {"bigWin", prize > 0 && prize >= spec["bigWinThreshold"].toNumber() * wager}});
    if (answer["bigWin"].truth() && guest.luck.uniform() < 0.5)
        answer.set("giftOpportunity", gifts::offerAfterWin(turn));
    if (turn.request.form.text("anticipation") == "true")
        answer.set("anticipateAt", videopoker::anticipateAt(spec, hand, replaced));
    addPot(turn, spec, answer);
    return answer;
}

Answer dealHand(Turn& turn)
{
    const Fields& form = turn.request.form;
    const Value& spec = pokerOf(turn);
    Guest& guest = turn.guest;
    const double bet = form.number("betPerLine"), lines = form.number("linesPlayed"), wager = bet * lines;
    if (!isOpenTo(guest, spec))
        return turn.fail("{UI.refused_closed}");
    Value& open = openHand(turn, spec);
    const bool isSame = open.has("deck") && open["bet"] == Value(bet) && open["lines"] == Value(lines);
    if (!isSame) {
        if (!isBetAt(spec, guest.level(), bet) || lines != std::floor(lines) || !(lines >= 1 && lines <= 5))
            return turn.fail("{UI.refused_now}");
        if (open.has("deck"))
            open = Value::map({{"discard", ""}, {"answer", settle(turn, spec, {})}}); // the old hand is paid without a draw
        if (guest.chips < wager)
            return turn.fail("{UI.refused_price}");
        if (auto refused = refusePlay(turn, wager))
            return *refused;
        Cards deck = videopoker::shuffle(spec, wishedCards(turn, spec), guest.luck);
        const auto top = deck.begin() + videopoker::handSize;
        open = Value::map({{"hand", listOf({deck.begin(), top})}, {"deck", listOf({top, top + videopoker::handSize})},
            {"bet", bet}, {"lines", lines}});
        guest.chips -= wager;
        guest.nextRound = 0;
        if (Jackpot* pot = turn.casino.jackpot(spec["id"].toInt32()))
            pot->bet(wager);
    }
    Value answer = Value::map({{"hand", open["hand"]}, {"balance", guest.chips}});
    addPot(turn, spec, answer);
    return answer;
}

Answer drawCards(Turn& turn)
{
    const Value& spec = pokerOf(turn);
    if (spec.isNone())
        return turn.fail("There is no such machine");
    const std::string discard(turn.request.form.text("discard"));
    Value& open = openHand(turn, spec);
    if (!open.has("deck")) {
        if (open.has("answer") && open["discard"].text() == discard)
            return open["answer"];
        return turn.fail("There are no cards before you");
    }
    std::vector<int> replaced;
    const Value positions = turn.request.form.list("discard");
    for (const Value& position : positions.items()) {
        const double at = position.toNumber();
        if (!(at >= 0 && at < double(videopoker::handSize)) || at != std::floor(at)
            || (!replaced.empty() && at <= replaced.back()))
            return turn.fail("You don't have these cards");
        replaced.push_back(int(at));
    }
    const Value answer = settle(turn, spec, replaced);
    openHand(turn, spec) = Value::map({{"discard", discard}, {"answer", answer}});
    return answer;
}

// Whoever has left a hand and can't pay its bet again can't reach it any more: the lobby's first request pays it without a draw.
void payLastHands(Turn& turn)
{
    Guest& guest = turn.guest;
    for (const Value& spec : turn.casino.shelf().specs("VideoPokerSpec")) {
        Value& open = openHand(turn, spec);
        if (!open.has("deck") || guest.chips >= open["bet"].toNumber() * open["lines"].toNumber())
            continue;
        const double before = guest.chips;
        open = Value::map({{"discard", ""}, {"answer", settle(turn, spec, {})}});
        if (const double won = std::exchange(guest.chips, before) - before; won > 0)
            guest.grant("CHIPS", won, "{UI.incentive_grant_hand}"); // tells the player
    }
}

Answer pokerPots(Turn& turn)
{
    payLastHands(turn);
    Value states = Value::list();
    for (const Value& spec : turn.casino.shelf().specs("VideoPokerSpec")) {
        if (const Jackpot* pot = turn.casino.jackpot(spec["id"].toInt32()))
            states.add(pot->state());
    }
    return Value::map({{"themeStates", states}});
}

}

void serveVideoPoker(Routes& routes)
{
    for (const char* path : {"videopoker/deal", "videopoker/testDeal"})
        routes.post(path, dealHand);
    for (const char* path : {"videopoker/draw", "videopoker/testDraw"})
        routes.post(path, drawCards);
    routes.post("videopoker/getThemeStates", pokerPots);
}

}
