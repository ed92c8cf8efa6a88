#include "slots/PlaySlotsCommand.h"
#include "core/ConsoleModel.h"
#include "core/ProgressTrackerModel.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "games/GameMessages.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "machines/BlackjackSlots.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "resources/IAssetManifestService.h"
#include "server/GameSpecService.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "slots/SlotsBankModel.h"
#include "slots/SlotsSplashView.h"
#include "slots/machine/SlotMachineView.h"
#include "view/ViewLayerManager.h"
#include "viewLayout/ILayoutDataModel.h"
#include "viewLayout/ILayoutDataService.h"
#include "wiring/Injector.h"

namespace command {

using model::ProgressTrackerData;

namespace {

constexpr const char* commonArt = "|SlotThemes/Common/|Progressive/"; // used by all machines
constexpr double patience = 65; // seconds without progress; longer than the timeout of each request
constexpr double untilKept = 1; // seconds to wait for the server's versions if the machine's data is already here

// The theme's name without special characters, since the server uses it as a search pattern.
std::string wordOf(const std::string& theme)
{
    std::string word;
    std::ranges::copy_if(theme, std::back_inserter(word),
        [](char sign) { return std::isalnum(static_cast<unsigned char>(sign)) || sign == '_' || sign == '-'; });
    return word;
}

// The themes of blackjack machines contain "21", but the names of their views don't.
std::string viewOf(const dataModel::spec::SlotMachineSpec& machine)
{
    if (machine.isTemplateSlotsSpec())
        return machine.mainClass();
    std::string theme = machine.theme();
    const size_t cards = theme.find("21");
    if (cards != theme.npos && dynamic_cast<const dataModel::spec::BJSlotMachineSpec*>(&machine))
        theme.erase(cards, 2);
    return "view.slots." + theme + "View";
}

}

void PlaySlotsCommand::open(int32_t specId, bool skipSplash, std::optional<int32_t> nextSpecId)
{
    stay();
    _specId = specId;
    _nextSpecId = nextSpecId;
    _skipsSplash = skipSplash;
    listenOnce(_login->onLogout, &PlaySlotsCommand::finish);
    _machineChosen->dispatch();
    listenOnce(*_machineChosen, &PlaySlotsCommand::finish); // the next command takes over
    _console->logDebug(std::string(exactClass().simpleName()) + " " + std::to_string(specId));
    listen(*_returnToLobby, [this] {
        if (_phase != Reloading)
            finish(); // the player has cancelled
    });
    listen(*_reload, &PlaySlotsCommand::gameReloaded);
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
    waitOn();
    listen(_progress->progressTrackerSignal, [this] { // a slow line takes longer
        if (_phase != Reloading && _patience.isPending())
            waitOn();
    });
    if (_theme.empty())
        return giveUp("it has no theme");
    listen(_manifest->hashesByFilterLoadedSignal, [this](const std::string& filter) {
        if (isFor(filter) && !std::exchange(_hasHashes, true)) {
            logFetched("asset hashes loaded", filter);
            hashesArrived();
        }
    });
    if (_machine && _layoutData->hasLayoutData(_splashLayout))
        revisit();
    else
        fetch();
}

void PlaySlotsCommand::waitOn()
{
    _patience = later(patience, [this] { giveUp("it does not come"); });
}

// All data is here. While the splash is shown, the server tells whether it is still the latest.
void PlaySlotsCommand::revisit()
{
    _hasLayouts = true;
    _manifest->loadAssetHashesByFilter(wordOf(_theme) + commonArt, true);
    _hashesDue = later(untilKept, [this] {
        _hasHashes = true;
        fetched();
    });
    if (_skipsSplash)
        return;
    leaveLast();
    showSplash();
}

void PlaySlotsCommand::hashesArrived()
{
    _hashesDue.cancel();
    const bool isKept = _fetched.empty();
    if (isKept && _versions->kept[_specId] != versionOf(*_machine))
        fetch();
    else
        fetched();
}

std::string PlaySlotsCommand::versionOf(const dataModel::spec::SlotMachineSpec& machine) const
{
    return _manifest->versionOf(wordOf(machine.theme()));
}

// Other commands may load specs and layouts at the same time, so each answer is checked.
void PlaySlotsCommand::fetch()
{
    _fetched = {_specId};
    _hasLayouts = false;
    if (_machine)
        _store->removeSpec(*std::exchange(_machine, nullptr));
    listen(_specs->specificSpecsLoadedSignal, [this] {
        if (!_machine && (_machine = _machines->getSlotsSpec(_specId))) {
            logFetched("spec loaded", std::to_string(_specId));
            fetched();
        }
    });
    listen(_layouts->filteredLayoutsLoadedSignal, [this](const std::string& filter) {
        if (isFor(filter) && !std::exchange(_hasLayouts, true)) {
            logFetched("layouts loaded", filter);
            _layoutData->deleteLayoutsByFilter("^slots/(" + filter + ")/"); // parsed from the old data
            fetched();
        }
    });
    Value slices = _machines->getSpecDataObj(_specId);
    std::string themes = wordOf(_theme);
    const int32_t nextId = _nextSpecId.value_or(0);
    if (const auto next = nextId ? _machines->getStartupDataSlotsSpec(nextId) : nullptr) {
        if (!_machines->getSlotsSpec(nextId) && nextId != _specId) {
            slices.set("next", _machines->getSpecDataObj(nextId)["specs"]);
            _fetched.push_back(nextId);
        }
        if (const std::string theme = wordOf(next->theme()); !theme.empty() && !isFor(theme))
            themes += "|" + theme;
    }
    logFetched("loading spec", slices["specs"]["type"].toText() + " " + std::to_string(_specId));
    _specs->loadSpecificSpecs(slices, bind([this] {
        if (!_machine) // the lobby's list may be older than the server's
            giveUp("the server has no such machine", "refused_now");
    }));
    if (!_hasHashes)
        _manifest->loadAssetHashesByFilter(themes + commonArt);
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
    if (_phase != Loading || !_machine || !_hasLayouts || !_hasHashes)
        return;
    if (!_machine->numReels())
        return giveUp("it has no reels");
    for (const int32_t id : _fetched) {
        if (const auto machine = _machines->getSlotsSpec(id))
            _versions->kept[id] = versionOf(*machine);
    }
    leaveLast();
    if (_skipsSplash || (_splash && &_splash->slotMachineSpec() == _machine.get()))
        showView();
    else
        showSplash();
}

void PlaySlotsCommand::showSplash()
{
    if (_splash)
        _splash->removeFromParent(true); // it was made from the old spec
    _splash = make<view::SlotsSplashView>(*_machine, _splashLayout);
    listenOnce(_splash->addedToStageSignal, &PlaySlotsCommand::fetched);
    _layers->layerAddChild(view::Layer::OVERLAY, _splash);
}

// The player may still sit at another machine, or wait for a seat there.
void PlaySlotsCommand::leaveLast()
{
    const bool isSeated = _player->tableId() != 0;
    if (isSeated) {
        _stopActions->dispatch();
        _mcp->setState(_mcp->serverLeaveState());
    }
    display::Container& games = _layers->layer(view::Layer::GAME);
    for (int i = games.numChildren(); i-- > 0;) {
        if (auto* last = dynamic_cast<view::SlotMachineView*>(games.childAt(i))) {
            last->removeFromParent(true);
            _slots->abort(); // its seat may still be on the way
        }
    }
    if (!isSeated)
        return _bank->resetGame(); // whoever was brought back to the lobby has left a machine without this
    _player->leaveTable();
    _bank->resetGame(); // clears the seats of the old machine
    _mcp->setState(_mcp->isCurrentStateMap() ? model::MasterControlProgram::STATE_MAP_SLOTS_GAME
                                             : model::MasterControlProgram::STATE_SLOTS_GAME);
}

void PlaySlotsCommand::showView()
{
    const std::string type = viewOf(*_machine);
    auto* makeView = _injector->find<view::MakeSlotMachineView>(type);
    if (!makeView)
        return giveUp("there is no " + type);
    _phase = Showing;
    _view = (*makeView)(*_machine, _skipsSplash);
    if (_machine->isTemplateSlotsSpec()) { // hand-built machines show a message by themselves
        listenOnce(_view->removeFromStageSignal, [this] {
            later(0, [this] { // if it was the player who left, this command has ended by then
                if (_phase != Reloading)
                    giveUp("its files do not come");
            });
        });
    }
    listenOnce(_view->loadedSignal, [this] {
        ignore(_view->removeFromStageSignal);
        _progress->incrementProgress();
        if (_skipsSplash) // without a splash the loading view stays until the reels are ready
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
    if (_phase == Reloading || _hub->arePaused()) // what is missing still comes after the new login
        return;
    _phase = Reloading;
    _patience = later(patience, &PlaySlotsCommand::finish); // in case nobody logs in after the reload
    listenOnce(*_lobbyEntered, [this] {
        listenOnce(*_showPopup, &PlaySlotsCommand::finish); // the player is told the reason already
        later(untilLobbyIsSeen, [this] {
            ignore(*_showPopup);
            giveUp("the game was loaded anew");
        });
    });
}

void PlaySlotsCommand::giveUp(const std::string& why, const char* message)
{
    _console->logError("Machine " + std::to_string(_specId) + " cannot be opened: " + why);
    _hideLoading->dispatch();
    games::sendAway(*_showPopup, util::i18n::Translation::get("UI", "BaseService_11"),
        util::i18n::Translation::get("UI", message), *_returnToLobby);
    if (_players)
        // The price of a tournament may have been deducted from the shown balance, but was not paid.
        _players->updatePlayerDataWhenReady();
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
