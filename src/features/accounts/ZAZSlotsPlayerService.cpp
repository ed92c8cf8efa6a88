#include "accounts/ZAZSlotsPlayerService.h"
#include "doors/Quests.h"
#include "reflect/Describe.h"
#include "server/ServiceHub.h"

namespace service {

void ZAZSlotsPlayerService::recordApplied(const Value& player)
{
    if (_quests)
        _quests->setFirstQuests(player["quests"]);
}

void ZAZSlotsPlayerService::claimBustOutChips()
{
    ask("bj/claimBustOutChips", {}, {.knowsUser = false});
}

void ZAZSlotsPlayerService::useTicket(int32_t themeId)
{
    ask("bj/useTicket", {{"themeId", themeId}}, {.knowsUser = false});
}

void ZAZSlotsPlayerService::buyTicket(int32_t themeId)
{
    ask("bj/buyTicket", {{"themeId", themeId}}, {.knowsUser = false});
}

void ZAZSlotsPlayerService::buyUnlockChest(int32_t questId)
{
    auto bought = [this](const Value& answer) {
        if (const auto response = hub->serializer.fromObject<dataModel::ChestKeyResponse>(answer))
            _unlockChestAcquired->dispatch(*response);
    };
    ask("bj/buyChestKey", {{"questId", questId}}, {.own = bought, .knowsUser = false});
}

}

void dataModel::ChestKeyResponse::describe(Describe<ChestKeyResponse>& c)
{
    c.base<PlayerResponse>();
    c.field<&ChestKeyResponse::boxKey>();
}
