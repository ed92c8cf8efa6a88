#include "lobby/LobbyUtil.h"
#include "base/Numbers.h"
#include "games/MasterControlProgram.h"
#include "records/ActiveExperiments.h"
#include "records/GameType.h"
#include "server/ExperimentModel.h"
#include <algorithm>

namespace util {

using enums::GameType;
using model::MasterControlProgram;

namespace {

std::string upperCase(std::string_view text)
{
    std::string upper(text);
    std::ranges::transform(upper, upper.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    return upper;
}

bool isMap(const std::string& game)
{
    return game.starts_with("map");
}

}

int LobbyUtil::getMapSpecId(const Games& games)
{
    const auto map = std::ranges::find_if(games, isMap);
    if (map == games.end())
        return -1;
    const size_t colon = map->find(':');
    return colon == map->npos ? 0 : toInt32(readNumber(std::string_view(*map).substr(colon + 1)));
}

std::string LobbyUtil::getLobbyState(std::string_view gameType)
{
    const std::pair<std::string_view, const char*> lobbies[]
        = {{GameType::BLACKJACK, MasterControlProgram::STATE_BLACKJACK_LOBBY},
            {GameType::POKER, MasterControlProgram::STATE_POKER_LOBBY},
            {GameType::VIDEOPOKER, MasterControlProgram::STATE_VIDEOPOKER_LOBBY},
            {GameType::MAPSLOTS, MasterControlProgram::STATE_MAP_SLOTS_LOBBY},
            {GameType::BINGO, MasterControlProgram::STATE_BINGO_LOBBY}, {GameType::KENO, MasterControlProgram::STATE_KENO_LOBBY}};
    const std::string type = upperCase(gameType);
    const auto* found = std::ranges::find(lobbies, std::string_view(type), &std::pair<std::string_view, const char*>::first);
    return found == std::end(lobbies) ? MasterControlProgram::STATE_SLOTS_LOBBY : found->second;
}

std::string LobbyUtil::determineTopMostLobby(const Games& games)
{
    if (games.size() != 1)
        return MasterControlProgram::STATE_TOP_LOBBY;
    return isMap(games[0]) ? MasterControlProgram::STATE_MAP_SLOTS_LOBBY : getLobbyState(games[0]);
}

bool LobbyUtil::isOffered(const Games& games, const model::ExperimentModel& experiments, std::string_view gameType)
{
    const std::string type = upperCase(gameType);
    if (std::ranges::none_of(games, [&](const std::string& game) { return upperCase(game) == type; }))
        return false;
    if (type == GameType::POKER)
        return experiments.offersPoker();
    if (type == GameType::KENO)
        return experiments.has(enums::ActiveExperiments::KENO_ON);
    return type != GameType::BINGO || experiments.has(enums::ActiveExperiments::BINGO_ON);
}

}
