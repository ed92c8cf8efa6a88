#include "core/ProcessManager.h"
#include "player/PlayerModel.h"

// The part of PlayerModel that manages friends.
namespace model {

using dataModel::PlayerSummary;

void PlayerModel::setFriends(Friends friends)
{
    _friends = std::move(friends);
    std::erase(_friends, nullptr);
    friendsChanged(onFriendsChanged);
}

PlayerSummary* PlayerModel::getFriendById(std::string_view userId) const
{
    auto found = std::ranges::find_if(_friends, [&](const auto& each) { return each->userId == userId; });
    return found == _friends.end() ? nullptr : found->get();
}

PlayerSummary* PlayerModel::getFriendByNetworkId(std::string_view networkUserId) const
{
    auto found = std::ranges::find_if(_friends, [&](const auto& each) { return each->networkUserId == networkUserId; });
    return found == _friends.end() ? nullptr : found->get();
}

void PlayerModel::merge(Friends friends, const char* status)
{
    const double serverTime = _processes->serverNow().milliseconds;
    std::erase(friends, nullptr);
    for (const Ref<PlayerSummary>& incoming : friends) {
        PlayerSummary* known = incoming->userId == "0" ? nullptr : getFriendById(incoming->userId);
        if (!known && !incoming->networkUserId.empty())
            known = getFriendByNetworkId(incoming->networkUserId);
        if (!known) {
            _friends.push_back(incoming);
            known = incoming.get();
        } else {
            known->chips = incoming->chips;
            known->lastLogin = incoming->lastLogin;
            known->level = incoming->level;
            known->network = incoming->network;
            known->userId = incoming->userId;
            known->viralsSent = incoming->viralsSent;
            known->xp = incoming->xp;
        }
        known->status = status;
        if (known->lastLogin.isSet())
            known->computeHoursSinceLogin(serverTime);
    }
    if (friends.empty())
        return;
    PlayerSummary::sortForLists(_friends);
    friendsChanged(onFriendsChanged);
}

void PlayerModel::updateOnlineFriendsStatus(const Value& onlineFriends)
{
    struct Place {
        int32_t specId;
        std::string specClass;
    };
    Dictionary<std::string, Place> places;
    for (const Value& each : onlineFriends.items())
        places[each["userId"].toText()] = {each["gameSpecId"].toInt32(), each["gameSpecClass"].textOr("")};

    bool isChanged = false;
    auto move = [&](PlayerSummary& player, const char* status, const Place& place) {
        player.status = status;
        player.tableSpecId = place.specId;
        player.gameSpecClass = place.specClass;
        isChanged = true;
    };
    for (const Ref<PlayerSummary>& player : _friends) {
        if (player->status != PlayerSummary::ONLINE)
            continue;
        const Place* place = places.find(player->userId);
        if (!place)
            move(*player, PlayerSummary::OFFLINE, {-1, ""});
        else if (place->specId != player->tableSpecId)
            move(*player, PlayerSummary::ONLINE, *place);
    }
    for (const auto& [userId, place] : places) {
        PlayerSummary* player = getFriendById(userId);
        if (player && player->status != PlayerSummary::ONLINE)
            move(*player, PlayerSummary::ONLINE, place);
    }
    if (!isChanged)
        return;
    PlayerSummary::sortForLists(_friends);
    friendsChanged(*_updateFriendsStatus);
}

void PlayerModel::friendsChanged(BaseSignal& signal)
{
    if (_isFriendSignalHeld)
        _isFriendChangeWaiting = true;
    else
        signal.dispatch();
}

void PlayerModel::suppressFriendsChangedSignal(bool isHeld)
{
    _isFriendSignalHeld = isHeld;
    if (!isHeld && std::exchange(_isFriendChangeWaiting, false))
        onFriendsChanged.dispatch();
}

bool PlayerModel::alreadyInGameFriends(std::string_view userId) const
{
    return std::ranges::find(inGameFriends, userId) != inGameFriends.end();
}

bool PlayerModel::alreadyInvitedInGameFriend(std::string_view userId) const
{
    return std::ranges::find(internalInvitedInGameFriends, userId) != internalInvitedInGameFriends.end();
}

bool PlayerModel::addInvitedInGameFriend(const std::string& userId)
{
    if (alreadyInvitedInGameFriend(userId))
        return false;
    internalInvitedInGameFriends.push_back(userId);
    return true;
}

}
