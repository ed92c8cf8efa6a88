#pragma once
#include "games/LobbyButtonData2.h"
#include "lobby/LobbyGridView2.h"
#include "resources/ResourceRef.h"
#include "view/BaseViewMediator.h"

namespace dataModel::spec {
struct SlotMachineSpec;
}
namespace model {
class DelayedEventsModel;
class IGameSpecs;
class IMasterControlProgram;
class SlotsLobbyModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class IViralService;
class StatsController;
}
namespace util {
class SlotsUtil;
}
namespace view {
class PopupManager;
}

namespace mediator {

// What grids remember as long as the application runs: the page on which each was left.
struct LobbyBookmarks : Object {
    int slotsLastPage = 0, bjLastPage = 0;
    bool hasSeenSlot = false; // the player knows how to open a machine
};

// The base of all lobbies with pages of tiles: each makes the list of its games, and this turns the pages.
class LobbyGridViewMediator2 : public ViewMediatorOf<view::LobbyGridView2> {
public:
    using Tile = dataModel::LobbyButtonData2;
    using Tiles = std::vector<Ref<Tile>>;

protected:
    // What a lobby has to say, in the order in which it is asked.
    virtual void lobbyLayoutComplete() { } // there is no list yet
    virtual void setupList() { } // into _lobbyPageItemData
    virtual int getLastPage() const; // on which it opens: the bookmark
    virtual void updatePageData(bool force = false); // fills the tiles
    virtual void postLobbyLayoutComplete() { }

    // For their lists.
    void addSlotsToLobby(const std::vector<Ref<const dataModel::spec::SlotMachineSpec>>&, const Callback<Tile&>& onClick);
    static bool sortByLevel(const Ref<Tile>& a, const Ref<Tile>& b) { return a->minLevel < b->minLevel; }
    void promptForUnlockPurchase(const Tile&); // with the premium currency

    // A hand that points to the first tile. Nobody turns pages meanwhile.
    void startTutorial();
    void endTutorial();
    void disablePaging();
    void enablePaging();

    void refreshMenuItems(); // the list anew; as many pages as before
    int currentPage() const { return _currentPage; }
    int itemsPerPage() const { return _itemsPerPage; }

    void internalRegisterListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;

    Tiles _lobbyPageItemData; // page after page

    Inject<LobbyBookmarks> _bookmarks;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<util::SlotsUtil> _machines;
    Inject<view::PopupManager> _popups;

private:
    int getItemsPerPage() const;
    void setupPages();
    void preloadIcons();
    void showPage(int page);
    void turnPage(int pages);
    void setArrowStates();
    void showArrows(bool isShown);
    int* bookmark() const; // none in lobbies that have none

    int _currentPage = 0, _pages = 0, _itemsPerPage = 0;
    bool _isPagingOff = false;
    std::vector<resources::ResourceRef<resources::resourceTypes::TextureResource>> _icons; // that are on their way

    Inject<std::string> _appVersion{"appVersion"};
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::SlotsLobbyModel> _pictures;
    Inject<service::StatsController> _stats;
    InjectOptional<service::IViralService> _viral;
    Inject<BaseSignal> _refresh{"RefreshLobbyData"};
};

}
