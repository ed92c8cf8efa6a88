#include "lobby/LobbySlotsViewMediator2.h"
#include "doors/Tournaments.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsLobbyModel.h"
#include "games/SlotsUtil.h"
#include "lobby/HomePage.h"
#include "lobby/LobbyMachines.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "server/GameSpecService.h"
#include "sounds/SoundManager.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace mediator {

void LobbySlotsViewMediator2::lobbyLayoutComplete()
{
    localProcessManager().tweens.add("fadeIn", Tween::to(view(), 1, {{"alpha", 1}}));
}

void LobbySlotsViewMediator2::layoutComplete()
{
    LobbyGridViewMediator2::layoutComplete();
    constexpr int staleAfter = 30; // minutes
    // A link may have led on to a machine already, whose data is on the way: this request would take its place.
    if (_mcp->isCurrentStateLobby() && _specService->minutesSinceLastStartupDataLoad() > staleAfter) {
        listenOnce(*_startupDataLoaded, &LobbySlotsViewMediator2::refreshMenuItems);
        _specService->loadStartupData();
    }
}

void LobbySlotsViewMediator2::onRemoveFromStage()
{
    LobbyGridViewMediator2::onRemoveFromStage();
    if (auto jackpots = std::exchange(_jackpots, nullptr))
        jackpots->dispose();
}

void LobbySlotsViewMediator2::setupList()
{
    _lobbyPageItemData = _offered->tiles();
    for (const Ref<Tile>& tile : _lobbyPageItemData)
        tile->onClick = bind(&LobbySlotsViewMediator2::onItemClick);
    if (!_jackpots)
        _jackpots = _injector->make<LobbyJackpots>();
    _jackpots->follow(_lobbyPageItemData);

    constexpr int32_t firstHomePageLevel = 5;
    if (_player->level() < firstHomePageLevel)
        return;
    const auto last = _player->lastGame ? _player->getLastNonTournamentSlot() : nullptr;
    const HomePage home(_lobbyPageItemData, tournamentTile(), {.level = _player->level(), .lastMachine = last ? last->id : 0},
        size_t(itemsPerPage()));
    _homePageIndex = home.placeInto(_lobbyPageItemData, _experiments->has(enums::ActiveExperiments::SHOW_HOME_PAGE_INLINE_ON));
}

Ref<LobbySlotsViewMediator2::Tile> LobbySlotsViewMediator2::tournamentTile() const
{
    if (!_injector->has<view::MakeTournamentBuyInView>("TournamentBuyInDialogView"))
        return nullptr;
    constexpr int32_t tournamentTheme = 99999;
    auto tile = make<Tile>();
    tile->setTheme("SlotsTournament", tournamentTheme);
    tile->isTournament = true;
    tile->minLevel = _specs->settings().slotsTournamentMinLevel;
    tile->lobbyIcon = model::SlotsLobbyModel::staticIcon(tile->theme());
    tile->onClick = const_cast<LobbySlotsViewMediator2*>(this)->bind(&LobbySlotsViewMediator2::onItemClick);
    return tile;
}

// Shows new players where to tap.
void LobbySlotsViewMediator2::updatePageData(bool force)
{
    constexpr int32_t lastTutorialLevel = 3;
    if (_player->level() <= lastTutorialLevel && _player->xp() == 0 && !_bookmarks->hasSeenSlot && currentPage() == 0)
        startTutorial();
    else
        endTutorial();
    LobbyGridViewMediator2::updatePageData(force);
}

void LobbySlotsViewMediator2::onItemClick(Tile& tile)
{
    if (tile.locked)
        return promptForUnlockPurchase(tile, tile.name.get());
    if (tile.isTournament)
        return _popups->open<view::MakeTournamentBuyInView>("TournamentBuyInDialogView", {}, _mcp->getCurrentGameType());
    view().setTouchable(false);
    _sounds->stopBackgroundFx();
    _sounds->stopMusic();
    _bookmarks->hasSeenSlot = true;
    _playSlots->dispatch(tile.themeId());
    _mcp->setState(model::MasterControlProgram::STATE_SLOTS_GAME);
}

}
