#include "Casino.h"
#include "data/Json.h"

// The simulated store and ad networks.
namespace house {

namespace {

constexpr double mostReward = 10'000;

// Signs a purchase. The game server only credits signed ones.
Answer sign(OpenTurn& turn)
{
    const std::string_view purchase = turn.request.form.text("json");
    if (purchase.empty())
        return Reply{.status = 400};
    return turn.text(json::write(Value::map({{"signature", turn.casino.storeKey.signature(purchase)}})), "application/json");
}

// Books the reward of a watched film; the client hears of it with its next request. Ad networks repeat this request if they get
// no answer, so each id counts once.
Answer reward(OpenTurn& turn, std::set<std::string, std::less<>>& granted)
{
    const Fields& form = turn.request.form;
    Guest* guest = turn.casino.guest(form.text("user"));
    const double amount = form.number("amount");
    if (!guest || !guest->purse(form.text("currency")) || !(amount > 0 && amount <= mostReward) || form.text("id").empty())
        return Reply{.status = 400};
    if (granted.emplace(form.text("id")).second)
        guest->grant(form.text("currency"), amount);
    return turn.text("OK");
}

}

void serveKits(Routes& routes)
{
    routes.open("kits/store/sign", sign);
    const auto granted = std::make_shared<std::set<std::string, std::less<>>>();
    routes.open("kits/reward", [granted](OpenTurn& turn) { return reward(turn, *granted); });
}

}
