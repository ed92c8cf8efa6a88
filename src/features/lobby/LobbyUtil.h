#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace model {
class ExperimentModel;
}

// Questions about the list of games that this build offers: "slots", "poker", "map:4001" ...
namespace util::LobbyUtil {

using Games = std::vector<std::string>;

int getMapSpecId(const Games&); // -1: no map
std::string getLobbyState(std::string_view gameType); // state of the application's state machine; unknown types: the slots lobby
std::string determineTopMostLobby(const Games&);
bool isOffered(const Games&, const model::ExperimentModel&, std::string_view gameType); // some games also depend on an experiment

}
