#include "friends/MFSModel.h"
#include "base/Random.h"
#include "core/ProcessManager.h"
#include "player/CTRLimiterModel.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/PublishFeedData.h"
#include "records/ViralData.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"

namespace model {

using dataModel::PlayerSummary;
using dataModel::spec::ViralRequestSpec;
using namespace util::ViralUtil;

void MFSModel::postConstruct()
{
    listen(_login->onLogout, [this] {
        _appFriends.clear();
        _nonAppFriends.clear();
    });
}

void MFSModel::setAllFriends()
{
    constexpr int32_t longestAway = 180 * 24; // hours
    _appFriends.clear();
    _nonAppFriends.clear();
    for (const auto& each : _player->friends()) {
        if (each->status == PlayerSummary::INVITE)
            _nonAppFriends.push_back(each);
        else if (each->hoursSinceLogin <= longestAway && _limiter->allowSendToRecipient(each->outboundViralCTR))
            _appFriends.push_back(each);
    }
    onFriendsUpdated.dispatch();
}

// Limits

int32_t MFSModel::getHoursBetweenSends(const ViralRequestSpec& kind) const
{
    if (kind.giftSendLimitExperiment.empty() || !_experiments->has(kind.giftSendLimitExperiment))
        return kind.hoursBetweenSends;
    const int32_t live = _specs->getLiveConfigInt(kind.experimentVariable, kind.hoursBetweenSends);
    return live == -1 ? std::numeric_limits<int32_t>::max() : live;
}

double MFSModel::hoursSince(Date last) const
{
    constexpr double hour = 3'600'000; // milliseconds
    return last.isSet() ? (_processes->serverNow().milliseconds - last.milliseconds) / hour
                        : std::numeric_limits<double>::infinity();
}

double MFSModel::hoursSinceLastSendToPlayer(const PlayerSummary& player, int32_t requestSpecId) const
{
    return hoursSince(player.getViralSentTime(requestSpecId));
}

bool MFSModel::mayGet(const PlayerSummary& player, const ViralRequestSpec& kind) const
{
    return hoursSinceLastSendToPlayer(player, kind.id) >= double(getHoursBetweenSends(kind));
}

bool MFSModel::canSendRequestToPlayer(const PlayerSummary& player, int32_t requestSpecId)
{
    const auto kind = _specs->getSpec<ViralRequestSpec>(requestSpecId);
    return kind && mayGet(player, *kind);
}

MFSModel::Friends MFSModel::friendsFor(const ViralRequestSpec& kind, bool whoMayGetIt)
{
    Friends friends = kind.mfsFilter == "mfs_app_friends" ? _appFriends
        : kind.mfsFilter == "mfs_non_app_friends"         ? _nonAppFriends
                                                          : _player->friends();
    std::erase_if(friends, [&](const auto& each) { return mayGet(*each, kind) != whoMayGetIt; });
    return friends;
}

MFSModel::Friends MFSModel::getFriendListForRequest(const ViralRequestSpec& kind)
{
    return friendsFor(kind, true);
}

MFSModel::Friends MFSModel::getSentFriendListForRequest(const ViralRequestSpec& kind)
{
    return friendsFor(kind, false);
}

MFSModel::Friends MFSModel::invitable(Friends friends)
{
    std::erase_if(friends, [this](const auto& each) {
        const PlayerSummary* known = _player->getFriendByNetworkId(each->networkUserId);
        return known && (known->status != PlayerSummary::INVITE || !canInvite(*known));
    });
    return friends;
}

// Posts

double MFSModel::hoursSinceLastFeedPost(int32_t feedSpecId) const
{
    const double* last = _player->feedsSent.find(feedSpecId);
    return hoursSince(last && *last != 0 ? Date{*last} : Date());
}

bool MFSModel::canPostFeed(const dataModel::spec::ViralFeedSpec& feed) const
{
    return hoursSinceLastFeedPost(feed.id) >= feed.hoursBetweenSends;
}

bool MFSModel::canBegForChips() const
{
    const auto plea = _specs->getSpec<dataModel::spec::ViralFeedSpec>(dataModel::PublishFeedData::BEG_FOR_CHIPS_FEED);
    return plea && canPostFeed(*plea);
}

// Gifts

const std::vector<std::string_view>& MFSModel::gifts()
{
    if (!_gifts.empty())
        return _gifts;
    _gifts = {CHIP_GIFT, DRINK_GIFT};
    if (_specs->hasTournamentSpecs())
        _gifts.push_back(TOURNAMENT_ENTRY_GIFT);
    for (const std::string& game : *_games) {
        if (game == "slots" || game.starts_with("map:"))
            _gifts.push_back(SOCIAL_SPIN_GIFT);
        else if (game == "blackjack")
            _gifts.push_back(BLACKJACK_HAND_GIFT);
    }
    return _gifts;
}

bool MFSModel::canSendByKey(std::string_view gift, const PlayerSummary& player)
{
    if (gift == BLACKJACK_HAND_GIFT) // this gift can't be redeemed
        return false;
    const bool needsOffer = gift == SOCIAL_SPIN_GIFT || gift == TOURNAMENT_ENTRY_GIFT;
    if (needsOffer && std::ranges::find(gifts(), gift) == gifts().end())
        return false;
    return canSendRequestToPlayer(player, requestIdOf(gift));
}

bool MFSModel::canSendAnyGift(const PlayerSummary& player)
{
    return std::ranges::any_of(gifts(), [&](std::string_view gift) { return canSendByKey(gift, player); });
}

namespace {

void sortByLogin(IMFSModel::Friends& friends)
{
    std::ranges::stable_sort(
        friends, std::greater(), [](const auto& each) { return each->lastLogin.isSet() ? each->lastLogin.milliseconds : 0; });
}

}

// Offers a random gift first for each friend.
MFSModel::Friends MFSModel::getGiftableFriends()
{
    Friends friends;
    for (const auto& each : _appFriends) {
        std::vector<std::string_view> possible = gifts();
        std::erase_if(possible, [&](std::string_view gift) { return !canSendByKey(gift, *each); });
        if (possible.empty())
            continue;
        for (size_t last = possible.size() - 1; last > 0; --last)
            std::swap(possible[last], possible[size_t(random().whole(0, int64_t(last)))]);
        each->availableGifts.assign(possible.begin(), possible.end());
        each->availableGiftName = possible[0];
        friends.push_back(each);
    }
    sortByLogin(friends);
    return friends;
}

MFSModel::Friends MFSModel::getRequestableFriends(std::string_view request)
{
    Friends friends = _appFriends;
    std::erase_if(friends, [&](const auto& each) { return !canSendByKey(request, *each); });
    sortByLogin(friends);
    return friends;
}

// Sent requests

void MFSModel::recordRequestSent(const dataModel::RequestSentInfo& info)
{
    bool isKnown = false;
    for (const std::string& id : info.recipientIds) {
        if (PlayerSummary* receiver = _player->getFriendByNetworkId(id)) {
            receiver->viralsSent[info.requestSpecId] = _processes->serverNow();
            isKnown = true;
        }
    }
    if (isKnown)
        onFriendsUpdated.dispatch();
}

}
