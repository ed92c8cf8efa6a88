#include "map/LobbyMapSlotsViewMediator.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "core/ProcessManager.h"
#include "core/TimeUtil.h"
#include "display/Touch.h"
#include "doors/Ads.h"
#include "doors/Collections.h"
#include "doors/Offers.h"
#include "doors/Tournaments.h"
#include "games/MasterControlProgram.h"
#include "map/MapCompany.h"
#include "map/MapJourney.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "records/GameSettings.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "sounds/Presses.h"
#include "sounds/SoundManager.h"
#include "time/Tween.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"
#include "wiring/Injector.h"

namespace mediator {

using namespace dataModel::spec;

namespace {

constexpr double enterTime = 2, enterScale = 1.4; // seconds

}

// Start and end

void LobbyMapSlotsViewMediator::registerListeners()
{
    for (const char* lobby : {model::MasterControlProgram::STATE_TOP_LOBBY, model::MasterControlProgram::STATE_SLOTS_LOBBY}) {
        if (auto* entered = _mcp->getStateEnteredSignalByName(lobby))
            listen(*entered, &LobbyMapSlotsViewMediator::changeLobby);
    }
    listen(*_hideLobby, &LobbyMapSlotsViewMediator::hideLobby);
    listen(*_obtainedCollectible, [this](int32_t specId) {
        if (_spec && !_isEntering && !_journey->collectibleAwarded(specId))
            updateProgress();
    });
    listen(*_mapTicketNextStage, [this] {
        if (_spec && !_isEntering)
            _journey->mapTicketReceived();
    });
    listen(_player->onTournamentTokensChanged, &LobbyMapSlotsViewMediator::showTickets);
    _scroll = _injector->make<MapScroll>(layout());
    for (int32_t i = 0; i < getControlGroupLength("mapButton"); ++i) {
        auto* button = getControlFromGroup("mapButton", i);
        listen(*button, display::EventType::Triggered, [this, i] { onSlotsItemClick(i); });
        // The button of a closed harbour is disabled, so its parent handles the tap, which tells what is missing.
        listen(*button->parent(), display::EventType::Touch, [this, i, button](const display::TouchEvent& event) {
            const auto* control = dynamic_cast<const kit::Control*>(button);
            const display::Touch* touch = event.touch(button->parent(), display::TouchPhase::Ended);
            if (touch && control && !control->isEnabled() && button->bounds(button).contains(touch->position(button)))
                onSlotsItemClick(i);
        });
        if (i == 0) // when the help comes to this harbour, the player may have sailed on, as it has advised before
            listen(*button, "explain", [this] { _scroll->returnToStart(); });
    }
    _journey = _injector->make<MapJourney>(view(), *_scroll);
    _company = _injector->make<MapCompany>(view(), *_scroll, *_journey);
    listen(_company->closedTouched, &LobbyMapSlotsViewMediator::tellWhatIsMissing);
}

void LobbyMapSlotsViewMediator::layoutComplete()
{
    _hideLoading->dispatch();
    setupList();
    _gameInteractive->dispatch();
    _sounds->playMusic("sounds/Map/Lobby_Music.mp3", 0.5, 0.5);
    log(Level::MESSAGE, "CURRENT LOBBY MAP SPEC ID: " + std::to_string(view().mapSpecId()));
    _scroll->updateVisibility();
    if (_campaigns) {
        layout().createDelayedControls("lobbyAds"); // ads are created last, since the player needn't wait for them
        _campaigns->init();
        _campaigns->requestHandOffTickets();
    }
    constexpr int firstOfferLevel = 5;
    if (_interstitials && _player->level() >= firstOfferLevel)
        _interstitials->greet("crossPromo");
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
    if (_spec->collectionSpecId > 0 && _injector->has<service::ICollectionsAwardService>())
        layout().createDelayedControls("collectionTray");
    setShownIfThere("collectionTray", _spec->collectionSpecId > 0); // without a collection it would be an empty drawer
    if (auto* tray = view().collectionTray())
        tray->initCollectionSpec(_spec->collectionSpecId);
    _company->setUp(*_spec);
    _journey->setUp(*_spec, bind([this] {
        if (!_isEntering)
            updateProgress();
    }));
    updateProgress();
}

void LobbyMapSlotsViewMediator::onRemoveFromStage()
{
    _sounds->stopMusic();
    if (!_scroll)
        return;
    _company->dispose();
    _journey->dispose();
    _scroll->killScroll();
    std::exchange(_scroll, nullptr)->dispose();
}

// The map stays visible until the loading view covers it, but takes no taps: the player may have logged out.
void LobbyMapSlotsViewMediator::hideLobby()
{
    view().setTouchable(false);
    listenOnce(*_loadingViewLoaded, &LobbyMapSlotsViewMediator::onRemoveView);
    _showLoading->dispatch();
}

void LobbyMapSlotsViewMediator::changeLobby()
{
    view().setTouchable(false);
    listenOnce(*_loadingViewLoaded, &LobbyMapSlotsViewMediator::onRemoveView);
    _displayLobby->dispatch(); // without a loading view, the next lobby removes this one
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

// Entering a machine

void LobbyMapSlotsViewMediator::onSlotsItemClick(int32_t index)
{
    if (!_spec || size_t(index) >= _spec->machineSpecIds.size() || _isEntering || _scroll->isMoving())
        return;
    const int32_t machineSpecId = _spec->machineSpecIds[size_t(index)];
    if (!_journey->isOpen(machineSpecId))
        return tellWhatIsMissing(index);
    _isEntering = true;
    _sounds->playSound("sounds/Map/enter_" + std::to_string(machineSpecId) + ".mp3");
    if (auto* fader = getControl("fader")) {
        view().addChild(fader); // to the front: help may be open
        Tween::to(*fader, enterTime, {{"alpha", 1}}, {.ease = ease::linear});
    }
    if (auto* map = getControl("mapContainer"))
        Tween::to(*map, enterTime, {{"scaleX", enterScale}, {"scaleY", enterScale}}, {.ease = ease::linear});
    later(enterTime, [this, index] { enterSlot(index); });
}

// Tells which collection is incomplete. Torches are only offered when all are complete, since they wouldn't help before.
void LobbyMapSlotsViewMediator::tellWhatIsMissing(int32_t machine)
{
    if (!_spec || _isEntering || size_t(machine) >= _spec->machineSpecIds.size()
        || _journey->isComingSoon(_spec->machineSpecIds[size_t(machine)])
        || _journey->isOpen(_spec->machineSpecIds[size_t(machine)]))
        return;
    const MapJourney::Missing missing = _journey->missingFor(size_t(machine));
    if (!missing.finds.empty())
        _showPopup->tell({.title = util::i18n::Translation::get("UI", "map_harbour_closed"), .message = missing.finds});
    else if (missing.torches > 0)
        _company->askForTorches();
}

void LobbyMapSlotsViewMediator::enterSlot(int32_t index)
{
    if (!view().touchable()) // the player has gone back on the way, and the map waits to be covered
        return;
    _scroll->killScroll();
    view().setTouchable(false);
    _sounds->stopBackgroundFx();
    _sounds->stopMusic();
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
    showTickets();
    if (!_tournamentClock.isPending())
        _tournamentClock = every(1, &LobbyMapSlotsViewMediator::announceTournament);
    announceTournament();
}

void LobbyMapSlotsViewMediator::showTickets()
{
    const int32_t tickets = _player->tournamentEntryTokens();
    setContextValue("freeEntryVisible", tickets > 0);
    if (tickets > 0)
        setContextValue("entryTokens", tickets);
}

void LobbyMapSlotsViewMediator::announceTournament()
{
    const auto* next = _player->currentSlotsTournamentTheme.get();
    if (!next)
        return;
    const double now = _time->serverNow().milliseconds, left = next->unfinishedUntil.milliseconds - now,
                 untilStart = next->startTime.milliseconds - now;
    const bool isUnfinished = left > 0;
    const double time = isUnfinished ? left : untilStart;
    setContextValue("hasTournamentNews", time > 0);
    setContextText("tournamentTime", time > 0 ? util::TimeUtil::clockFormat(time, false) : "");
    constexpr double often = 5, seldom = 60, longGone = -60'000; // seconds, milliseconds
    const double betweenQuestions = std::max(left, untilStart) > longGone ? often : seldom;
    if (time <= 0 && (!_tournamentAsked || this->now() - _tournamentAsked > betweenQuestions)) {
        _tournamentAsked = this->now();
        _getTournament->dispatch(); // the tournament began or ended while the player was away
    }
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
    sounds::Presses::pressed();
    animations::AnimationUtil::animate(getControl("tournamentButtonHolder"), "click");
    constexpr double clickTime = 2; // seconds
    later(clickTime, [this] {
        if (!_isEntering)
            _popups->open<view::MakeTournamentBuyInView>("TournamentBuyInDialogView", {}, enums::GameType::MAPSLOTS);
        armTournamentButton(true);
    });
}

// Progress

bool LobbyMapSlotsViewMediator::isComingSoon(int32_t machineSpecId) const
{
    return _journey->isComingSoon(machineSpecId);
}

void LobbyMapSlotsViewMediator::updateProgress()
{
    enableTournaments();
    if (_isExplainingTorches) { // with places of the map, which mustn't move
        _isOutdated = true;
        return;
    }
    _journey->update();
    constexpr int32_t firstHarbour = 12; // points
    if (!_player->hasSeenHelp("SlotsMapTorch") && !_player->showingTutorial && _journey->progress().points >= firstHarbour)
        showTorchFTUE();
    else
        _journey->showNews(1);
    constexpr double helpDelay = 0.3; // seconds
    later(helpDelay, [this] { showMapFTUE(); });
}

// First-time help

void LobbyMapSlotsViewMediator::showMapFTUE()
{
    if (_isEntering || _isExplainingTorches || _player->hasSeenHelp("SlotsMap") || _player->showingTutorial)
        return;
    showHelperContainer(true);
    showHelp("SlotsMap",
        {{"MapIntroHelp1", "grabRect"}, {"MapIntroHelp2", "grabRect"}, {"MapArrowHelpLeft", "scrollLeftButtonContainer"},
            {"MapArrowHelpRight", "scrollRightButtonContainer"}, {"UnlockThemesKey", "mapButton[0]"},
            {"MapPlaySlot", "mapButton[0]"}},
        &LobbyMapSlotsViewMediator::ftueFinished);
}

void LobbyMapSlotsViewMediator::showTorchFTUE()
{
    constexpr int thirdHarbour = 2;
    constexpr double wayThere = 0.5; // seconds
    _journey->showTorchesOf(thirdHarbour, wayThere);
    showHelperContainer(false);
    _player->sawHelp("SlotsMapTorch");
    _isExplainingTorches = true;
    later(wayThere + 0.1, [this] { // the help points at controls, which must not move
        showHelp("SlotsMapTorch",
            {{"MapTorchHelp", "torchHolderIcon[2]"}, {"MapTorchSummonTorches", "sendGiftsButton"},
                {"TorchesToUnlockThemes", "mapContainer"}},
            &LobbyMapSlotsViewMediator::ftueFinished2);
    });
}

void LobbyMapSlotsViewMediator::showHelp(
    const char* name, std::vector<view::HelpPage> pages, void (LobbyMapSlotsViewMediator::*finished)())
{
    auto help = make<view::BaseHelpView>("baseHelpLayout.json", std::move(pages), layout());
    listenOnce(help->closeSignal, [this] { view().ftueFinishedSignal.dispatch(); });
    listenOnce(view().ftueFinishedSignal, finished);
    view().addChild(help);
    _player->sawHelp(name);
}

void LobbyMapSlotsViewMediator::showHelperContainer(bool isShown)
{
    setShownIfThere("helperContainer", isShown);
}

void LobbyMapSlotsViewMediator::ftueFinished()
{
    showHelperContainer(false);
}

void LobbyMapSlotsViewMediator::ftueFinished2()
{
    _isExplainingTorches = false;
    showHelperContainer(false);
    if (std::exchange(_isOutdated, false))
        return updateProgress();
    _journey->returnToPlayer();
    _journey->showNews(1);
}

}
