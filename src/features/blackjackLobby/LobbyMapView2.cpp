#include "Kernel.h"
#include "blackjackLobby/BlackjackLobbyModel.h"
#include "core/ConsoleModel.h"
#include "doors/Blackjack.h"
#include "doors/Tournaments.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsLobbyModel.h"
#include "lobby/LobbyGridViewMediator2.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "server/ExperimentModel.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace view {

// The lobby page with the themes of the blackjack tables.
class LobbyMapView2 : public LobbyGridView2 {
public:
    LobbyMapView2()
        : LobbyGridView2("lobbyMapViewLayout2.json")
    {
        _showActivity = false;
    }
};

}

namespace mediator {

using dataModel::spec::TableSpec;
using model::MasterControlProgram;

namespace {

constexpr const char *lesson = "BlackjackTutorial", *tournament = "BlackjackTournament";

}

// Shows a tile for each theme. The first tile is the tutorial for new players, and the tournament for all others.
class LobbyMapViewMediator2 : public LobbyGridViewMediator2 {
    void onAddedToStage() override { _lobby->clearSelectedTheme(); }
    void viewLoaded() override { view().setAlpha(0); }

    void lobbyLayoutComplete() override { localProcessManager().tweens.add("fadeIn", Tween::to(view(), 1, {{"alpha", 1}})); }

    void setupList() override
    {
        _lobbyPageItemData.clear();
        const bool knowsTheGame = _player->completedBlackjackTutorial();
        constexpr int32_t lessonsTheme = 99999;
        for (const auto& table : _specs->getSpecs<TableSpec>()) {
            const auto isThere = [&](const Ref<Tile>& tile) { return tile->theme() == table->theme(); };
            if (table->tournament || std::ranges::any_of(_lobbyPageItemData, isThere))
                continue;
            const int32_t themeId = int32_t(table->themeId);
            const auto theme = _specs->getSpec<dataModel::spec::Theme>(themeId);
            Tile& tile = add(table->theme(), themeId, table->id, theme ? theme->name() : table->themeName());
            if (theme)
                tile.name = theme->theme;
            tile.minLevel = table->minLevel;
            tile.highLimit = table->highLimit;
            tile.locked = _player->isThemeLocked(themeId, table->minLevel);
        }
        std::ranges::stable_sort(_lobbyPageItemData, sortByLevel);
        if (knowsTheGame && !_injector->has<view::MakeTournamentBuyInView>("TournamentBuyInDialogView"))
            return;
        Tile& first = knowsTheGame ? add(tournament, 0) : add(lesson, lessonsTheme);
        first.isTournament = knowsTheGame;
        first.minLevel = knowsTheGame ? _specs->settings().blackJackTournamentMinLevel : 0;
        std::ranges::rotate(_lobbyPageItemData, _lobbyPageItemData.end() - 1);
    }

    Tile& add(const std::string& theme, int32_t themeId, int32_t specId = 0, const std::string& name = {})
    {
        auto tile = make<Tile>();
        tile->setTheme(theme, themeId, specId, name);
        tile->isBJ = true;
        tile->lobbyIcon = model::SlotsLobbyModel::staticIcon(tile->theme());
        tile->onClick = bind(&LobbyMapViewMediator2::onItemClick);
        _lobbyPageItemData.push_back(tile);
        return *tile;
    }

    void updatePageData(bool force) override
    {
        if (!_player->completedBlackjackTutorial() && currentPage() == 0)
            startTutorial();
        else
            endTutorial();
        LobbyGridViewMediator2::updatePageData(force);
    }

    void onItemClick(Tile& tile)
    {
        if (tile.theme() == lesson) {
            view().setTouchable(false);
            _sitAtTheme->dispatch({});
            return _mcp->setState(MasterControlProgram::STATE_BLACKJACK_TUTORIAL);
        }
        if (tile.isTournament)
            return _popups->open<view::MakeTournamentBuyInView>("TournamentBuyInDialogView", {}, _mcp->getCurrentGameType());
        if (tile.locked)
            return promptForUnlockPurchase(tile, tile.name.get());
        const auto table = _specs->getSpec<TableSpec>(tile.specId());
        _lobby->setSelectedTheme(table ? table->themeName() : tile.themeName(), tile.themeId());
        _sitAtTheme->dispatch(_lobby->selectedTheme());
        _mcp->setState(MasterControlProgram::STATE_BLACKJACK_GAME);
    }

    Inject<Injector> _injector;
    Inject<model::BlackjackLobbyModel> _lobby;
    Inject<signals::command::SitAtThemeCommandSignal> _sitAtTheme;
};

}

namespace features {

void installBlackjackGrid(Kernel& k)
{
    k.injector.value(view::MakeView([] { return make<view::LobbyMapView2>(); }), "LobbyMapView2");
    k.mediators.map<view::LobbyMapView2, mediator::LobbyMapViewMediator2>();
}

}
