#include "promotion/CrossPromoService.h"
#include "accounts/User.h"
#include "base/Log.h"
#include "base/Random.h"
#include "data/Percent.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/CrossPromoSpecs.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "server/ServerUrlBuilder.h"

void dataModel::HandOffTicketResponse::describe(Describe<HandOffTicketResponse>& c)
{
    c.base<Response>();
    c.field<&HandOffTicketResponse::handOffTickets>();
}

namespace service {

void CrossPromoService::postConstruct()
{
    BaseService::postConstruct();
    queuesRequests = true; // recording a promotion must not cancel the request for tickets
    for (BaseSignal* left : {&_login->onLogout, &_login->onPlayerReplaced})
        listen(*left, &CrossPromoService::forget);
}

// A ticket opens the account of the player who has requested it, so delete the tickets at logout.
void CrossPromoService::forget()
{
    abort();
    dropQueue();
    _player->handOffTickets.clear();
    _campaigns.clear();
    _inboxCampaigns.clear();
    _current = nullptr;
    _isInitialized = false;
}

// Campaigns for this player

void CrossPromoService::init()
{
    if (!_experiments->has(enums::ActiveExperiments::ALL_XPROMOS_ON)) {
        forget(); // each login can turn them off, also of a game that has been open for days
        return log(Level::DEBUG, "CrossPromoService aborting. Cross promo master switch turned off");
    }
    if (_isInitialized)
        return log(Level::DEBUG, "CrossPromoService already initialized");
    if (*_subPlatform == "AMAZON")
        return log(Level::DEBUG, "CrossPromoService not supported for Amazon");
    if (_login->sn() != model::LoginModel::SN_FACEBOOK)
        return log(Level::DEBUG, "CrossPromoService is not supported for non-Facebook users");
    constexpr int lately = 3; // days
    const bool isPayer = _player->hasPurchasedInLastNDays(lately);
    for (const Campaign& campaign : _specs->getSpecs<Spec>()) {
        if (!isForPlayer(*campaign, isPayer))
            continue;
        _campaigns.push_back(campaign);
        const Variant variant = getCampaignVariantSpec(*campaign);
        if (!variant->inboxImage.empty() && !variant->inboxTitle.isEmpty() && !variant->inboxSubtitle.isEmpty()
            && !campaign->clickURL.empty())
            _inboxCampaigns.push_back(campaign);
    }
    _isInitialized = true;
}

bool CrossPromoService::isForPlayer(const Spec& campaign, bool hasPaidLately) const
{
    std::string product = campaign.campaignName;
    std::ranges::transform(product, product.begin(), [](char letter) { return char(std::toupper(uint8_t(letter))); });
    const std::string claim = "Marketing.xpromo_claim." + campaign.campaignName;
    return getCampaignVariantSpec(campaign) && std::ranges::count(campaign.supportedPlatforms, *_platform)
        && std::ranges::none_of(_player->counters, [&](const auto& counter) { return counter.key.starts_with(claim); })
        && (campaign.allowRecentPayers || !hasPaidLately) && (campaign.allowNewPlayers || !_player->newPlayer)
        && std::ranges::none_of(_user->appAssociations.entries(), // the player has this game already
            [&](const auto& each) { return std::string_view(each.key).starts_with(product); });
}

std::string CrossPromoService::getCampaignVariantName(const Spec& campaign) const
{
    return _experiments->variant("xpromo_" + campaign.campaignName).value_or("");
}

CrossPromoService::Variant CrossPromoService::getCampaignVariantSpec(const Spec& campaign) const
{
    const auto* variant = campaign.variants.find(getCampaignVariantName(campaign));
    return variant ? *variant : nullptr;
}

CrossPromoService::Campaign CrossPromoService::anyOf(const std::vector<Campaign>& campaigns) const
{
    return campaigns.empty() ? nullptr : campaigns[size_t(random().uniform() * double(campaigns.size()))];
}

CrossPromoService::Campaign CrossPromoService::nextInterstitial()
{
    Campaign next = anyOf(_campaigns);
    if (next)
        _current = next;
    return next;
}

// Server

void CrossPromoService::requestHandOffTickets()
{
    if (!_experiments->has(enums::ActiveExperiments::ALL_XPROMOS_ON))
        return;
    post("tessary/getHandoffTickets", [this, userId = _login->userId](const dataModel::HandOffTicketResponse& answer) {
        if (userId == _login->userId) // the player may have logged out meanwhile
            ticketsArrived(answer);
    });
}

void CrossPromoService::ticketsArrived(const dataModel::HandOffTicketResponse& answer)
{
    log(Level::DEBUG, "[HandOffTicketService] Received response");
    _player->handOffTickets = answer.handOffTickets;
    // Log only the number: tickets are secret.
    log(Level::DEBUG, "[HandOffTicketService] Tickets: " + std::to_string(_player->handOffTickets.size()));
}

bool CrossPromoService::hasTicket(const Spec& campaign) const
{
    const std::string* ticket = _player->handOffTickets.find(campaign.campaignName);
    return ticket && !ticket->empty();
}

void CrossPromoService::recordLastSeenPromotion(const std::string& campaignName)
{
    post("tessary/recordLastSeenPromotionHandler", {{"campaign", campaignName}}, {.mayFail = true});
}

// Links

std::string CrossPromoService::replaceClickURL(const Spec& campaign, std::string_view channel) const
{
    const std::string* ticket = _player->handOffTickets.find(campaign.campaignName);
    std::vector<std::pair<std::string, std::string>> words{{"{test_url}", _urls->buildUrl("crossPromoClaim")}};
    for (const auto& [name, text] : {std::pair<std::string, std::string>{"ticket", ticket ? *ticket : ""},
             {"channel", std::string(channel)}, {"variant", getCampaignVariantName(campaign)}, {"product", *_product}}) {
        words.emplace_back("{" + name + "}", writePercents(text));
        words.emplace_back("{" + name + ":2}", writePercents(writePercents(text)));
    }
    std::string url = campaign.clickURL;
    for (std::string before; before != url;) {
        before = url;
        for (const auto& [word, text] : words) {
            if (const size_t at = url.find(word); at != url.npos)
                url.replace(at, word.size(), text);
        }
    }
    return url;
}

}
