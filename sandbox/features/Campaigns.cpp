#include "Casino.h"
#include "Secrets.h"

// Ads for other games of the same makers.
namespace house {

namespace {

// Tickets that open the player's account in the other games. They contain a secret, so that nobody can guess them.
Answer tickets(Turn& turn)
{
    Value tickets = Value::map();
    for (int id = 1; turn.casino.shelf().spec("CrossPromoSpec", id).kind() == Value::Kind::Map; ++id)
        tickets.set(turn.casino.shelf().spec("CrossPromoSpec", id)["campaignName"].toText(), turn.guest.id + "-" + newSecret());
    return Value::map({{"handOffTickets", tickets}});
}

Answer hasSeenAd(Turn& turn)
{
    turn.guest.seen.lastAd = turn.casino.now();
    return Value::map();
}

Answer noAccounts(Turn&)
{
    return Value::map({{"alts", Value::map()}});
}

}

void serveCampaigns(Routes& routes)
{
    routes.post("tessary/getHandoffTickets", tickets);
    routes.post("common/getAltSummaries", noAccounts);
    routes.post("common/getincentive", noAccounts);
    routes.post("common/startincentive", [](Turn& turn) { return turn.fail("There is no such reward"); });
    routes.post("tessary/recordLastSeenPromotionHandler", hasSeenAd);
}

}
