#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace model {
class ExperimentModel;
}

// What follows from the list of games that this build offers: "slots", "poker", "map:4001" ...
namespace util::LobbyUtil {

using Games = std::vector<std::string>;

int getMapSpecId(const Games&); // -1 without a map
std::string getLobbyState(std::string_view gameType); // of the application's state machine; for others that of the slots
std::string determineTopMostLobby(const Games&);
bool isOffered(const Games&, const model::ExperimentModel&, std::string_view gameType); // some are still being tried out

}
