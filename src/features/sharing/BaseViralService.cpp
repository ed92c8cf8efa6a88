#include "sharing/BaseViralService.h"
#include "base/Log.h"
#include "core/ObjectWriter.h"
#include "data/Json.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include <algorithm>

namespace service {

namespace {

constexpr const char* ACCEPT = "common/acceptReward";

}

void BaseViralService::postConstruct()
{
    repeatsRequests = true; // if an answer gets lost, the server repeats it, but pays only once
    BasePlayerService::postConstruct();
    listen(_login->onLogout, [this] { forgetPlayer(); });
}

void BaseViralService::forgetPlayer()
{
    _waiting.clear();
}

void BaseViralService::onRefusal(const std::string& path, const dataModel::Response& response)
{
    BasePlayerService::onRefusal(path, response);
    if (path == ACCEPT) {
        const auto refusal = make<dataModel::AcceptPendingRewardResult>(); // without a reward: none was given
        refusal->result = dataModel::AcceptPendingRewardResult::FAIL;
        _result->dispatch(*refusal);
    }
    _players->forceUpdatePlayerData(); // brings back the rewards that the player has tried to take
}

void BaseViralService::start()
{
    BasePlayerService::start();
    goOnLater();
}

void BaseViralService::line(Place place, std::function<void()> send)
{
    if (!halt && !isProcessing() && _waiting.empty())
        send();
    else if (place == Next)
        _waiting.push_front(std::move(send));
    else
        _waiting.push_back(std::move(send));
}

void BaseViralService::goOn()
{
    if (halt || isBusy() || _waiting.empty())
        return;
    auto send = std::move(_waiting.front());
    _waiting.pop_front();
    send();
}

// Rewards

void BaseViralService::acceptPendingRewardClaims(const Claims& claims)
{
    Value list = Value::list();
    for (const Claim& claim : claims)
        list.add(claim.data());
    ask(ACCEPT, {{"pendindRewardClaims", json::write(list)}, {"newHandler", true}}, &BaseViralService::rewardsAccepted, claimsGo,
        {.isQuiet = std::ranges::all_of(claims, &Claim::isAutomatic)});
}

void BaseViralService::claimTournamentBounty(const PendingReward& reward)
{
    ask("common/claimTournamentBounty", {{"pendindRewardClaim", json::write(Claim(reward, Claim::FLOATER).data())}},
        &BaseViralService::bountyClaimed);
}

void BaseViralService::claimTournamentBountyGiftOffer(uint32_t giftId)
{
    ask("common/claimTournamentBounty", {{"begObject", giftId}, {"source", Claim::FLOATER}}, &BaseViralService::bountyClaimed);
}

void BaseViralService::rejectPendingRewards(const PendingRewards& rewards)
{
    Value list = Value::list();
    for (const auto& reward : rewards) {
        Value plain = util::toObject(reward);
        plain.set("rewardType", reward->rewardType());
        plain.set("_type", reward->rewardType());
        list.add(std::move(plain));
    }
    report("common/rejectReward", {{"pendingRewards", json::write(list)}}, [] {});
}

void BaseViralService::rewardsAccepted(const Value& answer)
{
    bool hasGained = false;
    for (const Value& each : answer.items()) {
        const auto result = hub->serializer.fromObject<dataModel::AcceptPendingRewardResult>(each);
        if (!result)
            break;
        if (result->result == dataModel::AcceptPendingRewardResult::SUCCESS)
            hasGained = true;
        else {
            log(Level::ERROR, "Viral pending reward fail " + json::write(each));
            rewardRefused(answer);
        }
        _result->dispatch(*result);
    }
    if (hasGained)
        _players->forceUpdatePlayerData();
}

}
