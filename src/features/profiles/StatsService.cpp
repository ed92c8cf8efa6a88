#include "profiles/StatsService.h"
#include "core/StringUtil.h"
#include "display/Container.h"
#include "games/IMasterControlProgram.h"
#include "profiles/PlayerProfileResponse.h"
#include "profiles/ProfileContainerView.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "sounds/Presses.h"
#include "view/PopupManager.h"

namespace service {

using namespace dataModel;

void StatsService::postConstruct()
{
    BaseService::postConstruct();
    listen(_login->onPlayerReplaced, [this] {
        _blackjack = _slots = {};
        _jackpotWins.clear();
        _gameType.clear();
        _tab = "profile";
    });
}

// Players

void StatsService::getPlayerProfile(const std::string& userId, bool force, const std::string& tab)
{
    if (util::StringUtil::trim(userId).empty() || (!force && _popups->isModalShown()))
        return;
    if (!getVisibleProfile(userId))
        sounds::Presses::pressed(); // faces are no buttons, and the dialog only opens with the answer
    _tab = tab;
    post("common/playerProfile", {{"playerId", userId}}, &StatsService::profileArrived);
}

view::ProfileContainerView* StatsService::getVisibleProfile(std::string_view userId) const
{
    const auto open = std::ranges::find_if(_profiles,
        [userId](const auto& each) { return each && each->parent() && each->playerProfile->playerSummary->userId == userId; });
    return open == _profiles.end() ? nullptr : open->get();
}

void StatsService::profileArrived(const PlayerProfileResponse& profile)
{
    if (!profile.playerSummary)
        return;
    if (auto* open = getVisibleProfile(profile.playerSummary->userId))
        return open->parent()->setChildIndex(*open, open->parent()->numChildren() - 1);
    std::erase_if(_profiles, [](const auto& each) { return !each || !each->parent(); });
    auto dialog = make<view::ProfileContainerView>(profile, _tab);
    _profiles.emplace_back(dialog.get());
    _popups->addPopup(dialog, {.modal = false, .queueable = false});
}

void StatsService::getSocialState(const std::string& userId)
{
    post("common/social/getSocialState", userId.empty() ? Fields() : Fields{{"userId", userId}},
        // A profile sends two of these requests; the second must not cancel the first.
        &StatsService::socialStateArrived, {.isCarriedThrough = true});
}

void StatsService::socialStateArrived(const SocialStateResponse& answer)
{
    _socialState->dispatch(answer);
}

// Leaderboards

void StatsService::getMovers(const std::string& gameType)
{
    _gameType = gameType.empty() ? _mcp->getCurrentGameType() : gameType;
    if (_gameType == "MAPSLOTS") // the map has no leaderboard of its own
        _gameType = "SLOTS";
    const Fields lastHour{{"hours", 1}};
    if (_gameType == "POKER" || _gameType == "ALL")
        post("common/getAllMovers", lastHour, &StatsService::allArrived);
    else if (_gameType == "SLOTS")
        post("slots/movers", lastHour, &StatsService::slotsArrived);
    else
        post("bj/movers", lastHour, &StatsService::blackjackArrived);
}

void StatsService::getJackpotWinners()
{
    _gameType = JACKPOT_LEADERBOARD;
    post("slots/getjackpotwinners", &StatsService::jackpotsArrived);
}

void StatsService::blackjackArrived(const MoversResponse& answer)
{
    _blackjack = {answer.movers, answer.myChipGain};
    showBoard();
}

void StatsService::slotsArrived(const MoversResponse& answer)
{
    _slots = {answer.movers, answer.myChipGain};
    showBoard();
}

void StatsService::allArrived(const AllMoversResponse& answer)
{
    auto of = [&](const char* game) {
        const auto* movers = answer.moversLists.find(game);
        return Board{movers ? *movers : nullptr};
    };
    _blackjack = of("BLACKJACK");
    _slots = of("SLOTS");
    showBoard();
}

void StatsService::jackpotsArrived(const Value& answer)
{
    _jackpotWins.clear();
    for (const Value& each : answer["winners"].items()) {
        if (auto win = hub->serializer.fromObject<event::playerEvents::JackpotWin>(each))
            _jackpotWins.push_back(std::move(win));
    }
    showBoard();
}

void StatsService::showBoard()
{
    constexpr const char* dialog = "LeaderBoardDialogView";
    if (_gameType.empty()) // the player has closed it before the answer came
        return;
    if (_popups->isOpen(dialog))
        boardChanged.dispatch();
    else if (!_popups->isModalShown())
        _popups->open(dialog, {.modal = false});
}

}
