#include "PickGame.h"
#include "base/Error.h"
#include <algorithm>
#include <cmath>

namespace house {

namespace {

bool isBust(const Value& prize)
{
    return prize["type"].text() == "BUST";
}

// Moves the wished prizes to the front, in their order.
void arrange(std::vector<Value>& board, const Value& wished)
{
    auto next = board.begin();
    for (const Value& amount : wished.items()) {
        const auto found = std::find_if(next, board.end(), [&](const Value& prize) {
            return amount.text().empty() ? prize["amount"] == amount : prize["type"].text().ends_with(amount.text());
        });
        if (found == board.end())
            throw DataError("the board has no such prize left", amount);
        std::rotate(next, found, found + 1);
        ++next;
    }
}

}

PickGame drawPicks(const Value& rules, double bet, Random& random, const Value& wished)
{
    PickGame game;
    Value stages = Value::list();
    for (const Value& stage : rules["stages"].items()) {
        std::vector<Value> board(stage["prizes"].items().begin(), stage["prizes"].items().end());
        const size_t sure = size_t(stage["minPrizes"].numberOr(0)); // picks that cannot lose
        const size_t prizes = size_t(std::partition(board.begin(), board.end(), std::not_fn(isBust)) - board.begin());
        for (size_t at = 0; at < board.size(); ++at) {
            const size_t last = at < sure ? prizes : board.size();
            std::swap(board[at], board[size_t(random.whole(int64_t(at), int64_t(last) - 1))]);
        }
        if (!stages.size())
            arrange(board, wished);

        Value picks = Value::list(), choices = Value::list();
        double left = stage["maxPicks"].numberOr(double(board.size())), busts = stage["maxBusts"].numberOr(double(board.size()));
        for (const Value& prize : board) {
            choices.add(prize);
            if (left < 1 || busts < 1)
                continue;
            picks.add(prize);
            left += prize["amount2"].numberOr(0) - 1;
            busts -= isBust(prize);
            game.payout += prize["amount"].numberOr(0) * bet;
        }
        Value played = Value::map({{"picks", picks}, {"choices", choices}});
        if (stage.has("maxPicks"))
            played.set("initialPicks", stage["maxPicks"]);
        stages.add(std::move(played));
    }
    game.result = Value::map({{"_type", "PickBonusGameOutcome"}, {"bet", bet}, {"stages", stages}});
    return game;
}

namespace {

Value stageOf(const std::vector<Value>& board, size_t picks, size_t allowed)
{
    Value choices = Value::list(), first = Value::list();
    for (const Value& prize : board) {
        if (choices.size() < picks)
            first.add(prize);
        choices.add(prize);
    }
    return Value::map({{"initialPicks", allowed}, {"picks", first}, {"choices", choices}});
}

void shuffle(std::vector<Value>::iterator from, std::vector<Value>::iterator to, Random& random)
{
    for (; from != to; ++from)
        std::iter_swap(from, from + random.whole(0, to - from - 1));
}

PickGame gameOf(double bet, Value stages, double payout)
{
    return {Value::map({{"_type", "PickBonusGameOutcome"}, {"bet", bet}, {"stages", std::move(stages)}}), payout};
}

}

PickGame drawWheel(const Value& rules, const Value& odds, double bet, Random& random, const Value& wished)
{
    Value stages = Value::list();
    double won = 0;
    for (bool goesOn = true; goesOn && stages.size() < rules["stages"].size();) {
        const Value& prizes = rules["stages"][stages.size()]["prizes"];
        const Value& weights = odds[stages.size()];
        std::vector<Value> board(prizes.items().begin(), prizes.items().end());
        double all = 0;
        for (const Value& each : weights.items())
            all += each.toNumber();
        size_t picked = 0;
        for (int64_t dice = random.whole(1, int64_t(all)); dice > int64_t(weights[picked].toNumber()); ++picked)
            dice -= int64_t(weights[picked].toNumber());
        std::swap(board[0], board[picked]);
        if (!stages.size() && !wished.isNone() && wished != Value(true))
            arrange(board, Value::list({wished}));
        shuffle(board.begin() + 1, board.end(), random);
        goesOn = board[0]["type"].text() == "GOTO";
        won += board[0]["amount"].numberOr(0);
        stages.add(stageOf(board, 1, 1));
    }
    return gameOf(bet, std::move(stages), won * bet);
}

PickGame drawTins(const Value& rules, double bet, Random& random, const Value& wished)
{
    constexpr double parts = 50;
    const Value& rule = rules["stages"][0];
    std::vector<Value> board(rule["prizes"].items().begin(), rule["prizes"].items().end());
    shuffle(board.begin(), board.end(), random);
    arrange(board, wished);
    const size_t allowed = size_t(rule["maxPicks"].toNumber());
    size_t left = allowed, picked = 0;
    double payout = 0, times = 1; // in whole chips, as the client counts them
    for (; left > 0 && picked < board.size(); --left, ++picked) {
        const double amount = board[picked]["amount"].toNumber();
        const std::string_view type = board[picked]["type"].text();
        if (type == "PICKS")
            left += size_t(amount);
        else if (type == "BONUS_MULTIPLIER_ADDITION") {
            payout = std::floor(payout / times) * (times + amount);
            times += amount;
        } else
            payout = std::floor(payout + amount * bet / parts * times);
    }
    return gameOf(bet, Value::list({stageOf(board, picked, allowed)}), payout);
}

}
