#include "Casino.h"
#include "base/Numbers.h"

// Buying keys to mystery chests.
namespace house {

namespace {

// Buys all missing keys for the price that the client has shown.
Answer buyKeys(Turn& turn)
{
    const int id = toInt32(turn.request.form.number("questId"));
    const Value& quest = turn.casino.shelf().spec("MysteryBoxQuest", id);
    const auto state = turn.guest.quests.begun.find(id);
    if (state == turn.guest.quests.begun.end() || state->second["state"] != Value("UNLOCKED"))
        return turn.fail("Nobody asks for these keys");
    for (const auto& [key, condition] : quest["complete"]["conditions"].entries()) {
        const int keyId = condition["itemId"].toInt32();
        const int missing = condition["target"].toInt32() - turn.guest.count("MysteryBoxKey", keyId);
        if (missing <= 0)
            return turn.fail("No key is missing");
        const double price = missing * quest["keyPrice"].toNumber();
        if (turn.guest.chips < price)
            return turn.fail("{UI.refused_price}");
        turn.guest.chips -= price;
        turn.guest.add("MysteryBoxKey", keyId, missing);
        return Value::map({{"player", turn.guest.record()}, {"boxKey", turn.casino.shelf().spec("MysteryBoxKey", keyId)}});
    }
    return turn.fail("This quest has no keys");
}

}

void serveQuests(Routes& routes)
{
    routes.post("bj/buyChestKey", buyKeys);
}

}
