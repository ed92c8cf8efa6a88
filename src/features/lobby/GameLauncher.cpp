#include "lobby/GameLauncher.h"
#include "core/MathUtil.h"
#include "core/ProcessManager.h"
#include "core/ProgressTrackerModel.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyUtil.h"
#include "machines/SlotMachineSpec.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "reflect/PropertyRef.h"
#include "server/ExperimentModel.h"
#include "server/StartupData.h"

namespace command::lobby {

using dataModel::spec::SlotMachineSpec;
using enums::GameType;
using model::MasterControlProgram;
namespace LobbyUtil = util::LobbyUtil;

namespace {

// Experiments can send new players to a game. The first match in this order counts.
const struct {
    const std::string& gameType;
    const char* name;
} newPlayerEntries[] = {{GameType::SLOTS, "slots"}, {GameType::BLACKJACK, "blackjack"}, {GameType::POKER, "poker"},
    {GameType::VIDEOPOKER, "videoPoker"}, {GameType::KENO, "keno"}, {GameType::BINGO, "bingo"}};

bool isEntry(const model::ExperimentModel& experiments, const char* game, const char* place)
{
    return experiments.has(enums::ActiveExperiments::NEW_PLAYER_ENTRY, std::string(game) + place);
}

}

bool GameLauncher::isOffered(const std::string& gameType) const
{
    return LobbyUtil::isOffered(*_games, *_experiments, gameType);
}

void GameLauncher::showLoading(double steps, double loaderUnits)
{
    _progress->resetProgress(steps, loaderUnits);
    _showLoading->dispatch();
}

bool GameLauncher::launch(const std::string& gameType, int32_t specId, const std::string& theme)
{
    const bool isOnMap = gameType == GameType::SLOTS && _mcp->isCurrentStateMap();
    if (!isOnMap && !isOffered(gameType))
        return false;
    const char* state = isOnMap            ? MasterControlProgram::STATE_MAP_SLOTS_GAME
        : gameType == GameType::SLOTS      ? MasterControlProgram::STATE_SLOTS_GAME
        : gameType == GameType::BLACKJACK  ? MasterControlProgram::STATE_BLACKJACK_GAME
        : gameType == GameType::POKER      ? MasterControlProgram::STATE_POKER_LOBBY
        : gameType == GameType::VIDEOPOKER ? MasterControlProgram::STATE_VIDEOPOKER_GAME
        : gameType == GameType::KENO       ? MasterControlProgram::STATE_KENO_GAME
                                           : MasterControlProgram::STATE_BINGO_GAME;
    if (!_mcp->travelTo(state))
        return false;
    _interactive->dispatch();
    if (gameType == GameType::SLOTS)
        _playSlots->dispatch(specId);
    else if (gameType == GameType::BLACKJACK)
        _sitAtTheme->dispatch(theme);
    else if (gameType == GameType::VIDEOPOKER)
        _playVideoPoker->dispatch(specId);
    else if (gameType == GameType::KENO)
        _playKeno->dispatch(specId);
    else if (gameType == GameType::BINGO)
        _playBingo->dispatch(specId);
    else
        _displayLobby->dispatch();
    return true;
}

// New players

std::string GameLauncher::newPlayersGame() const
{
    for (const auto& entry : newPlayerEntries) {
        if (isOffered(entry.gameType) && isEntry(*_experiments, entry.name, "Game"))
            return entry.gameType;
    }
    return {};
}

void GameLauncher::launchForNewPlayer(const std::string& gameType)
{
    launch(gameType, gameType == GameType::SLOTS ? firstSlotMachine() : gameType == GameType::VIDEOPOKER ? firstVideoPoker() : 0);
}

int32_t GameLauncher::firstSlotMachine() const
{
    const dataModel::StartupData* startup = _specs->startupData();
    if (!startup)
        return 0;
    const Date now = _time->serverNow();
    for (const auto& machine : startup->slotSpecs.as<SlotMachineSpec>()) {
        const bool isReleased = !machine->releaseDate.isSet() || machine->releaseDate.milliseconds <= now.milliseconds;
        if (machine->lobbyVisible(*_appVersion) && isReleased && machine->minLevel() <= _player->level())
            return machine->id;
    }
    return 0;
}

int32_t GameLauncher::firstVideoPoker() const
{
    constexpr int32_t always = 2000;
    for (const auto& spec : _specs->getSpecs("VideoPokerSpec")) {
        const double minLevel = PropertyRef(spec->exactClass(), "minLevel").number(*spec);
        if (!_player->isSpecLocked(spec->id, toInt32(minLevel)))
            return spec->id;
    }
    return always;
}

// Lobbies

std::string GameLauncher::firstLobby() const
{
    if (_player->xp() > 0)
        return _experiments->has(enums::ActiveExperiments::RETURNING_PLAYER_LOBBY_LASTGAMEPLAYED)
            ? lastGamesLobby()
            : MasterControlProgram::STATE_TOP_LOBBY;
    if (LobbyUtil::getMapSpecId(*_games) >= 0 && isEntry(*_experiments, "map", "Lobby"))
        return MasterControlProgram::STATE_MAP_SLOTS_LOBBY;
    for (const auto& entry : newPlayerEntries) {
        if (isOffered(entry.gameType)
            && (isEntry(*_experiments, entry.name, "Lobby") || isEntry(*_experiments, entry.name, "Game")))
            return LobbyUtil::getLobbyState(entry.gameType);
    }
    return MasterControlProgram::STATE_TOP_LOBBY;
}

std::string GameLauncher::lastGamesLobby() const
{
    const dataModel::GameReference* last = _player->lastGame.get();
    if (!last)
        return MasterControlProgram::STATE_TOP_LOBBY;
    const int32_t id = int32_t(last->gameSpecId);
    Ref<const SlotMachineSpec> machine = _specs->getSpec<SlotMachineSpec>(id);
    if (const dataModel::StartupData* startup = _specs->startupData(); startup && !machine) {
        for (const auto& each : startup->slotSpecs.as<SlotMachineSpec>()) {
            if (each->id == id)
                machine = each;
        }
    }
    if (machine && machine->mapSlot && LobbyUtil::getMapSpecId(*_games) >= 0)
        return MasterControlProgram::STATE_MAP_SLOTS_LOBBY;
    auto isA = [&](const std::string& gameType) {
        if (gameType == GameType::SLOTS)
            return bool(machine);
        const std::vector<const char*> types = gameType == GameType::BLACKJACK ? std::vector{"TableSpec"}
            : gameType == GameType::POKER      ? std::vector{"PokerTableSpec", "PokerTournamentTableSpec"}
            : gameType == GameType::VIDEOPOKER ? std::vector{"VideoPokerSpec"}
            : gameType == GameType::KENO       ? std::vector{"KenoSpec"}
            : gameType == GameType::BINGO      ? std::vector{"BingoLocationSpec"}
                                               : std::vector<const char*>();
        return std::ranges::any_of(types, [&](const char* type) { return bool(_specs->getSpec(type, id)); });
    };
    for (const auto& entry : newPlayerEntries) {
        if (isA(entry.gameType) && isOffered(entry.gameType))
            return LobbyUtil::getLobbyState(entry.gameType);
    }
    return MasterControlProgram::STATE_TOP_LOBBY;
}

}
