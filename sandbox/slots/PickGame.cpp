#include "PickGame.h"
#include "base/Error.h"
#include <algorithm>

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
        const auto found = std::find_if(next, board.end(), [&](const Value& prize) { return prize["amount"] == amount; });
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

}
