#include "base/Error.h"
#include "command/lobby/DisplayLobbyCommand.h"
#include "enums/GameType.h"
#include "model/IGameSpecs.h"
#include "model/MasterControlProgram.h"
#include "model/ProgressTrackerModel.h"
#include "model/ZAZSlotsPlayerModel.h"
#include "reflect/PropertyRef.h"
#include "service/IViralService.h"
#include "util/LobbyUtil.h"
#include "view/Makers.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace command::lobby {

using namespace dataModel;
using enums::GameType;

void EntryRewards::show(const PendingReward& reward, const view::PopupSettings& settings)
{
    if (auto* make = _injector->find<view::MakeRewardView>(classSimpleName(reward)))
        _popups->addPopup((*make)(reward), settings);
}

void EntryRewards::open()
{
    openChallenges();
    openSubscriptions();
}

void EntryRewards::openSubscriptions()
{
    for (const auto& reward : std::vector(_player->pendingRewards)) {
        if (classSimpleName(*reward) == "PlayerSubscriptionPendingReward")
            show(*reward, {.queueable = false});
    }
}

void EntryRewards::openChallenges()
{
    for (const auto& reward : std::vector(_player->pendingRewards)) {
        auto* mission = dynamic_cast<const MissionPendingReward*>(reward.get());
        if (!mission)
            continue;
        if (_player->missionData)
            _player->missionData->activeMissions.remove(mission->missionId);
        const auto spec = _specs->getSpec("MissionSpec", toInt32(mission->specId));
        if (!spec)
            continue;
        const Value tags = PropertyRef(spec->exactClass(), "tags").get(*spec);
        auto isTagged = [&](std::string_view tag) {
            return std::ranges::any_of(tags.items(), [&](const Value& each) { return each == tag; });
        };
        if (const bool isMaster = isTagged("DAILY_MASTER"); isMaster || isTagged("DAILY"))
            show(*reward, {.modal = false, .queueable = false, .persist = isMaster});
    }
}

bool EntryRewards::followAppLinks()
{
    bool isInGame = false;
    for (const auto& reward : std::vector(_player->pendingRewards)) {
        auto* link = dynamic_cast<const AppLinkPendingReward*>(reward.get());
        if (!link)
            continue;
        if (link->grantable)
            show(*link, {.queueable = false, .persist = true});
        else {
            if (_viral)
                _viral->acceptPendingReward(*link);
            _player->removePendingReward(*link);
        }
        const Extras* extras = link->appLinkData ? link->appLinkData->extras.get() : nullptr;
        if (!extras)
            continue;
        if (extras->startLocation == Extras::IN_GAME)
            isInGame = follow(*link);
        else if (extras->startLocation == Extras::LOBBY && *_product == enums::Product::CASINO) {
            for (const std::string& game :
                {GameType::SLOTS, GameType::BLACKJACK, GameType::POKER, GameType::VIDEOPOKER, GameType::KENO, GameType::BINGO}) {
                if (extras->game == game)
                    _mcp->setState(util::LobbyUtil::getLobbyState(game));
            }
        }
    }
    return isInGame;
}

bool EntryRewards::follow(const AppLinkPendingReward& link)
{
    const Extras& extras = *link.appLinkData->extras;
    const bool isVideoPoker = extras.game == GameType::VIDEOPOKER;
    const bool isOpen = isVideoPoker
        || ((extras.game == GameType::SLOTS || extras.game == GameType::BLACKJACK) && _player->isSpecUnlocked(extras.theme));
    if (extras.theme == 0 || !isOpen)
        return false;
    _games->showLoading(model::ProgressTrackerData::TOTAL_PROGRESS_SLOTS, model::ProgressTrackerData::TOTAL_LOAD_PROGRESS_SLOTS);
    if (extras.game != GameType::BLACKJACK)
        return _games->launch(extras.game, extras.theme);
    const auto table = _specs->getSpec("TableSpec", extras.theme);
    const std::string theme = table ? PropertyRef(table->exactClass(), "themeName").get(*table).textOr("") : "";
    return !theme.empty() && _games->launch(extras.game, 0, theme);
}

}
