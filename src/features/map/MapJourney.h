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

// The player's way along the coast: castles come alight one after the other, the marker walks there, and at its end a harbour
// opens, once there are the torches for it.
class MapJourney : public Scoped {
public:
    MapJourney(view::LobbyMapSlotsView&, MapScroll&);
    void setUp(const dataModel::spec::SlotsMapSpec&, Callback<> outdated); // something has come: update() is due

    void update(); // to what the player has now; what is new stays dark
    void showNews(double delay = 0); // lights it up, or asks whether the harbour is complete
    void resetPlayerPosition(); // nobody stands anywhere

    const MapProgress& progress() const { return _progress; }
    bool isComingSoon(int32_t machineSpecId) const;
    bool isOpen(int32_t machineSpecId) const; // the player may go in

    // What the player still needs for it, beside what comes to all.
    struct Missing {
        int32_t torches = 0;
        std::string finds; // "3 of 12 found", at the first machine whose collection isn't complete; empty: all are there
    };
    Missing missingFor(size_t machine) const;

    // True when that belongs to the map, and not to a machine.
    bool collectibleAwarded(int32_t collectibleSpecId);
    void mapTicketReceived(); // the harbour that waited for it opens
    void showTorchesOf(size_t machine, double seconds); // on the way there
    void returnToPlayer(); // from there

private:
    void postConstruct() override;
    void playerLoaded();
    FrameClock& clock() override { return _view.clock(); }

    int32_t torches() const;
    int32_t torchesNeeded(int32_t machineSpecId) const;
    int32_t torchesNeededCollectible(int32_t collectibleSpecId) const;
    bool hasEnoughTorchesCollectible(int32_t collectibleSpecId) const; // for the machine behind it
    int32_t torchesToSpec(int32_t count) const;
    int32_t torchesToCollectibleSpec(int32_t count) const;
    bool hasCompleteCollection(int32_t machineSpecId) const;
    bool extraOrMissingTorches(); // not just as many as the next harbour needs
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
    void flyToTray(int32_t collectibleSpecId, size_t machine);

    view::LobbyMapSlotsView& _view;
    MapScroll& _scroll;
    Ref<const dataModel::spec::SlotsMapSpec> _spec;
    Callback<> _outdated;
    MapProgress _progress;
    int32_t _torches = 0; // that the castles know of
    bool _isShowingNews = false;
    std::vector<int32_t> _pops; // castles that are still to come alight
    std::vector<Point> _markerPlaces;
    Ref<Animation> _walk;
    Scope _popping; // ends with each new look at the progress

    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _purse;
    Inject<util::SlotsUtil> _machines;
    Inject<view::PopupManager> _popups;
    InjectOptional<service::ICollectionsAwardService> _awards;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
};

}
