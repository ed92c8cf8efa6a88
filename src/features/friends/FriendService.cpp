#include "friends/FriendService.h"
#include "core/ErrorManager.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "data/Zip.h"
#include "doors/SocialNetwork.h"
#include "friends/MFSModel.h"
#include "records/ActiveExperiments.h"
#include "records/MapPopulation.h"
#include "server/ExperimentModel.h"
#include "server/ServiceHub.h"

namespace service {

namespace {

constexpr int longPatience = 80'000; // milliseconds; needed for players with many friends
constexpr double betweenConcurrents = 30'000;

}

void FriendService::reportVerbosely(const std::string& message, const Value& details)
{
    if (_experiments->has(enums::ActiveExperiments::SHOW_VERBOSE_CLIENT_LOGGING_ON))
        hub->errors->reportClientError({.name = "Friend Service", .message = message, .details = details});
}

bool FriendService::hasData(const Value& answer)
{
    if (!answer.isNone() && answer.size() > 0)
        return true;
    if (_asksNetwork)
        _network->loadFriends();
    return false;
}

// Friends

void FriendService::getFriends()
{
    _asksNetwork = true;
    reportVerbosely("getFriends");
    post("common/getFriends", {{"networkId", 1}}, &FriendService::friendsArrived, {.patience = longPatience});
}

void FriendService::setFriends(const Value& networkFriends)
{
    _asksNetwork = false;
    post("friends/set", zip::deflate(Bytes(json::write(networkFriends))), &FriendService::friendsArrived,
        {.query = {{"networkid", 1}}, .patience = longPatience});
}

void FriendService::friendsArrived(const Value& answer)
{
    if (!hasData(answer))
        return;
    reportVerbosely("Friend Service handleLoadComplete",
        Value::map({{"onlineFriends", answer["onlineFriends"].size()}, {"offlineFriends", answer["offlineFriends"].size()},
            {"nonAppFriends", answer["nonAppFriends"].size()}, {"request", currentRequest()}}));
    using Friends = model::PlayerModel::Friends;
    auto summaries = [&](const Value& list) {
        Friends friends;
        for (const Value& each : list.items()) {
            if (auto summary = hub->serializer.fromObject<dataModel::PlayerSummary>(each))
                friends.push_back(summary);
        }
        return friends;
    };
    _playerModel->suppressFriendsChangedSignal(true);
    if (const Value& online = answer["onlineFriends"]; !online.isNone())
        _playerModel->setOnlineFriends(summaries(online));
    if (const Value& offline = answer["offlineFriends"]; !offline.isNone())
        _playerModel->setOfflineFriends(summaries(offline));
    if (const Value& others = answer["nonAppFriends"]; !others.isNone())
        _playerModel->setNonAppFriends(summaries(others));
    _playerModel->suppressFriendsChangedSignal(false);
    if (const Value& time = answer["serverTime"]; !time.isNone())
        _processes->hearServerTime({time.toNumber()});
    _selector->setAllFriends();
}

void FriendService::getOnlineFriends()
{
    if (!isProcessing())
        post("common/getonlinefriends", {}, &FriendService::onlineFriendsArrived, {.isQuiet = true, .mayFail = true});
}

void FriendService::onlineFriendsArrived(const Value& answer)
{
    if (hasData(answer) && answer["onlineFriends"].kind() == Value::Kind::List)
        _playerModel->updateOnlineFriendsStatus(answer["onlineFriends"]);
}

void FriendService::sendInGameFriendInvite(uint32_t kesId)
{
    post("common/sendInGameFriendInvite", {{"kesId", kesId}});
}

void FriendService::blockInGameFriendInvites(uint32_t kesId)
{
    post("common/blockInGameFriendInvites", {{"kesId", kesId}});
}

// Other players

void FriendService::getConcurrents()
{
    const double now = epochNow();
    const Date last = _playerModel->lastConcurrentsRequest;
    if (last.isSet() && now - last.milliseconds < betweenConcurrents) {
        _playerModel->setConcurrents(_playerModel->concurrents()); // no new request, but callers wait for the signal
        return;
    }
    _playerModel->lastConcurrentsRequest = {now};
    post("common/social/getFolks", &FriendService::concurrentsArrived);
}

void FriendService::concurrentsArrived(const Value& answer)
{
    if (!hasData(answer))
        return;
    auto concurrents = make<dataModel::Concurrents>();
    hub->serializer.copyFields(answer, *concurrents);
    _playerModel->setConcurrents(concurrents);
}

void FriendService::getMapPopulation(
    int32_t mapSpecId, int32_t playersPerPoint, int32_t pointsPerSpec, double percentageOccupied, double mapTicketSpecId)
{
    if (mapSpecId == 0)
        return;
    post("common/social/getMapPopulation",
        {{"mapSpecId", mapSpecId}, {"playersPerPoint", playersPerPoint}, {"pointsPerSpec", pointsPerSpec},
            {"percentageOccupied", percentageOccupied}, {"mapTicketSpecId", mapTicketSpecId}},
        &FriendService::populationArrived);
}

void FriendService::populationArrived(const Value& answer)
{
    if (!hasData(answer))
        return;
    if (auto* population = _playerModel->mapPopulations.find(answer["mapSpecId"].toInt32()))
        hub->serializer.copyFields(answer, **population);
    _populationUpdated->dispatch();
}

}
