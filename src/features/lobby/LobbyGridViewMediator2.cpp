#include "lobby/LobbyGridViewMediator2.h"
#include "core/IStatsController.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "doors/Sharing.h"
#include "doors/Unlocks.h"
#include "games/IMasterControlProgram.h"
#include "games/SlotsLobbyModel.h"
#include "lobby/LobbyButton2.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IDelayedEvent.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureResource.h"
#include "server/DelayedEventsModel.h"
#include "server/ExperimentModel.h"
#include "sounds/SoundManager.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"

namespace mediator {

using display::EventType;
using ui::controls::LobbyButton2;

namespace {

constexpr int MAX_ITEMS_PER_ROW = 4;

}

void LobbyGridViewMediator2::internalRegisterListeners()
{
    addButtonListeners("leftPageButton", [this] { turnPage(-1); });
    addButtonListeners("rightPageButton", [this] { turnPage(1); });
    listen(_popups->onShowModalPopup, [this] { showArrows(false); });
    listen(_popups->onHideModalPopup, &LobbyGridViewMediator2::setArrowStates);
    listen(*_refresh, &LobbyGridViewMediator2::refreshMenuItems);
    listen(_player->onLevelChanged, &LobbyGridViewMediator2::refreshMenuItems); // a gift of experience may open machines
    if (auto* grid = getControl("gridContainer")) {
        using display::Gestures;
        view().stage()->gestures().swipe(
            *grid, 1, Gestures::Left | Gestures::Right, bind([this](Point way) { turnPage(way.x > 0 ? -1 : 1); }));
    }
    BaseViewMediator::internalRegisterListeners();
}

void LobbyGridViewMediator2::layoutComplete()
{
    _itemsPerPage = getItemsPerPage();
    for (int i = 0; i < getControlGroupLength("lobbyButton"); ++i) {
        if (auto* tile = getFromGroup<LobbyButton2>("lobbyButton", i))
            tile->setData(nullptr, true);
    }
    lobbyLayoutComplete();
    setupList();
    setupPages();
    preloadIcons();
    _currentPage = std::clamp(getLastPage(), 0, std::max(0, _pages - 1)); // the list may have become shorter
    updatePageData(true);
    postLobbyLayoutComplete();
    _delayedEvents->processDelayedEvents(dataModel::event::FLAG_ONENTERLOBBY);
    if (_viral)
        _viral->claimOpenGraphRewards();
}

void LobbyGridViewMediator2::onRemoveFromStage()
{
    endTutorial();
    _icons.clear();
}

// Pages

int LobbyGridViewMediator2::getItemsPerPage() const
{
    return getControlGroupLength("lobbyButtonRow") * MAX_ITEMS_PER_ROW;
}

void LobbyGridViewMediator2::setupPages()
{
    _pages = _itemsPerPage > 0 ? (int(_lobbyPageItemData.size()) + _itemsPerPage - 1) / _itemsPerPage : 0;
    auto* indicators = getLayoutGroup("pageIndicatorContainer");
    const int before = indicators ? indicators->numChildren() : 0, now = _pages > 1 ? _pages : 0;
    if (now == before || !indicators)
        return;
    const double apart = (indicators->width() + indicators->gap()) / std::max(1, before);
    indicators->setWidth(apart * std::max(1, now) - indicators->gap());
    indicators->removeChildren(0, -1, true);
    for (int i = 0; i < now; ++i)
        view().instantiateStyle("pageIndicatorButton", indicators, false, false);
    indicators->invalidate();
    if (auto* group = getLayoutGroup("navButtonsGroup", true))
        group->invalidate();
}

void LobbyGridViewMediator2::showPage(int page)
{
    _currentPage = page;
    updatePageData();
}

void LobbyGridViewMediator2::turnPage(int pages)
{
    const int page = _currentPage + pages;
    if (_isPagingOff || page < 0 || page >= _pages)
        return;
    _sounds->playSoundFromList("UI_Global_Slots_PageChange");
    showPage(page);
}

void LobbyGridViewMediator2::updatePageData(bool force)
{
    const size_t first = size_t(_currentPage) * size_t(_itemsPerPage);
    for (int i = 0; i < _itemsPerPage; ++i) {
        const Ref<Tile> data = first + size_t(i) < _lobbyPageItemData.size() ? _lobbyPageItemData[first + size_t(i)] : nullptr;
        if (data)
            data->buttonIndex = uint32_t(i);
        if (auto* tile = getFromGroup<LobbyButton2>("lobbyButton", i))
            tile->setData(data, force);
    }
    setArrowStates();
    if (int* page = bookmark())
        *page = _currentPage;
}

void LobbyGridViewMediator2::setArrowStates()
{
    showArrows(_pages > 1 && !_popups->isModalShown());
    if (_pages <= 1)
        return;
    if (auto* indicators = getLayoutGroup("pageIndicatorContainer")) {
        for (int i = 0; i < indicators->numChildren(); ++i) {
            if (auto* indicator = dynamic_cast<kit::Button*>(indicators->childAt(i))) {
                indicator->setSelected(i == _currentPage);
                indicator->setEnabled(!_isPagingOff);
            }
        }
    }
    if (auto* left = getButton("leftPageButton"))
        left->setEnabled(!_isPagingOff && _currentPage > 0);
    if (auto* right = getButton("rightPageButton"))
        right->setEnabled(!_isPagingOff && _currentPage < _pages - 1);
}

void LobbyGridViewMediator2::showArrows(bool isShown)
{
    for (const char* id : {"leftPageButton", "rightPageButton"})
        setShown(id, isShown);
}

void LobbyGridViewMediator2::disablePaging()
{
    _isPagingOff = true;
    setArrowStates();
}

void LobbyGridViewMediator2::enablePaging()
{
    _isPagingOff = false;
    setArrowStates();
}

int* LobbyGridViewMediator2::bookmark() const
{
    return _mcp->isCurrentStateBlackjack() ? &_bookmarks->bjLastPage
        : _mcp->isCurrentStateSlots()      ? &_bookmarks->slotsLastPage
                                           : nullptr;
}

int LobbyGridViewMediator2::getLastPage() const
{
    const int* page = bookmark();
    return page ? *page : 0;
}

void LobbyGridViewMediator2::refreshMenuItems()
{
    setupList();
    setupPages(); // from some level on there is one more
    _currentPage = std::clamp(_currentPage, 0, std::max(0, _pages - 1));
    updatePageData(true);
}

// Icons

// Loads the icons of all pages in advance and keeps them for a while, so that the next pages appear at once.
void LobbyGridViewMediator2::preloadIcons()
{
    using resources::resourceTypes::TextureResource;
    constexpr double kept = 60; // seconds
    for (const Ref<Tile>& tile : _lobbyPageItemData) {
        if (tile->lobbyIcon.empty())
            tile->lobbyIcon = model::SlotsLobbyModel::staticIcon(tile->theme());
        const size_t index = _icons.size();
        _icons.push_back(_resources->loadResource<TextureResource>(tile->lobbyIcon,
            {.priority = net::Priority::Low, .decorate = tile->lobbyIcon.find("://") == std::string::npos, .ttl = kept},
            bind([this, index] { later(0, [this, index] { _icons[index].reset(); }); })));
    }
}

void LobbyGridViewMediator2::promptForUnlockPurchase(const Tile& tile, const std::string& name)
{
    _stats->event(
        {"Dialog", "dialog_opened", "theme_unlock", std::to_string(tile.themeId())}, toUint32(_player->getThemeUnlockPrice()));
    _popups->open<view::MakeUnlockThemeView>(
        "UnlockThemeView", {.queueable = false}, name, tile.themeId(), tile.highLimit, tile.lobbyIcon);
}

// Tutorial

void LobbyGridViewMediator2::startTutorial()
{
    auto* pointer = getControl("tutorialKes");
    const auto* tile = getControlFromGroup("lobbyButton", 0);
    const auto* grid = getControl("gridContainer");
    if (!pointer || !tile || !grid || !pointer->parent())
        return;
    const Point corner = tile->toStage({});
    const Point place = pointer->parent()->fromStage(
        {corner.x + 0.75 * tile->width() * grid->scaleX(), corner.y + 0.6 * tile->height() * grid->scaleY()});
    pointer->setX(place.x);
    pointer->setY(place.y);
    pointer->setVisible(true);
    setContextValue("tutorialActive", "true");
    disablePaging();
}

void LobbyGridViewMediator2::endTutorial()
{
    setShownIfThere("tutorialKes", false);
    setContextValue("tutorialActive", "false");
    enablePaging();
}

}
