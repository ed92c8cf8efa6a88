#include "lobby/SoloGames.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "texts/Translation.h"

namespace view {

std::string nameOfGame(int32_t id, const std::string& themeName)
{
    return util::i18n::Translation::forceGet("Lobby", "name_" + std::to_string(id)).value_or(themeName);
}

SoloLobbyView::SoloLobbyView(std::string viewLayoutUrl)
    : LobbyGridView2(std::move(viewLayoutUrl))
{
    _showActivity = false;
    _viewContext.set("numTiles", 0);
}

}

namespace mediator {

void SoloLobbyMediator::viewLoaded()
{
    view().setAlpha(0);
}

void SoloLobbyMediator::lobbyLayoutComplete()
{
    localProcessManager().tweens.add("fadeIn", Tween::to(view(), 1, {{"alpha", 1}}));
}

void SoloLobbyMediator::updatePageData(bool force)
{
    const int first = currentPage() * itemsPerPage();
    setContextValue("numTiles", std::clamp(int(_lobbyPageItemData.size()) - first, 0, itemsPerPage()));
    for (int place = 0; place < itemsPerPage(); ++place) {
        const size_t index = size_t(first + place);
        const Tile* tile = index < _lobbyPageItemData.size() ? _lobbyPageItemData[index].get() : nullptr;
        setContextText("tileName" + std::to_string(place), tile ? view::nameOfGame(tile->specId(), tile->themeName()) : "");
        setContextText("tileNote" + std::to_string(place),
            tile ? util::i18n::Translation::forceGet("Lobby", "about_" + std::to_string(tile->specId())).value_or("") : "");
    }
    LobbyGridViewMediator2::updatePageData(force);
}

void SoloLobbyMediator::add(
    int32_t id, const std::string& theme, const std::string& name, int32_t minLevel, const std::string& icons)
{
    auto tile = make<Tile>();
    tile->setTheme(theme, id, id, name);
    tile->minLevel = minLevel;
    tile->locked = _player->isSpecLocked(id, minLevel);
    tile->lobbyIcon = icons + theme + ".png";
    tile->isActive = true;
    tile->onClick = bind(&SoloLobbyMediator::open);
    _lobbyPageItemData.push_back(std::move(tile));
}

void SoloLobbyMediator::open(Tile& tile)
{
    if (tile.locked)
        promptForUnlockPurchase(tile, view::nameOfGame(tile.specId(), tile.themeName()));
    else
        enter(tile);
}

}
