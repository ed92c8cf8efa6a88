#pragma once
#include "map/LobbyMapSlotsView.h"
#include "map/MapProgress.h"

namespace dataModel::spec {
struct SlotsMapSpec;
}
namespace model {
class IGameSpecs;
class ZAZSlotsPlayerModel;
}
namespace service {
class ICollectionsAwardService;
class IPlayerService;
}
namespace util {
class SlotsUtil;
}
namespace view {
class PopupManager;
}

namespace mediator {

class MapScroll;

// The player's progress on the map: lights up castles that were reached since the last visit, moves the player's marker there,
// and opens the next harbour when the player has enough torches.
class MapJourney : public Scoped {
public:
    MapJourney(view::LobbyMapSlotsView&, MapScroll&);
    // `outdated` is called when the torches have changed, so that update() is due.
    void setUp(const dataModel::spec::SlotsMapSpec&, Callback<> outdated);

    void update(); // shows the current progress; newly reached castles stay dark until showNews()
    void showNews(double delay = 0); // lights up new castles; if there are none, asks the server whether a collection is complete
    void resetPlayerPosition(); // hides all markers

    const MapProgress& progress() const { return _progress; }
    bool isComingSoon(int32_t machineSpecId) const;
    bool isOpen(int32_t machineSpecId) const; // the player may go in

    // What the player still needs to open a machine.
    struct Missing {
        int32_t torches = 0;
        std::string finds; // a sentence about the first incomplete collection before it; empty: all are complete
    };
    Missing missingFor(size_t machine) const;
    bool needsTorches() const; // the next harbour does; others would only be changed into a few chips

    // True if the collectible is a prize of this map, not a piece of a machine's collection.
    bool collectibleAwarded(int32_t collectibleSpecId);
    void mapTicketReceived(); // opens the next harbour if this was the last missing torch
    void showTorchesOf(size_t machine, double seconds); // scrolls there
    void returnToPlayer(); // scrolls back to the player's marker

private:
    void postConstruct() override;
    void playerLoaded();
    FrameClock& clock() override { return _view.clock(); }

    int32_t torches() const;
    int32_t torchesNeeded(int32_t machineSpecId) const;
    int32_t torchesNeededCollectible(int32_t collectibleSpecId) const;
    bool hasEnoughTorchesCollectible(int32_t collectibleSpecId) const; // for the machine after it
    int32_t torchesToSpec(int32_t count) const;
    int32_t torchesToCollectibleSpec(int32_t count) const;
    bool hasCompleteCollection(int32_t machineSpecId) const;
    bool extraOrMissingTorches(); // false: exactly as many as the next harbour needs
    int castlesOfMachine() const;

    MapProgress::Map currentMap() const;
    MapProgress::Machine machine(int32_t specId) const;
    void showCastle(int32_t index, const MapProgress::Castle&);
    void playAt(int32_t castle, const char* animation, Callback<> complete = {});
    void scrollToCastle(int32_t index, double seconds);
    void placeMarker(int32_t castle);
    void walkTo(int32_t castle, double seconds);
    void playProgressPopAnimations();
    void checkForLevelComplete();
    void playLevelComplete(int32_t collectibleSpecId, Callback<> complete = {});
    void afterDialogs(Callback<> next);
    void flyToTray(int32_t collectibleSpecId, size_t machine);

    view::LobbyMapSlotsView& _view;
    MapScroll& _scroll;
    Ref<const dataModel::spec::SlotsMapSpec> _spec;
    Callback<> _outdated;
    MapProgress _progress;
    int32_t _torches = 0; // torches at the last update
    bool _isShowingNews = false;
    std::vector<int32_t> _pops; // castles that still have to light up
    std::vector<Point> _markerPlaces;
    Ref<Animation> _walk;
    Scope _popping; // animations in progress, cancelled by update()

    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _purse;
    Inject<util::SlotsUtil> _machines;
    Inject<view::PopupManager> _popups;
    InjectOptional<service::ICollectionsAwardService> _awards;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
};

}
