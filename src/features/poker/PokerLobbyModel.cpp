#include "poker/PokerLobbyModel.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include <algorithm>

namespace model {

namespace PokerUtil = util::PokerUtil;

// Filters

const std::vector<int32_t>& PokerLobbyModel::getMatchingSpecs()
{
    selectedTableSpecIds = PokerUtil::getMatchingSpecs(*_specs, tableFilter);
    return selectedTableSpecIds;
}

std::vector<int32_t> PokerLobbyModel::getMatchingSpecs(const Filter& filter)
{
    return selectedTableSpecIds = PokerUtil::getMatchingSpecs(*_specs, filter);
}

void PokerLobbyModel::setSelectedTheme(std::string theme, int32_t id)
{
    _selectedTheme = std::move(theme);
    _selectedThemeId = id;
    selectedTableSpecIds.clear();
    const auto specs = PokerUtil::getAllCashGameSpecs(*_specs);
    for (const auto& spec : specs) {
        if (id == 0 || spec->id == id)
            selectedTableSpecIds.push_back(spec->id);
    }
}

void PokerLobbyModel::clearSelectedTheme()
{
    _selectedTheme.clear();
    _selectedThemeId = 0;
    selectedTableSpecIds.clear();
}

// Open tables

bool PokerLobbyModel::hasPlayer(const dataModel::PlayerIdentity& target, const Summary& game)
{
    return std::ranges::any_of(game.playerIds, [&](const auto& player) { return player && player->userId == target.userId; });
}

PokerLobbyModel::Tables PokerLobbyModel::filterGameSummaries(const Tables& games, const Filter& filter) const
{
    Tables found;
    std::ranges::copy_if(games, std::back_inserter(found), [&](const auto& game) {
        if ((filter.hideFull && game->seats <= int32_t(game->playerIds.size())) || (filter.hideEmpty && game->playerIds.empty()))
            return false;
        if (!filter.friendsOnly && !filter.followingOnly)
            return true;
        if (filter.friendsOnly
            && std::ranges::any_of(_player->friends(), [&](const auto& each) { return hasPlayer(*each, *game); }))
            return true;
        return filter.followingOnly && std::ranges::any_of(game->playerIds, [&](const auto& player) {
            return player && followed.contains(player->userId);
        });
    });
    return found;
}

void PokerLobbyModel::setAvailableTables(const Tables& tables)
{
    _availableTables = filterGameSummaries(tables, tableFilter);
    std::ranges::stable_sort(_availableTables, std::greater(), [](const auto& game) { return game->minFund; });
}

void PokerLobbyModel::setAvailableTablesWithSignal(const Tables& tables)
{
    setAvailableTables(tables);
    onAvailableTablesUpdate.dispatch();
}

PokerLobbyModel::Tables PokerLobbyModel::availableTables() const
{
    Tables rest;
    std::ranges::copy_if(_availableTables, std::back_inserter(rest),
        [this](const auto& game) { return !hideFullTables || game->players != game->seats; });
    const auto firstLocked = std::ranges::find_if(rest, [](const auto& game) { return game->locked; });
    const Tables tail(firstLocked, rest.end());
    rest.erase(firstLocked, rest.end());

    // Each pass skips tables of the same spec as the one before and leaves them for the next pass.
    Tables ordered;
    while (!rest.empty()) {
        Tables later;
        int32_t last = INT32_MIN;
        for (const auto& game : rest) {
            if (game->specId() == last) {
                later.push_back(game);
                continue;
            }
            last = game->specId();
            ordered.push_back(game);
        }
        rest = std::move(later);
    }
    ordered.insert(ordered.end(), tail.begin(), tail.end());
    return ordered;
}

// Joining a table

void PokerLobbyModel::joinTable(const JoinTableData& table)
{
    _isInHaste = false; // the player has chosen this table, so don't offer a seat at once
    _play->dispatch(table, MasterControlProgram::STATE_POKER_GAME, {.spectate = true});
}

void PokerLobbyModel::sitAtTable(const JoinTableData& table)
{
    _play->dispatch(table, MasterControlProgram::STATE_POKER_GAME, {});
}

void PokerLobbyModel::sitAtTournamentTable(const JoinTableData& table)
{
    _play->dispatch(table, MasterControlProgram::STATE_POKER_TOURNAMENT, {});
}

void PokerLobbyModel::nextGameAtTournamentTable(const JoinTableData& table)
{
    _play->dispatch(table, MasterControlProgram::STATE_POKER_TOURNAMENT, {.resit = true});
}

void PokerLobbyModel::joinRandomTable()
{
    constexpr double beginnersFund = 400;
    Filter filter = Filter::getDefaultFilter();
    filter.addRequirement("currency", "CHIPS");
    filter.addRequirement("numSeats", 6);
    filter.addRequirement("minBots", 2); // ignored, because specs have no such field
    filter.addRequirement("maxFund", beginnersFund);
    filter.addRequirement("limitPoker", limitPoker);
    _isInHaste = true;
    _service->joinRandom(PokerUtil::getMatchingSpecs(*_specs, filter));
}

void PokerLobbyModel::requestNewTable(const JoinTableData& table, bool autoSit)
{
    _newTable = {table, autoSit};
    _getNewTable->dispatch(table.specId);
}

void PokerLobbyModel::onTableCreated(const JoinTableData& table)
{
    if (!_newTable || _newTable->joinTableData.specId != table.specId)
        return;
    if (_newTable->bAutoSit)
        sitAtTable(table);
    else
        joinTable(table);
}

}
