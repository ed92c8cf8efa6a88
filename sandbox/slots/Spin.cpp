#include "Spin.h"
#include "FlowerBed.h"
#include "Kitchen.h"
#include "Waves.h"
#include "Wish.h"

namespace house {

namespace {

constexpr double giftsOfSpins = 0.65;
constexpr const char* spinTypes[] = {"BET", "FREE", "SOCIAL"};

Value rowsOf(const SlotBook& book, const Window& window)
{
    Value rows = Value::list();
    for (int row = 0; row < book.rows; ++row) {
        Value names = Value::list();
        for (int reel = 0; reel < book.reels; ++reel)
            names.add(book.names[window.cells[size_t(row * book.reels + reel)]]);
        rows.add(std::move(names));
    }
    return rows;
}

// At machines with a reel for each cell all symbols are named, otherwise the client would first stop only the reels of this line.
Value namesAlong(const SlotBook& book, const Window& window, const std::vector<uint8_t>& cells, size_t count)
{
    Value names = Value::list();
    for (int reel = 0; book.isGrid() && reel < book.reels; ++reel)
        names.add(book.names[window.cells[size_t(reel)]]);
    for (size_t at = 0; at < count && !book.isGrid(); ++at)
        names.add(book.names[window.cells[cells[at]]]);
    return names;
}

// Losing lines are included, because the client divides by the number of outcomes.
Value lineOutcome(const SlotBook& book, const Window& window, size_t line, const Win* win)
{
    const std::vector<uint8_t>& cells = book.lines[line];
    Value outcome = Value::map({{"_type", win ? "SlotsWin" : "SlotsLoss"}, {"outcome", win ? "win" : "loss"},
        {"payline", book.paylines[line]}, {"index", line}, {"symbols", namesAlong(book, window, cells, cells.size())},
        {"payout", win ? win->payout : 0}, {"multiplier", 1}});
    if (win) {
        outcome.set("pteName", book.entries[size_t(win->entry)].name);
        // Wilds keep their own name: the client finds the winning cells by name.
        outcome.set("win",
            Value::map(
                {{"align", "left"}, {"payout", win->payout}, {"symbols", namesAlong(book, window, cells, size_t(win->count))}}));
    }
    return outcome;
}

Value cardsOf(const SlotBook& book, const Hand& hand)
{
    Value names = Value::list();
    for (size_t card = 0; card < hand.count; ++card)
        names.add(book.names[hand.cards[card]]);
    return names;
}

Value valuesOf(const Hand& hand)
{
    Value values = Value::list();
    for (size_t card = 0; card < hand.count; ++card)
        values.add(int(hand.values[card]));
    return values;
}

Value handOutcome(const SlotBook& book, const Window& window, size_t line, const PlayedHand& played)
{
    constexpr const char* ends[] = {"blackjack", "win", "push", "bust", "loss"};
    const std::vector<uint8_t>& cells = book.lines[line];
    const Value cards = cardsOf(book, played.hand);
    return Value::map({{"_type", "BJSlotsOutcome"}, {"outcome", played.payout > 0 ? "win" : "loss"},
        {"payline", book.paylines[line]}, {"index", line}, {"symbols", namesAlong(book, window, cells, cells.size())},
        {"payout", played.payout}, {"multiplier", 1},
        {"win", Value::map({{"align", "left"}, {"payout", played.payout}, {"symbols", cards}})}, {"handCards", cards},
        {"handValues", valuesOf(played.hand)}, {"handValue", played.hand.value}, {"handOutcome", ends[played.end]}});
}

Value scatterOutcome(const SlotBook& book, const Window& window, const Win& win)
{
    const SlotBook::Entry& entry = book.entries[size_t(win.entry)];
    Value symbols = Value::list(), names = Value::list();
    for (int reel = 0; reel < book.reels; ++reel) { // in the order in which the client looks for them
        for (int row = 0; row < book.rows; ++row) {
            if (const uint8_t symbol = window.cells[size_t(row * book.reels + reel)]; entry.symbols >> symbol & 1)
                symbols.add(book.names[symbol]);
        }
    }
    for (uint64_t left = entry.symbols; left; left &= left - 1)
        names.add(book.names[size_t(std::countr_zero(left))]);
    Value outcome
        = Value::map({{"_type", "SlotsWin"}, {"outcome", "win"}, {"symbols", symbols}, {"payout", win.payout}, {"multiplier", 1},
            {"pteName", entry.name}, {"win", Value::map({{"align", "scatter"}, {"payout", win.payout}, {"symbols", names}})}});
    if (entry.countsColumns) {
        Value offsets = Value::list(); // for each reel the list of rows
        for (int reel = 0; reel < book.reels; ++reel) {
            Value rows = Value::list();
            for (int row = 0; row < book.rows; ++row) {
                if (entry.symbols >> window.cells[size_t(row * book.reels + reel)] & 1)
                    rows.add(row);
            }
            offsets.add(std::move(rows));
        }
        outcome.set("_type", "SlotsColumnCountWin");
        outcome.set("count", win.count);
        outcome.set("offsets", std::move(offsets));
        outcome.set("outcomeMultiplier", 1);
    }
    return outcome;
}

}

PickGame drawBonus(const SlotBook& book, const Value& rules, const Stake& stake, Random& random, const Value& wished)
{
    const Value& game = book.quirks.game;
    const std::string_view name = game["name"].text();
    if (name == "wheel")
        return drawWheel(rules, game["odds"], stake.total(), random, wished);
    if (name == "tins")
        return drawTins(rules, stake.total(), random, wished);
    if (name == "kitchen")
        return drawBun(game["pays"], stake.total(), random, wished);
    if (name == "lane")
        return drawWaves({.type = "ZombieEscapeOutcome",
                             .rounds = 10,
                             .crates = 20,
                             .odds = {5, 5, 5, 5},
                             .twice = 3,
                             .bet = stake.total(),
                             .worth = stake.total() / 2,
                             .victory = stake.total() * 2},
            random, wished);
    if (rules.has("stages"))
        return drawPicks(rules, stake.total(), random, wished);
    if (book.hasFlowerBed())
        return {drawFlowerBed(stake.total(), random, wished)};
    return drawWaves({.type = "WaveStageOutcome",
                         .rounds = 8,
                         .crates = 12,
                         .odds = {8, 5, 4, 3},
                         .twice = 2,
                         .bet = stake.lineBet,
                         .worth = 15 * stake.lineBet},
        random, wished);
}

double drawGift(const SlotBook& book, Random& random)
{
    return random.uniform() < giftsOfSpins ? 0 : book.gifts[size_t(random.whole(0, int64_t(book.gifts.size()) - 1))];
}

void Spin::judgeLines(const SlotBook& book)
{
    board = lay(book, window, kind, marks);
    freeSpins = board.freeSpins;
    wins = house::judge(book, board, stake, kind);
    auto win = wins.begin();
    for (size_t line = 0; line < stake.lines; ++line) {
        const bool isWon = win != wins.end() && win->line == int(line);
        if (jackpot > 0 && isWon)
            win->payout = jackpot;
        Value outcome = lineOutcome(book, board.window, line, isWon ? &*win : nullptr);
        if (jackpot > 0 && isWon) {
            outcome.set("outcome", "Jackpot");
            outcome.set("pteName", book.jackpot()->name);
        }
        outcomes.add(std::move(outcome));
        payout += isWon ? win->payout * board.times : 0;
        win += isWon;
    }
    wins.erase(wins.begin(), win);
}

void Spin::judgeHands(const SlotBook& book, Random& random)
{
    deal = house::deal(book, *shoe, random);
    board = {.window = deal.window, .cells = deal.window.cells};
    const std::vector<PlayedHand> hands = playHands(book, deal, stake, kind);
    for (size_t line = 0; line < hands.size(); ++line) {
        outcomes.add(handOutcome(book, board.window, line, hands[line]));
        payout += hands[line].payout;
    }
    wins = house::judge(book, board, {.lines = 0, .lineBet = stake.lineBet}, kind);
}

void Spin::judge(const SlotBook& book, Random& random, const Value& wish)
{
    outcomes = Value::list();
    if (book.cards)
        judgeHands(book, random);
    else
        judgeLines(book);
    for (auto win = wins.begin(); win != wins.end(); ++win) {
        int spins = win->prize->freeSpins;
        if (spins && kind != SpinKind::Free && !book.gifts.empty()) {
            isMystery = true;
            const double gift = wish.has("gift") ? wish["gift"].numberOr(0) : drawGift(book, random);
            win->payout += gift * stake.total();
            spins = gift > 0 ? 0 : spins;
        }
        Value outcome = scatterOutcome(book, board.window, *win);
        payout += win->payout * board.times;
        freeSpins += spins;
        if (spins)
            outcome.set("freeSpins", spins);
        if (const Value& bonus = win->prize->bonus; !bonus.isNone()) {
            PickGame game = drawBonus(book, bonus, stake, random, Wish::bonusGame(wish));
            payout += game.payout;
            outcome.set("payout", win->payout + game.payout);
            outcome.set("bonusResult", std::move(game.result));
        }
        outcomes.add(std::move(outcome));
    }
    if (window.isSpecial)
        outcomes.add(book.quirks.told);
}

Value Spin::record(const SlotBook& book) const
{
    // "multiplier" is always set: without it the client's totals would be NaN.
    Value record = Value::map({{"specId", book.id}, {"spinType", spinTypes[size_t(kind)]}, {"reelSetName", book.setName(kind)},
        {"window", rowsOf(book, board.window)}, {"outcomes", outcomes}, {"multiplier", board.times}, {"wager", stake.lineBet},
        {"lineBet", stake.lineBet}, {"payout", payout}, {"freeSpinsAwarded", freeSpins}});
    if (isMystery)
        record.set("mysteryBonus", true);
    if (book.cards) {
        record.set("dealerCards", cardsOf(book, deal.dealer));
        record.set("dealerHandValues", valuesOf(deal.dealer));
        record.set("dealerHandValue", deal.dealer.value);
        record.set("shoeCardsStarting", deal.cardsBefore);
        record.set("shoeCardsRemaining", deal.cardsAfter);
    }
    if (window.isSpecial && book.quirks.tellsDrawn)
        record.set("machineExtraInfo", Value::map({{"_type", "OriginalWindow"}, {"window", rowsOf(book, window)}}));
    if (window.isDrawn && !book.hasTallSymbols) {
        Value above = Value::list(), below = Value::list();
        for (int reel = 0; reel < book.reels; ++reel) {
            above.add(book.symbolAbove(kind, window, reel));
            below.add(book.symbolBelow(kind, window, reel));
        }
        record.set("windowContext", Value::map({{"-1", above}, {std::to_string(book.rows), below}}));
    }
    return record;
}

std::variant<Stake, std::string_view> readStake(const Fields& form, const SlotBook& book, int level, double chips)
{
    const Value lines = form.json("lines");
    const Stake stake{.lines = lines.size(), .lineBet = form.number("wager")};
    const auto isOffered = [&](int at) {
        const Value bets = book.lineBets(at);
        return std::ranges::find(bets.items(), Value(stake.lineBet)) != bets.items().end();
    };
    if (!isOffered(level) && !isOffered(level - 1)) // the client may not know yet of a level gained beside the reels
        return "{UI.refused_now}";
    if (!stake.lines || stake.lines > book.paylines.size()
        || !std::equal(lines.items().begin(), lines.items().end(), book.paylines.begin()))
        return "The machine has no such lines";
    if (chips < stake.total())
        return "{UI.refused_price}";
    return stake;
}

}
