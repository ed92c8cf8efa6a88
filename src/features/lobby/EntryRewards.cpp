#include "base/Error.h"
#include "core/ProgressTrackerModel.h"
#include "doors/Rewards.h"
#include "doors/Sharing.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "lobby/DisplayLobbyCommand.h"
#include "lobby/LobbyUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/RewardNews.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "reflect/PropertyRef.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace command::lobby {

using namespace dataModel;
using enums::GameType;

void EntryRewards::openSubscriptions()
{
    for (const auto& reward : std::vector(_player->pendingRewards)) {
        if (auto* subscription = dynamic_cast<const PlayerSubscriptionPendingReward*>(reward.get()))
            _news->show(*subscription);
    }
}

void EntryRewards::openChallenges()
{
    for (const auto& reward : std::vector(_player->pendingRewards)) {
        if (auto* mission = dynamic_cast<const MissionPendingReward*>(reward.get()); mission && !_news->hasShown(*mission))
            _news->show(*mission);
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
            _popups->open<view::MakeRewardView>(classSimpleName(*link), {.queueable = false, .persist = true}, *link);
        else {
            if (_viral)
                _viral->acceptPendingReward(*link, true);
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

bool EntryRewards::isOpenMachine(int32_t specId) const
{
    const auto machine = _machines->getStartupDataSlotsSpec(specId);
    return machine && _machines->isAvailable(*machine) && !_machines->isLocked(*machine);
}

bool EntryRewards::follow(const AppLinkPendingReward& link)
{
    const Extras& extras = *link.appLinkData->extras;
    const bool isVideoPoker = extras.game == GameType::VIDEOPOKER;
    const bool isOpen = isVideoPoker
        || ((extras.game == GameType::SLOTS || extras.game == GameType::BLACKJACK) && _player->isSpecUnlocked(extras.theme))
        || (extras.game == GameType::SLOTS && isOpenMachine(extras.theme));
    if (extras.theme == 0 || !isOpen || !_mcp->isCurrentStateLobby()) // nobody is taken out of a game
        return false;
    _games->showLoading(model::ProgressTrackerData::TOTAL_PROGRESS_SLOTS, model::ProgressTrackerData::TOTAL_LOAD_PROGRESS_SLOTS);
    const auto table = extras.game == GameType::BLACKJACK ? _specs->getSpec("TableSpec", extras.theme) : nullptr;
    const std::string theme = table ? PropertyRef(table->exactClass(), "themeName").get(*table).textOr("") : "";
    const bool isThere = extras.game == GameType::BLACKJACK ? !theme.empty() && _games->launch(extras.game, 0, theme)
                                                            : _games->launch(extras.game, extras.theme);
    if (!isThere)
        _hideLoading->dispatch();
    return isThere;
}

}
