#include "map/MapJourney.h"
#include "base/Log.h"
#include "doors/Accounts.h"
#include "doors/Collections.h"
#include "games/SlotsUtil.h"
#include "map/MapScroll.h"
#include "map/SlotsMapSpec.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/CollectionSpecs.h"
#include "records/IGameSpecs.h"
#include "time/Tween.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "view/PopupManager.h"

namespace mediator {

using namespace dataModel::spec;
using ui::controls::AnimatedDisplayObjectContainer;

namespace {

constexpr int32_t wholeCollection = 12; // pieces

}

MapJourney::MapJourney(view::LobbyMapSlotsView& view, MapScroll& scroll)
    : _view(view)
    , _scroll(scroll)
    , _progress({})
{
}

void MapJourney::postConstruct()
{
    for (int i = 0; i < _view.getControlGroupLength("URHere"); ++i) {
        const auto* marker = _view.getControlFromGroup("URHere", i);
        _markerPlaces.push_back({marker->x(), marker->y()});
    }
}

void MapJourney::setUp(const SlotsMapSpec& spec, Callback<> outdated)
{
    _spec = &spec;
    _outdated = std::move(outdated);
    listen(*_playerLoaded, &MapJourney::playerLoaded);
}

// Torches may also come from machines and the inbox. While new castles light up, the update has to wait.
void MapJourney::playerLoaded()
{
    if (torches() != _torches && !_isShowingNews)
        _outdated();
}

int MapJourney::castlesOfMachine() const
{
    return _spec->mapProgressCheckpoints + 1;
}

// Machines

bool MapJourney::isComingSoon(int32_t machineSpecId) const
{
    const auto spec = _machines->getStartupDataSlotsSpec(machineSpecId);
    return !spec || _machines->isComingSoon(*spec); // unknown machines stay closed
}

bool MapJourney::isOpen(int32_t machineSpecId) const
{
    const auto found = std::ranges::find(_spec->machineSpecIds, machineSpecId);
    return found != _spec->machineSpecIds.end() && !isComingSoon(machineSpecId) && torches() >= torchesNeeded(machineSpecId)
        && (found - _spec->machineSpecIds.begin()) * castlesOfMachine() <= _progress.marker;
}

MapProgress::Machine MapJourney::machine(int32_t specId) const
{
    MapProgress::Machine machine;
    const auto collection = _specs->getSpec<CompleteCollectionSpec>(specId);
    machine.hasCollection = collection.get();
    machine.isComplete = _player->inventory.has<CompleteCollectionSpec>(specId);
    if (collection) {
        machine.collected = int32_t(std::ranges::count_if(
            collection->collection, [&](int32_t id) { return _player->inventory.has<CollectibleSpec>(id); }));
    }
    machine.torchesNeeded = torchesNeeded(specId);
    machine.isComingSoon = isComingSoon(specId);
    return machine;
}

bool MapJourney::hasCompleteCollection(int32_t machineSpecId) const
{
    const MapProgress::Machine machine = this->machine(machineSpecId);
    return machine.hasCollection && (machine.isComplete || machine.collected >= wholeCollection);
}

MapJourney::Missing MapJourney::missingFor(size_t machine) const
{
    const auto& machines = _spec->machineSpecIds;
    Missing missing;
    if (machine >= machines.size())
        return missing;
    missing.torches = std::max(0, torchesNeeded(machines[machine]) - torches());
    for (size_t before = 0; before < machine && missing.finds.empty(); ++before) {
        const auto collection = _specs->getSpec<CompleteCollectionSpec>(machines[before]);
        const auto there = _machines->getStartupDataSlotsSpec(machines[before]);
        if (!collection || !there || hasCompleteCollection(machines[before]))
            continue;
        missing.finds = util::i18n::Translation::get("UI", "map_finds_missing",
            {this->machine(machines[before]).collected, int32_t(collection->collection.size()), there->name.get()});
    }
    return missing;
}

// Progress

MapProgress::Map MapJourney::currentMap() const
{
    MapProgress::Map map{
        .checkpoints = _spec->mapProgressCheckpoints, .torches = torches(), .previous = _player->lastVSRProgress};
    for (int32_t specId : _spec->machineSpecIds)
        map.machines.push_back(machine(specId));
    for (int i = 0; i < _view.getControlGroupLength("castle"); ++i)
        map.isFortress.push_back(_view.getControlFromGroup("castle", i)->name() == "Fortress");
    return map;
}

void MapJourney::update()
{
    _popping.clear();
    const MapProgress::Map map = currentMap();
    log(Level::MESSAGE, "Torches count: " + std::to_string(map.torches));
    _progress = MapProgress(map);
    _torches = map.torches;
    log(Level::MESSAGE, "Unlocked Islands: " + std::to_string(_progress.unlockedIslands));

    if (!_progress.torchCount.empty())
        _view.setContextValue("torchCount", _progress.torchCount);
    for (size_t i = 0; i < _progress.castles.size(); ++i)
        showCastle(int32_t(i), _progress.castles[i]);
    if (_progress.shown >= 0)
        scrollToCastle(_progress.shown, _progress.isRetracing ? 0.1 : 0.01);
    _pops = _progress.pops;
    _isShowingNews = !_pops.empty();
    placeMarker(_progress.marker);
    if (!_pops.empty())
        walkTo(std::max(map.previous, 0), 0); // the marker starts at the castle of the last visit
    _player->lastVSRProgress = std::max(_progress.reached >= 0 ? _progress.reached : map.previous, 0);
    log(Level::MESSAGE, "previousProgress: " + std::to_string(_player->lastVSRProgress));
    later(0.1, [this] { _scroll.refreshScrollValues(); });
}

void MapJourney::showCastle(int32_t index, const MapProgress::Castle& castle)
{
    auto* container = _view.getFromGroup<display::Container>("castle", index);
    if (castle.animation)
        playAt(index, castle.animation);
    if (auto* torches = container ? container->childByName("torchHolder") : nullptr)
        torches->setVisible(castle.showsTorches);
    if (auto* soon = container ? container->childByName("comingSoon") : nullptr)
        soon->setVisible(castle.isComingSoon);
}

void MapJourney::playAt(int32_t castle, const char* animation, Callback<> complete)
{
    auto* container = _view.getFromGroup<AnimatedDisplayObjectContainer>("castle", castle);
    if (container && container->hasAnimation(animation))
        container->play(animation, true, std::move(complete));
    else
        complete();
}

// Scrolls the castle to the middle of the window.
void MapJourney::scrollToCastle(int32_t index, double seconds)
{
    const auto* castle = _view.getControlFromGroup("castle", index, true);
    const auto* window = _view.getControl("grabRect");
    if (castle && window)
        _scroll.scrollMapTo(castle->x() + castle->width() / 2 - window->width() / 2, seconds);
}

// The marker

void MapJourney::resetPlayerPosition()
{
    if (_walk)
        std::exchange(_walk, nullptr)->kill();
    for (size_t i = 0; i < _markerPlaces.size(); ++i) {
        auto* marker = _view.getControlFromGroup("URHere", int(i));
        marker->setVisible(false);
        marker->setX(_markerPlaces[i].x);
        marker->setY(_markerPlaces[i].y);
    }
}

void MapJourney::placeMarker(int32_t castle)
{
    resetPlayerPosition();
    view::setShown(_view.getControlFromGroup("URHere", castle, true), true);
}

// Each castle has its own marker. Here the marker of the player's castle moves to the place of another one.
void MapJourney::walkTo(int32_t castle, double seconds)
{
    auto* marker = _view.getControlFromGroup("URHere", _progress.marker, true);
    if (!marker || size_t(castle) >= _markerPlaces.size())
        return;
    if (_walk)
        _walk->kill();
    const Point place = _markerPlaces[size_t(castle)];
    _walk = Tween::to(*marker, seconds, {{"x", place.x}, {"y", place.y}}, {.ease = ease::sineInOut});
    if (seconds <= 0)
        _walk->complete();
}

// New progress

void MapJourney::showNews(double delay)
{
    if (_pops.empty())
        checkForLevelComplete();
    else
        later(delay, Callback<>(_popping.bind([this] { // an offer may greet the player
            afterDialogs(_popping.bind([this] { playProgressPopAnimations(); }));
        })));
}

void MapJourney::playProgressPopAnimations()
{
    if (_pops.empty()) {
        _isShowingNews = false;
        return torches() == _torches ? checkForLevelComplete() : _outdated();
    }
    const int32_t castle = _pops.front();
    _pops.erase(_pops.begin());
    constexpr double stepTime = 0.75; // seconds
    scrollToCastle(castle, stepTime);
    walkTo(castle, stepTime);
    playAt(castle, "popLock", _popping.bind([this] { playProgressPopAnimations(); }));
}

// The server decides whether the collection is complete, and awards its prize. If the player has gone on to the next harbour
// without waiting for a prize, it comes at a later visit.
void MapJourney::checkForLevelComplete()
{
    const auto &machines = _spec->machineSpecIds, &prizes = _spec->collectibleSpecIds;
    size_t island = size_t(_progress.unlockedIslands);
    if (!_awards || _progress.points == 0 || island >= machines.size())
        return;
    for (size_t before = 0; before < std::min(island, prizes.size()); ++before) {
        // Not if the player collects there anew: the server would award nothing, and later prizes would wait for ever.
        const bool isWhole = machine(machines[before]).collected >= wholeCollection;
        if (isWhole && !_player->inventory.has<CollectibleSpec>(prizes[before])) {
            island = before;
            break;
        }
    }
    const bool isLast = island + 1 == machines.size();
    if (isLast || (_machines->getStartupDataSlotsSpec(machines[island + 1]) && !isComingSoon(machines[island + 1])))
        _awards->collectibleOnCollection(machines[island]);
}

bool MapJourney::collectibleAwarded(int32_t collectibleSpecId)
{
    const auto& prizes = _spec->collectibleSpecIds;
    const auto prize = std::ranges::find(prizes, collectibleSpecId);
    if (prize == prizes.end())
        return false;
    const size_t place = size_t(prize - prizes.begin()), next = place + 1;
    const Callback<> collect = bind([this, collectibleSpecId, place] { flyToTray(collectibleSpecId, place); });
    if (next < _spec->machineSpecIds.size() && !isComingSoon(_spec->machineSpecIds[next])
        && hasEnoughTorchesCollectible(collectibleSpecId))
        playLevelComplete(collectibleSpecId, collect);
    else
        afterDialogs(collect);
    return true;
}

// The prize flies from its harbour to the tray, or from the edge of the window if the harbour is outside.
void MapJourney::flyToTray(int32_t collectibleSpecId, size_t machine)
{
    auto* tray = _view.collectionTray();
    const auto* castle = _view.getControlFromGroup("castle", int(machine) * castlesOfMachine(), true);
    const auto* window = _view.getControl("grabRect");
    if (!tray || !castle || !window || _spec->collectionSpecId <= 0)
        return;
    constexpr double margin = 80;
    const Rect harbour = castle->bounds(_view.parent()), coast = window->bounds(_view.parent());
    const Point middle{std::clamp(harbour.x + harbour.width / 2, coast.x + margin, coast.x + coast.width - margin),
        harbour.y + harbour.height / 2};
    tray->initAndPlay(collectibleSpecId, _spec->collectionSpecId, _view.parent()->toStage(middle));
}

void MapJourney::playLevelComplete(int32_t collectibleSpecId, Callback<> complete)
{
    afterDialogs(bind([this, collectibleSpecId, complete] {
        _popups->clearAllPopups(true);
        auto* banner = _view.getControl<AnimatedDisplayObjectContainer>("levelComplete");
        const std::string animation = std::to_string(collectibleSpecId);
        if (banner && banner->hasAnimation(animation))
            banner->play(animation, true, complete);
        else
            complete();
    }));
}

// The won prize is shown before the map moves on.
void MapJourney::afterDialogs(Callback<> next)
{
    if (!_popups->isModalShown())
        return next();
    listenOnce(_popups->onHideModalPopup, [this, next] { later(0.5, [this, next] { afterDialogs(next); }); });
}

// Torches

bool MapJourney::needsTorches() const
{
    return missingFor(size_t(_progress.nextMachine)).torches > 0;
}

int32_t MapJourney::torches() const
{
    return _player->inventory.count<MapTicketSpec>(_spec->mapTicketSpecId);
}

int32_t MapJourney::torchesNeeded(int32_t machineSpecId) const
{
    const auto spec = _machines->getStartupDataSlotsSpec(machineSpecId);
    return spec ? spec->mapTickets : 0;
}

int32_t MapJourney::torchesNeededCollectible(int32_t collectibleSpecId) const
{
    const auto& prizes = _spec->collectibleSpecIds;
    const size_t place = size_t(std::ranges::find(prizes, collectibleSpecId) - prizes.begin());
    return place < std::min(prizes.size(), _spec->machineSpecIds.size()) ? torchesNeeded(_spec->machineSpecIds[place])
                                                                         : std::numeric_limits<int32_t>::max();
}

bool MapJourney::hasEnoughTorchesCollectible(int32_t collectibleSpecId) const
{
    return torches() >= torchesNeededCollectible(collectibleSpecId + 1);
}

int32_t MapJourney::torchesToSpec(int32_t count) const
{
    const auto found = std::ranges::find(_spec->machineSpecIds, count, [this](int32_t id) { return torchesNeeded(id); });
    return found == _spec->machineSpecIds.end() ? -1 : *found;
}

int32_t MapJourney::torchesToCollectibleSpec(int32_t count) const
{
    const auto found
        = std::ranges::find(_spec->collectibleSpecIds, count, [this](int32_t id) { return torchesNeededCollectible(id); });
    return found == _spec->collectibleSpecIds.end() ? -1 : *found;
}

void MapJourney::showTorchesOf(size_t machine, double seconds)
{
    if (machine >= _spec->machineSpecIds.size())
        return;
    const int32_t castle = int32_t(machine) * castlesOfMachine();
    auto* fortress = _view.getFromGroup<display::Container>("castle", castle, true);
    if (auto* holder = fortress ? fortress->childByName("torchHolder") : nullptr)
        holder->setVisible(true);
    _view.setContextValue(
        "torchCount", std::to_string(torches()) + " / " + std::to_string(torchesNeeded(_spec->machineSpecIds[machine])));
    if (const auto* before = _view.getControlFromGroup("castle", castle - castlesOfMachine() + 1, true))
        _scroll.scrollMapTo(before->x(), seconds);
}

void MapJourney::returnToPlayer()
{
    for (size_t i = 0; i < _progress.castles.size(); ++i) {
        auto* fortress = _view.getFromGroup<display::Container>("castle", int(i));
        if (auto* holder = fortress ? fortress->childByName("torchHolder") : nullptr)
            holder->setVisible(_progress.castles[i].showsTorches);
    }
    _view.setContextValue("torchCount", _progress.torchCount);
    scrollToCastle(_progress.marker, 0.5);
}

bool MapJourney::extraOrMissingTorches()
{
    const auto& machines = _spec->machineSpecIds;
    const size_t next = std::min(size_t(_progress.nextMachine), machines.size() - 1);
    if (machines.empty() || !_machines->getStartupDataSlotsSpec(machines[next])) // the machine is unknown
        return true;
    const int32_t need = torchesNeeded(machines[next]), extra = torches() - need;
    _view.setContextValue("torchCount", std::to_string(std::min(torches(), need)) + " / " + std::to_string(need));
    const int32_t known = std::exchange(_torches, std::min(torches(), need));
    if (extra > 0) {
        constexpr int32_t chipsForTorch = 1000;
        log(Level::MESSAGE,
            "Redeemed: " + std::to_string(extra) + " torches for " + std::to_string(extra * chipsForTorch) + " chips");
        _purse->redeemInventory("MapTicketSpec", _spec->mapTicketSpecId, extra, need);
        _player->inventory.removeSpec("MapTicketSpec", _spec->mapTicketSpecId, extra); // so that they are redeemed only once
        if (known < need) // the harbour got its last torch together with superfluous ones
            _outdated();
    }
    return extra != 0;
}

void MapJourney::mapTicketReceived()
{
    if (extraOrMissingTorches())
        return;
    const int32_t next = torchesToSpec(torches()), prize = torchesToCollectibleSpec(torches());
    if (prize == -1 || next > _spec->machineSpecIds.back() || isComingSoon(next) || !hasCompleteCollection(next - 1))
        return;
    for (int i = 0; i < _view.getControlGroupLength("torchHolderGroup"); ++i) {
        if (_view.getControlFromGroup("torchHolderGroup", i)->visible())
            scrollToCastle(i * castlesOfMachine(), 0.5);
    }
    playLevelComplete(prize - 1, _outdated);
}

}
