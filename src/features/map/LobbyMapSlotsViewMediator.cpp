#include "map/LobbyMapSlotsViewMediator.h"
#include "base/Log.h"
#include "animations/AnimationUtil.h"
#include "display/Touch.h"
#include "doors/Offers.h"
#include "doors/Tournaments.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "map/MapCompany.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "records/CollectionSpecs.h"
#include "records/GameSettings.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "sounds/SoundManager.h"
#include "time/Tween.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include "wiring/Injector.h"

namespace mediator {

using namespace dataModel::spec;
using ui::controls::AnimatedDisplayObjectContainer;

namespace {

constexpr double enterTime = 2, enterScale = 1.4; // seconds

}

// Life

void LobbyMapSlotsViewMediator::registerListeners()
{
    if (auto* entered = _mcp->getStateEnteredSignalByName(model::MasterControlProgram::STATE_SLOTS_LOBBY))
        listen(*entered, &LobbyMapSlotsViewMediator::changeLobby);
    listen(*_hideLobby, &LobbyMapSlotsViewMediator::hideLobby);
    listen(*_obtainedCollectible, [this](int32_t specId) {
        if (_spec && std::ranges::find(_spec->collectibleSpecIds, specId) == _spec->collectibleSpecIds.end())
            updateProgress();
    });
    _scroll = make<MapScroll>(layout());
    for (int32_t i = 0; i < getControlGroupLength("mapButton"); ++i)
        listen(*getControlFromGroup("mapButton", i), display::EventType::Triggered, [this, i] { onSlotsItemClick(i); });
    _company = _injector->make<MapCompany>(view(), *_scroll);
}

void LobbyMapSlotsViewMediator::layoutComplete()
{
    _hideLoading->dispatch();
    setupList();
    _gameInteractive->dispatch();
    if (_sounds)
        _sounds->playMusic("sounds/Map/Lobby_Music.mp3", 0.5);
    log(Level::MESSAGE, "CURRENT LOBBY MAP SPEC ID: " + std::to_string(view().mapSpecId()));
    _scroll->updateVisibility();
    constexpr int firstOfferLevel = 5;
    if (_interstitials && _player->level() >= firstOfferLevel)
        _interstitials->showSpecificInterstitial("crossPromo", true);
}

void LobbyMapSlotsViewMediator::setupList()
{
    _spec = _specs->getSpec<SlotsMapSpec>(view().mapSpecId());
    log(Level::MESSAGE, "SlotsMapSpec ID: " + std::to_string(view().mapSpecId()));
    if (!_spec) {
        log(Level::ERROR, "Nobody knows the machines of this map.");
        _scroll->set({});
        _scroll->refreshScrollValues();
        return;
    }
    for (const char* id : {"scrollButtonLeft", "scrollButtonRight"}) {
        if (auto* button = getControl<kit::Control>(id)) {
            button->setVisible(true);
            button->setEnabled(true);
        }
    }
    _scroll->set({.backgroundMultiplier = _spec->backgroundMultiplier,
        .midgroundMultiplier = _spec->midgroundMultiplier,
        .foregroundMultiplier = _spec->foregroundMultiplier,
        .scrollSpeed = _spec->scrollSpeed,
        .friction = _spec->friction,
        .leftBound = _spec->minBoundary});
    _company->setUp(*_spec);
    updateProgress();
}

void LobbyMapSlotsViewMediator::onRemoveFromStage()
{
    if (_sounds)
        _sounds->stopMusic();
    if (!_scroll)
        return;
    _company->dispose();
    _scroll->killScroll();
    std::exchange(_scroll, nullptr)->dispose();
}

// Behind the loading view, so that the player sees the map until that has come up.
void LobbyMapSlotsViewMediator::hideLobby()
{
    listenOnce(*_loadingViewLoaded, &LobbyMapSlotsViewMediator::onRemoveView);
    _showLoading->dispatch();
}

void LobbyMapSlotsViewMediator::changeLobby()
{
    BaseSignal& displayLobby = *_displayLobby;
    onRemoveView();
    displayLobby.dispatch();
}

void LobbyMapSlotsViewMediator::onRemoveView()
{
    _layers->layerRemoveChild(view::Layer::GAME, view(), true);
}

void LobbyMapSlotsViewMediator::onKeyDown(const display::KeyEvent& key)
{
    if (_scroll && !_player->enteringChatText)
        _scroll->keyDown(key.code);
}

void LobbyMapSlotsViewMediator::onKeyUp(const display::KeyEvent& key)
{
    if (_scroll)
        _scroll->keyUp(key.code);
}

// Into a machine

void LobbyMapSlotsViewMediator::onSlotsItemClick(int32_t index)
{
    if (!_spec || size_t(index) >= _spec->machineSpecIds.size() || _isEntering || _scroll->isMoving())
        return;
    const int32_t machineSpecId = _spec->machineSpecIds[size_t(index)];
    if (isComingSoon(machineSpecId) || machine(machineSpecId).torchesNeeded > _player->inventory.count<MapTicketSpec>(_spec->mapTicketSpecId))
        return;
    _isEntering = true;
    if (_sounds)
        _sounds->playSound("sounds/Map/enter_" + std::to_string(machineSpecId) + ".mp3");
    if (auto* fader = getControl("fader"))
        Tween::to(*fader, enterTime, {{"alpha", 1}}, {.ease = ease::linear});
    if (auto* map = getControl("mapContainer"))
        Tween::to(*map, enterTime, {{"scaleX", enterScale}, {"scaleY", enterScale}}, {.ease = ease::linear});
    later(enterTime, [this, index] { enterSlot(index); });
}

void LobbyMapSlotsViewMediator::enterSlot(int32_t index)
{
    _scroll->killScroll();
    view().setTouchable(false);
    if (_sounds) {
        _sounds->stopBackgroundFx();
        _sounds->stopMusic();
    }
    _playSlots->dispatch(_spec->machineSpecIds[size_t(index)]);
    _mcp->setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
}

// Tournaments

void LobbyMapSlotsViewMediator::enableTournaments()
{
    auto* holder = getControl("tournamentButtonHolder", true);
    const auto settings = _specs->getSpec<GameSettings>(1);
    const int32_t minLevel = settings ? settings->slotsTournamentMinLevel : GameSettings().slotsTournamentMinLevel;
    if (!holder || _player->level() <= minLevel || !_injector->has<view::MakeTournamentBuyInView>("TournamentBuyInDialogView"))
        return;
    holder->setVisible(true);
    armTournamentButton(true);
    const int32_t tokens = _player->tournamentEntryTokens();
    setContextValue("freeEntryVisible", tokens > 0);
    if (tokens > 0)
        setContextValue("entryTokens", tokens);
}

void LobbyMapSlotsViewMediator::armTournamentButton(bool isArmed)
{
    auto* area = getControl("tournamentHitArea", true);
    if (!area)
        return;
    area->setTouchable(isArmed);
    ignore(*area, display::EventType::Touch);
    if (isArmed)
        listen(*area, display::EventType::Touch, &LobbyMapSlotsViewMediator::onTournamentButtonClick);
}

void LobbyMapSlotsViewMediator::onTournamentButtonClick(const display::TouchEvent& event)
{
    if (_isEntering || !event.touch(event.currentTarget(), display::TouchPhase::Ended))
        return;
    armTournamentButton(false);
    animations::AnimationUtil::animate(getControl("tournamentButtonHolder"), "click");
    constexpr double clickTime = 2; // seconds
    later(clickTime, [this] {
        if (!_isEntering)
            _popups->open<view::MakeTournamentBuyInView>("TournamentBuyInDialogView", {}, enums::GameType::MAPSLOTS);
        armTournamentButton(true);
    });
}

// First-time help

void LobbyMapSlotsViewMediator::showMapFTUE()
{
    if (_isEntering || _player->hasSeenHelp("SlotsMap") || _player->showingTutorial)
        return;
    if (auto* helper = getControl("helperContainer", true))
        helper->setVisible(true);
    auto help = make<view::BaseHelpView>("baseHelpLayout.json",
        std::vector<view::HelpPage>{{"MapIntroHelp1", "grabRect"}, {"MapIntroHelp2", "grabRect"},
            {"MapArrowHelpLeft", "scrollLeftButtonContainer"}, {"MapArrowHelpRight", "scrollRightButtonContainer"},
            {"UnlockThemesKey", "mapButton[0]"}, {"MapPlaySlot", "mapButton[0]"}},
        layout());
    listenOnce(help->closeSignal, [this] { view().ftueFinishedSignal.dispatch(); });
    listenOnce(view().ftueFinishedSignal, &LobbyMapSlotsViewMediator::ftueFinished);
    view().addChild(help);
    _player->sawHelp("SlotsMap");
}

void LobbyMapSlotsViewMediator::ftueFinished()
{
    if (auto* helper = getControl("helperContainer", true))
        helper->setVisible(false);
}

// Progress

bool LobbyMapSlotsViewMediator::isComingSoon(int32_t machineSpecId) const
{
    const auto spec = _machines->getStartupDataSlotsSpec(machineSpecId);
    return spec && _machines->isComingSoon(*spec);
}

MapProgress::Machine LobbyMapSlotsViewMediator::machine(int32_t specId) const
{
    MapProgress::Machine machine;
    const auto collection = _specs->getSpec<CompleteCollectionSpec>(specId);
    machine.hasCollection = collection.get();
    machine.isComplete = _player->inventory.has<CompleteCollectionSpec>(specId);
    if (collection) {
        machine.collected = int32_t(std::ranges::count_if(
            collection->collection, [&](int32_t id) { return _player->inventory.has<CollectibleSpec>(id); }));
    }
    if (const auto spec = _machines->getStartupDataSlotsSpec(specId))
        machine.torchesNeeded = spec->mapTickets;
    machine.isComingSoon = isComingSoon(specId);
    return machine;
}

MapProgress::Map LobbyMapSlotsViewMediator::currentMap() const
{
    MapProgress::Map map{.checkpoints = _spec->mapProgressCheckpoints,
        .torches = _player->inventory.count<MapTicketSpec>(_spec->mapTicketSpecId),
        .previous = _player->lastVSRProgress};
    for (int32_t specId : _spec->machineSpecIds)
        map.machines.push_back(machine(specId));
    for (int i = 0; i < getControlGroupLength("castle"); ++i)
        map.isFortress.push_back(getControlFromGroup("castle", i)->name() == "Fortress");
    return map;
}

void LobbyMapSlotsViewMediator::updateProgress()
{
    enableTournaments();
    for (int i = 0; i < getControlGroupLength("URHere"); ++i)
        getControlFromGroup("URHere", i)->setVisible(false);
    const MapProgress::Map map = currentMap();
    log(Level::MESSAGE, "Torches count: " + std::to_string(map.torches));

    const MapProgress progress(map);
    if (!progress.torchCount.empty())
        setContextValue("torchCount", progress.torchCount);
    for (size_t i = 0; i < progress.castles.size(); ++i)
        showCastle(int32_t(i), progress.castles[i]);
    if (progress.shown >= 0)
        scrollToCastle(progress.shown, progress.isRetracing ? 0.1 : 0.01);
    if (auto* marker = getControlFromGroup("URHere", progress.marker, true))
        marker->setVisible(true);
    _player->lastVSRProgress = std::max(progress.reached >= 0 ? progress.reached : map.previous, 0);
    _popping.clear();
    _pops = progress.pops;
    if (!_pops.empty())
        later(1, Callback<>(_popping.bind([this] { playProgressPopAnimations(); })));
    later(0.1, [this] { _scroll->refreshScrollValues(); });
    constexpr double helpDelay = 0.3; // seconds
    later(helpDelay, [this] { showMapFTUE(); });
}

void LobbyMapSlotsViewMediator::showCastle(int32_t index, const MapProgress::Castle& castle)
{
    auto* container = getFromGroup<display::Container>("castle", index);
    if (castle.animation)
        playAt(index, castle.animation);
    if (auto* torches = container ? container->childByName("torchHolder") : nullptr)
        torches->setVisible(castle.showsTorches);
    if (auto* soon = container ? container->childByName("comingSoon") : nullptr)
        soon->setVisible(castle.isComingSoon);
}

void LobbyMapSlotsViewMediator::playAt(int32_t castle, const char* animation, Callback<> complete)
{
    auto* container = getFromGroup<AnimatedDisplayObjectContainer>("castle", castle);
    if (container && container->hasAnimation(animation))
        container->play(animation, true, std::move(complete));
    else
        complete();
}

// Into the middle of the window.
void LobbyMapSlotsViewMediator::scrollToCastle(int32_t index, double seconds)
{
    const auto* castle = getControlFromGroup("castle", index);
    const auto* window = getControl("grabRect");
    if (castle && window)
        _scroll->scrollMapTo(castle->x() + castle->width() / 2 - window->width() / 2, seconds);
}

void LobbyMapSlotsViewMediator::playProgressPopAnimations()
{
    if (_pops.empty())
        return;
    const int32_t castle = _pops.front();
    _pops.erase(_pops.begin());
    scrollToCastle(castle, 0.75);
    playAt(castle, "popLock", _popping.bind([this] { playProgressPopAnimations(); }));
}

}
