#include "Kitchen.h"
#include "base/Error.h"
#include <cmath>

namespace house {

namespace {

constexpr int bun = 0, bacon = 21; // numbers of toppings; bacon comes as two to six slices
constexpr int plainPay = 240;
constexpr const char* names[] = {"bun_plain", "bun_single", "bun_double", "bun_triple"};

// The number of layers; 0: a plain bun.
int drawLayers(Random& random)
{
    if (random.whole(1, 100) <= 4)
        return 0;
    const int64_t dice = random.whole(1, 100);
    return dice <= 12 ? 3 : dice <= 47 ? 2 : 1;
}

int readLayers(const Value& wished)
{
    const int layers = wished.text() == "plain" ? 0 : wished.toInt32();
    if (layers < 0 || layers > 3 || (!layers && wished.text() != "plain"))
        throw DataError("the kitchen makes no such bun", wished);
    return layers;
}

}

PickGame drawBun(const Value& pays, double totalBet, Random& random, const Value& wished)
{
    const int layers = wished.isNone() || wished == Value(true) ? drawLayers(random) : readLayers(wished);
    Value toppings = Value::list();
    double total = 0;
    const auto add = [&](int topping, double pay, int multiplier) {
        toppings.add(Value::list({topping, pay, multiplier}));
        total += pay * multiplier;
    };
    const auto stack = [&](int64_t count, int multiplier) {
        for (; count > 0; --count) {
            const int topping = int(random.whole(1, bacon));
            const double slices = topping == bacon ? double(random.whole(2, 6)) : 1;
            add(topping, pays[size_t(topping)].toNumber() * slices, multiplier);
        }
    };
    for (int64_t misses = random.whole(0, 2); misses > 0; --misses)
        add(int(random.whole(1, bacon)), 0, 0);
    const double bunPay = pays[size_t(bun)].toNumber();
    add(bun, bunPay, 1);
    if (layers) {
        stack(random.whole(3, 5), 1);
        if (layers > 1) {
            add(bun, bunPay, 1);
            stack(random.whole(2, 4), layers);
        }
        add(bun, bunPay, layers);
    } else
        add(bun, plainPay, 1);

    PickGame game;
    const double bet = totalBet / 10;
    game.payout = std::floor(total * bet);
    game.result = Value::map({{"_type", "BurgerBuilderOutcome"}, {"bet", bet},
        {"recipe", Value::map({{"name", names[layers]}, {"totalPayout", total}, {"toppings", toppings}})}});
    return game;
}

}
