#include "slots/PlaySlotsCommand.h"
#include "core/ConsoleModel.h"
#include "core/ProgressTrackerModel.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/MessagePopupContent.h"
#include "resources/IAssetManifestService.h"
#include "server/GameSpecService.h"
#include "server/LoginModel.h"
#include "slots/SlotsSplashView.h"
#include "slots/machine/SlotMachineView.h"
#include "view/ViewLayerManager.h"
#include "viewLayout/ILayoutDataModel.h"
#include "viewLayout/ILayoutDataService.h"
#include "wiring/Injector.h"

namespace command {

using model::ProgressTrackerData;

namespace {

constexpr double patience
    = 65; // seconds until the player is told that the machine does not come: behind the last of its requests

// Servers search by it, so there is nothing in it that could mean something else.
std::string wordOf(const std::string& theme)
{
    std::string word;
    std::ranges::copy_if(theme, std::back_inserter(word),
        [](char sign) { return std::isalnum(static_cast<unsigned char>(sign)) || sign == '_' || sign == '-'; });
    return word;
}

}

void PlaySlotsCommand::open(int32_t specId, bool skipSplash, int32_t nextSpecId)
{
    stay();
    _specId = specId;
    _nextSpecId = nextSpecId;
    _skipsSplash = skipSplash;
    listenOnce(_login->onLogout, &PlaySlotsCommand::finish);
    _console->logDebug(std::string(exactClass().simpleName()) + " " + std::to_string(specId));
    listen(*_returnToLobby, [this] {
        if (!_isReloaded)
            finish(); // the player does not want it any more
    });
    listenOnce(*_reload, &PlaySlotsCommand::gameReloaded);
    if (nextSpecId)
        _progress->resetProgress(ProgressTrackerData::TOTAL_PROGRESS_SLOTS_TOURNAMENT);
    else
        _progress->resetProgress(ProgressTrackerData::TOTAL_PROGRESS_SLOTS, ProgressTrackerData::TOTAL_LOAD_PROGRESS_SLOTS);
    _hideLobby->dispatch();
    _sounds->stopMusic();

    _machine = _machines->getSlotsSpec(specId);
    const auto offered = _machines->getStartupDataSlotsSpec(specId);
    if (!_machine && !offered)
        return giveUp("nobody knows it");
    const auto& known = _machine ? *_machine : *offered;
    _theme = known.theme();
    _splashLayout = util::SlotsUtil::getSplashLayoutPath(known);
    _patience = later(patience, [this] { giveUp("it does not come"); });
    if (_machine && _layoutData->hasLayoutData(_splashLayout)) {
        _hasLayouts = _hasHashes = true;
        fetched();
    } else {
        fetch();
    }
}

// Others may fetch the same kinds of things meanwhile, so each answer is looked at.
void PlaySlotsCommand::fetch()
{
    if (_theme.empty())
        return giveUp("it has no theme");
    listen(_specs->specificSpecsLoadedSignal, [this] {
        if (!_machine && (_machine = _machines->getSlotsSpec(_specId))) {
            logFetched("spec loaded", std::to_string(_specId));
            fetched();
        }
    });
    listen(_manifest->hashesByFilterLoadedSignal, [this](const std::string& filter) {
        if (isFor(filter) && !std::exchange(_hasHashes, true)) {
            logFetched("asset hashes loaded", filter);
            fetched();
        }
    });
    listen(_layouts->filteredLayoutsLoadedSignal, [this](const std::string& filter) {
        if (isFor(filter) && !std::exchange(_hasLayouts, true)) {
            logFetched("layouts loaded", filter);
            fetched();
        }
    });
    Value slices = _machines->getSpecDataObj(_specId);
    std::string themes = wordOf(_theme);
    if (const auto next = _nextSpecId ? _machines->getStartupDataSlotsSpec(_nextSpecId) : nullptr) {
        if (!_machines->getSlotsSpec(_nextSpecId) && _nextSpecId != _specId)
            slices.set("next", _machines->getSpecDataObj(_nextSpecId)["specs"]);
        if (const std::string theme = wordOf(next->theme()); !theme.empty() && !isFor(theme))
            themes += "|" + theme;
    }
    logFetched("loading spec", slices["specs"]["type"].toText() + " " + std::to_string(_specId));
    _specs->loadSpecificSpecs(slices);
    _manifest->loadAssetHashesByFilter(themes + "|SlotThemes/Common/|Progressive/");
    _layouts->loadLayoutsByFilter(themes);
}

void PlaySlotsCommand::logFetched(const char* step, const std::string& what) const
{
    if (_nextSpecId)
        _console->logDebug("Slots tournament " + std::string(step) + ": " + what);
}

bool PlaySlotsCommand::isFor(std::string_view filter) const
{
    const std::string theme = wordOf(_theme);
    while (!filter.empty()) {
        const std::string_view word = filter.substr(0, filter.find('|'));
        if (word == theme)
            return true;
        filter.remove_prefix(std::min(word.size() + 1, filter.size()));
    }
    return false;
}

void PlaySlotsCommand::fetched()
{
    if (!_machine || !_hasLayouts || !_hasHashes || _isReloaded)
        return;
    if (!_machine->numReels())
        return giveUp("it has no reels");
    if (_skipsSplash)
        return showView();
    auto splash = make<view::SlotsSplashView>(*_machine, _splashLayout);
    listenOnce(splash->addedToStageSignal, &PlaySlotsCommand::showView);
    _layers->layerAddChild(view::Layer::OVERLAY, splash);
}

void PlaySlotsCommand::showView()
{
    if (_player->tableId() > 0) { // at another machine still, which goes now
        _stopActions->dispatch();
        _mcp->setState(_mcp->serverLeaveState());
        display::Container& games = _layers->layer(view::Layer::GAME);
        for (int i = games.numChildren(); i-- > 0;) {
            if (auto* last = dynamic_cast<view::SlotMachineView*>(games.childAt(i)))
                last->removeFromParent(true);
        }
        _mcp->setState(_mcp->isCurrentStateMap() ? model::MasterControlProgram::STATE_MAP_SLOTS_GAME
                                                 : model::MasterControlProgram::STATE_SLOTS_GAME);
    }
    const std::string type = _machine->isTemplateSlotsSpec() ? _machine->mainClass() : "view.slots." + _theme + "View";
    auto* makeView = _injector->find<view::MakeSlotMachineView>(type);
    if (!makeView)
        return giveUp("there is no " + type);
    _view = (*makeView)(*_machine, _skipsSplash);
    if (_machine->isTemplateSlotsSpec()) { // the others tell by themselves that they go
        listenOnce(_view->removeFromStageSignal, [this] {
            later(0, [this] { // unless that is what the player wants
                if (!_isReloaded)
                    giveUp("its files do not come");
            });
        });
    }
    listenOnce(_view->loadedSignal, [this] {
        ignore(_view->removeFromStageSignal);
        _progress->incrementProgress();
        if (_skipsSplash) // he looks at the loading view until the reels are built; a splash has its own way out
            listenOnce(*_hideLoading, &PlaySlotsCommand::finish);
        sit();
        if (!_skipsSplash)
            finish();
    });
    later(0, [this] { _layers->layerAddChild(view::Layer::GAME, _view); });
}

void PlaySlotsCommand::sit()
{
    _slots->sit(_specId);
}

void PlaySlotsCommand::gameReloaded()
{
    constexpr double untilLobbyIsSeen = 2; // seconds
    _isReloaded = true;
    _patience.cancel();
    _patience = later(patience, &PlaySlotsCommand::finish); // nobody has logged in
    listenOnce(*_lobbyEntered, [this] { later(untilLobbyIsSeen, [this] { giveUp("the game was loaded anew"); }); });
}

void PlaySlotsCommand::giveUp(const std::string& why)
{
    _console->logError("Machine " + std::to_string(_specId) + " cannot be opened: " + why);
    _hideLoading->dispatch();
    _showPopup->tell({.title = util::i18n::Translation::get("UI", "BaseService_11"),
        .message = util::i18n::Translation::get("UI", "BaseService_6"),
        .button = "{UI.hudViewLayout_6}",
        .useKes = true,
        .next = _returnToLobby.get()});
    if (_players)
        _players->updatePlayerDataWhenReady(); // the player may have started the spin because the drink's chips pay for it
    finish();
}

void SlotsSitWithFriendCommand::execute(const std::string& friendId, int32_t specId)
{
    _friendId = friendId;
    open(specId, true);
}

void SlotsSitWithFriendCommand::sit()
{
    _slots->sitWithFriend(_friendId, _specId);
}

}
