#include "base/Error.h"
#include "base/Log.h"
#include "core/ErrorManager.h"
#include "core/ObjectWriter.h"
#include "core/ProcessManager.h"
#include "core/StringUtil.h"
#include "data/Json.h"
#include "doors/Profiles.h"
#include "doors/SocialNetwork.h"
#include "records/ActiveExperiments.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/ViralSpecs.h"
#include "server/ExperimentModel.h"
#include "server/ServiceHub.h"
#include "sharing/FacebookViralService.h"
#include "texts/Translation.h"

namespace service {

using namespace dataModel;
using util::StringUtil::join;

void FacebookViralService::setCheckAppRequestInterval(int seconds)
{
    _poll.cancel();
    if (seconds < 0)
        return;
    auto begin = [this, seconds] {
        _poll = every(std::max(1, seconds), [this] {
            if (!halt)
                _network->loadAppRequests();
        });
    };
    constexpr double untilFirst = 10;
    if (std::exchange(_hasPolled, true))
        begin();
    else
        _poll = later(untilFirst, begin);
}

void FacebookViralService::readRequests()
{
    if (!_specs->isReady()) {
        _nextReading = timeout(2500, &FacebookViralService::readRequests);
        return;
    }
    _requests.clear();
    Clicks clicks;
    const Value pending = _network->pendingRequests(); // a copy, because deleteRequest() changes the network's list
    for (const Value& each : pending.items()) {
        if (!readRequest(each, clicks))
            _network->deleteRequest(each["id"].toText());
    }
    if (!_hasReportedClicks && (!clicks.senders.empty() || clicks.fromGame > 0)) {
        _hasReportedClicks = true;
        report("common/requestsClicked", {{"senders", join(clicks.senders, ",")}, {"a2ucount", clicks.fromGame}}, [] {});
    }
    if (pending.size() > 0)
        _requestsLoaded->dispatch();
}

bool FacebookViralService::readRequest(const Value& pending, Clicks& clicks)
{
    auto request = hub->serializer.fromObject<ViralRequestData>(pending);
    Ref<ViralRecordData> record;
    try {
        record = request->viralRecordData();
    } catch (const DataError& error) {
        log(Level::WARNING, "del req: " + error.message());
        return false;
    }
    record->spec = _specs->getSpec<spec::ViralRequestSpec>(record->specId);
    if (!record->spec) {
        log(Level::WARNING, "del req: kind " + std::to_string(record->specId) + " is unknown");
        return false;
    }
    request->type = record->type = record->spec->requestType;

    if (record->spec->a2u && !_links->viralId.empty())
        ++clicks.fromGame;
    else if (!record->senderId.empty() && std::ranges::find(_links->ids, request->id) != _links->ids.end())
        clicks.senders.push_back(record->senderId);

    if (request->type == spec::ViralRequestSpec::INVITE)
        return true;
    constexpr double day = 86'400'000; // milliseconds
    const double age = _processes->serverNow().milliseconds - record->created_ts.milliseconds;
    if (record->created_ts.isSet() && age >= record->spec->validDurationDays * day)
        return false;
    _requests.push_back(request);
    return true;
}

void FacebookViralService::remove(const std::string& requestId)
{
    _network->deleteRequest(requestId);
    const auto found = std::ranges::find_if(_requests, [&](const auto& each) { return each->id == requestId; });
    if (found != _requests.end())
        _requests.erase(found);
}

void FacebookViralService::dismissRequest(const std::string& requestId)
{
    remove(requestId);
    _requestsLoaded->dispatch();
}

void FacebookViralService::acceptRequests(const Requests& requests)
{
    Value list = Value::list();
    for (const auto& request : requests)
        list.add(util::toObject(request));
    ask("common/acceptRequest", {{"requests", json::write(list)}}, &FacebookViralService::requestsAccepted, claimsGo);
}

void FacebookViralService::requestsAccepted(const Value& answer)
{
    bool hasGained = false;
    for (const Value& each : answer["acceptList"].items()) {
        if (const auto result = hub->serializer.fromObject<AcceptRequestResult>(each)) {
            requestAccepted(*result);
            hasGained |= result->result == AcceptRequestResult::SUCCESS;
        }
    }
    if (hasGained)
        _players->forceUpdatePlayerData();
    _requestsLoaded->dispatch();
}

void FacebookViralService::requestAccepted(const AcceptRequestResult& result)
{
    using spec::ViralRequestSpec;
    const bool isSuccess = result.result == AcceptRequestResult::SUCCESS;
    const auto kind = _specs->getSpec<ViralRequestSpec>(result.specId);
    if (kind && kind->requestType != ViralRequestSpec::SEND_KEY && kind->requestType != ViralRequestSpec::REQUEST_KEY)
        _accepted->dispatch(result);
    if (result.request)
        remove(result.request->id);
    if (isSuccess)
        return;
    log(Level::ERROR,
        "FacebookViralService::AcceptRequest - FAIL kind " + std::to_string(result.specId) + ", chips "
            + std::to_string(result.appData) + ": " + result.message);
    hub->errors->reportClientError(
        {.name = "Viral request_accept fail", .message = "", .details = Value::map({{"result_message", result.message}})});
}

void FacebookViralService::rewardRefused(const Value& answer)
{
    hub->errors->reportClientError(
        {.name = "Viral pending reward fail", .message = "", .details = Value::map({{"reward", json::write(answer)}})});
}

// Stories

void FacebookViralService::claimOpenGraphRewards()
{
    if (!_experiments->has(enums::ActiveExperiments::INCENTIVIZED_OG_ON) || _startStories->empty()
        || std::exchange(_hasClaimedStories, true))
        return;
    for (std::string_view id : util::StringUtil::split(*_startStories, ',')) {
        if (IFacebookService::isId(id))
            _network->api(std::string(id), _stories.bind(*this, &FacebookViralService::storyArrived));
    }
}

void FacebookViralService::storyArrived(const Value& story)
{
    if (IFacebookService::hasFailed(story)) {
        log(Level::WARNING, "FacebookViralService failed to retrieve action information");
        return;
    }
    for (const char* what :
        {"big_win", "bonus_game", "collection", "daily_spin", "free_spin", "level_up_spin", "tournament", "key"}) {
        if (const std::string id = story[what]["id"].textOr(""); IFacebookService::isId(id))
            _network->api(id, _stories.bind(*this, &FacebookViralService::objectArrived));
    }
}

void FacebookViralService::objectArrived(const Value& object)
{
    if (IFacebookService::hasFailed(object)) {
        log(Level::WARNING, "FacebookViralService failed to retrieve object information");
        return;
    }
    if (const Value& signedData = object["signeddata"]; !signedData.isNone())
        report("common/ogRewardClaim", {{"signedData", signedData}}, &FacebookViralService::storyRewarded);
    if (const Value& player = object["kesid"]; !player.isNone() && _profiles)
        _profiles->getPlayerProfile(player.toText(), true, "mysteryChests");
}

void FacebookViralService::storyRewarded(const Value& answer)
{
    using util::i18n::Translation;
    const bool isSuccess = answer["status"] == Value("SUCCESS");
    const std::string bundle = answer["messageTxnBundle"].textOr(""), key = answer["messageTxnKey"].textOr("");
    const std::string currency = answer["rewardType"].textOr("");
    const double amount = answer["rewardAmount"].numberOr(0);
    if (isSuccess)
        _players->forceUpdatePlayerData();
    _showPopup->tell({.title = Translation::get("Virals", isSuccess ? "ogClaimTitleCongratulations" : "ogClaimTitleSorry"),
        .message = isSuccess ? Translation::get(bundle, key, {amount, util::StringUtil::lowerCase(currency)})
                             : Translation::get(bundle, key),
        .persist = true});
}

}
