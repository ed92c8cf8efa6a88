#pragma once
#include "games/LobbyButtonData2.h"
#include "lobby/LobbyGridView2.h"
#include "resources/ResourceRef.h"
#include "view/BaseViewMediator.h"

namespace model {
class DelayedEventsModel;
class IGameSpecs;
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}
namespace service {
class IStatsController;
class IViralService;
}
namespace sounds {
class SoundManager;
}
namespace util {
class SlotsUtil;
}
namespace view {
class PopupManager;
}

namespace mediator {

// What lobbies remember while the application runs. The slots lobby opens with its home page, whatever its last page was.
struct LobbyBookmarks : Object {
    int slotsLastPage = 0, bjLastPage = 0;
    bool hasSeenSlot = false; // the player has opened a machine before
};

// Base of all lobbies with pages of tiles. Subclasses make the list of games, this class shows its pages.
class LobbyGridViewMediator2 : public ViewMediatorOf<view::LobbyGridView2> {
public:
    using Tile = dataModel::LobbyButtonData2;
    using Tiles = std::vector<Ref<Tile>>;

protected:
    // Steps of the setup, in the order in which they are called.
    virtual void lobbyLayoutComplete() { } // before the list is made
    virtual void setupList() { } // fills _lobbyPageItemData
    virtual int getLastPage() const; // the page to open first
    virtual void updatePageData(bool force = false); // fills the tiles
    virtual void postLobbyLayoutComplete() { }

    // For subclasses
    static bool sortByLevel(const Ref<Tile>& a, const Ref<Tile>& b) { return a->minLevel < b->minLevel; }
    void promptForUnlockPurchase(const Tile&, const std::string& name); // with the premium currency; name: of the game

    // Shows a hand that points to the first tile. Pages can't be turned meanwhile.
    void startTutorial();
    void endTutorial();
    void disablePaging();
    void enablePaging();

    void refreshMenuItems(); // makes the list and its pages again
    int currentPage() const { return _currentPage; }
    int itemsPerPage() const { return _itemsPerPage; }

    void internalRegisterListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;

    Tiles _lobbyPageItemData; // in the order of the pages

    Inject<LobbyBookmarks> _bookmarks;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<util::SlotsUtil> _machines;
    Inject<view::PopupManager> _popups;
    Inject<sounds::SoundManager> _sounds;

private:
    int getItemsPerPage() const;
    void setupPages();
    void preloadIcons();
    void showPage(int page);
    void turnPage(int pages);
    void setArrowStates();
    void showArrows(bool isShown);
    int* bookmark() const; // none if this lobby doesn't remember its page

    int _currentPage = 0, _pages = 0, _itemsPerPage = 0;
    bool _isPagingOff = false;
    std::vector<resources::ResourceRef<resources::resourceTypes::TextureResource>> _icons; // being loaded

    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<resources::ResourceManager> _resources;
    Inject<service::IStatsController> _stats;
    InjectOptional<service::IViralService> _viral;
    Inject<BaseSignal> _refresh{"RefreshLobbyData"};
};

}
