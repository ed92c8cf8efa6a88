#pragma once
#include "doors/Slots.h"
#include "lobby/LobbyGridViewMediator2.h"
#include "lobby/LobbyJackpots.h"

namespace model {
class LobbyMachines;
}
namespace service {
class GameSpecService;
}

namespace mediator {

// The lobby of the slot machines that aren't on a map, sorted by level. From level 5 on it also has a home page.
class LobbySlotsViewMediator2 : public LobbyGridViewMediator2 {
    void viewLoaded() override { view().setAlpha(0); }
    void lobbyLayoutComplete() override;
    void setupList() override;
    int getLastPage() const override { return _homePageIndex; }
    void updatePageData(bool force) override;
    void layoutComplete() override;
    void onRemoveFromStage() override;

    Ref<Tile> tournamentTile() const; // none if there are no tournaments
    void onItemClick(Tile&);

    int _homePageIndex = 0;
    Ref<LobbyJackpots> _jackpots;

    Inject<Injector> _injector;
    Inject<model::LobbyMachines> _offered;
    Inject<service::GameSpecService> _specService;
    Inject<signals::command::PlaySlotsCommandSignal> _playSlots{"PlaySlotsCommandSignal"};
    Inject<BaseSignal> _startupDataLoaded{"StartupDataLoadedSignal"};
};

}
