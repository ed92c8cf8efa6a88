#include "Keno.h"
#include "Mix.h"
#include <algorithm>
#include <cmath>
#include <numeric>

namespace house::keno {

namespace {

double payFor(const Value& spec, size_t numPicks, size_t numCatches)
{
    return spec["paytable"][numPicks - 1][numCatches].numberOr(0);
}

double choose(int n, int k)
{
    return k < 0 || k > n ? 0 : std::exp(std::lgamma(n + 1) - std::lgamma(k + 1) - std::lgamma(n - k + 1));
}

}

std::vector<int> draw(const std::vector<int>& picks, const Value& wish, Random& dice)
{
    std::vector<int> balls(numbers);
    std::iota(balls.begin(), balls.end(), 1);
    mix(balls, dice);
    const auto isPicked = [&](int ball) { return std::ranges::find(picks, ball) != picks.end(); };
    if (wish.has("catch")) {
        const size_t numCatches = size_t(std::ceil(wish["catch"].toNumber() * double(picks.size())));
        std::vector<int> caught, others;
        for (const int ball : balls)
            (isPicked(ball) ? caught : others).push_back(ball);
        caught.resize(std::min({numCatches, caught.size(), size_t(drawn)}));
        others.resize(size_t(drawn) - caught.size());
        balls = others;
        balls.insert(balls.end(), caught.begin(), caught.end());
        mix(balls, dice);
        const auto last = std::ranges::find_if(balls, [&](int ball) { return isPicked(ball) == wish["gold"].truth(); });
        if (last != balls.end())
            std::iter_swap(last, balls.end() - 1);
    }
    size_t place = 0;
    for (const Value& ball : wish["balls"].items()) {
        const auto found = std::ranges::find(balls, ball.toInt32());
        if (place < drawn && found != balls.end())
            std::iter_swap(balls.begin() + long(place++), found);
    }
    balls.resize(drawn);
    return balls;
}

Result judge(const Value& spec, const std::vector<int>& picks, const std::vector<int>& balls)
{
    Result result;
    const auto isPicked = [&](int ball) { return std::ranges::find(picks, ball) != picks.end(); };
    std::ranges::copy_if(balls, std::back_inserter(result.catches), isPicked);
    if (isPicked(balls.front()))
        result.multiplier *= spec["matchFirstMultiplier"].numberOr(1);
    if (isPicked(balls.back()))
        result.multiplier *= spec["matchLastMultiplier"].numberOr(1);
    result.pay = payFor(spec, picks.size(), result.catches.size()) * result.multiplier;
    return result;
}

double returnOf(const Value& spec, size_t numPicks)
{
    const double first = spec["matchFirstMultiplier"].numberOr(1), last = spec["matchLastMultiplier"].numberOr(1);
    double sum = 0;
    for (int caught = 0; caught <= int(numPicks); ++caught) {
        const double odds
            = choose(int(numPicks), caught) * choose(numbers - int(numPicks), drawn - caught) / choose(numbers, drawn);
        // The chance that a given ball (the first or the last) is among the catches, and that both are.
        const double one = double(caught) / drawn, both = one * (caught - 1) / (drawn - 1);
        const double multiplier = 1 - 2 * one + both + (one - both) * (first + last) + both * first * last;
        sum += odds * multiplier * payFor(spec, numPicks, size_t(caught));
    }
    return sum / double(numPicks);
}

}
