#include "tracking/AdjustService.h"
#include "core/IStatsController.h"
#include "player/PlayerModel.h"

namespace service {

void AdjustService::postConstruct()
{
    listen(_network->campaign, &AdjustService::attributed);
    _network->start({.token = *_appToken, .environment = "production", .logLevel = "error", .buffering = false});
    _network->track({.token = tokenOf("launch")});
}

std::string AdjustService::tokenOf(const std::string& event) const
{
    const auto found = std::ranges::find_if(*_events, [&](const std::string& each) { return each.starts_with(event + ":"); });
    return found == _events->end() ? std::string() : found->substr(event.size() + 1);
}

void AdjustService::trackMilestone(
    const char* kind, std::initializer_list<const char*> counters, std::initializer_list<uint32_t> milestones)
{
    uint32_t count = 0;
    for (const char* name : counters) {
        if (const double* counter = _player->counters.find(name))
            count += toUint32(*counter);
    }
    if (std::ranges::find(milestones, count) != milestones.end())
        _network->track(
            {.token = tokenOf(kind + std::to_string(count)), .parameters = Value::map({{"kes_id", _player->playerId}})});
}

void AdjustService::trackBet()
{
    trackMilestone("bet", {"Blackjack.bet", "Slots.spin"}, {1, 10, 100});
}

void AdjustService::trackSocialInteraction()
{
    trackMilestone("social", {"Social.gift_accepted", "Social.gift_sent"}, {1, 5, 25});
}

void AdjustService::trackPurchase(uint32_t amountInCents, const std::string& currencyCode)
{
    std::string token = tokenOf("revenue" + *_product);
    if (token.empty())
        token = tokenOf("revenueCASINO");
    _network->track({.token = token, .revenue = double(amountInCents), .currency = currencyCode});
}

// Only the first valid campaign is used.
void AdjustService::attributed(const std::string& campaign)
{
    if (_campaign || campaign.empty() || campaign == "null" || campaign == "(null)")
        return;
    _campaign = campaign;
    _stats->event({"User", "ad_campaign", campaign});
}

}
