#pragma once
#include "doors/Blackjack.h"
#include "doors/Poker.h"
#include "doors/Slots.h"
#include "records/Concurrents.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace model {
class ExperimentModel;
class IGameSpecs;
class IMasterControlProgram;
class PlayerModel;
}
namespace games {
class Travel;
}
namespace service {
class IPlayerService;
}
namespace sounds {
class ISoundManager;
}
namespace util {
class SlotsUtil;
}

namespace model {

// Finds out where other players are, and takes the player there: leaves the current game and joins theirs. This continues after
// the profile dialog was closed.
class FriendVisit : public Scoped {
public:
    struct Place {
        enum Kind { None, Machine, Table, PokerTable } kind = None; // None: nobody can be joined there
        int32_t specId = 0;
        double gameId = 0;
        std::string name; // display name; empty in a lobby
        std::string text; // a sentence that names the place
        bool isTournament = false;
        bool isOnMap = false; // a machine on the map, where everybody plays alone
        bool isLocked = false;
    };
    Place placeOf(double gameSpecId, double gameId = 0) const;
    bool isInHouse(const Place&) const; // this build includes the game
    bool isOffered(const Place&) const; // friends can be joined in this kind of game
    bool isOpen(const Place&) const; // the player can join now

    void join(const Place&, const std::string& userId);
    void play(const Place&); // without joining anybody

private:
    static const char* stateOf(const Place&);

    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<ExperimentModel> _experiments;
    Inject<IGameSpecs> _specs;
    Inject<IMasterControlProgram> _mcp;
    Inject<PlayerModel> _player;
    Inject<games::Travel> _travel;
    Inject<util::SlotsUtil> _machines;
    Inject<service::IPlayerService> _players;
    Inject<sounds::ISoundManager> _sounds;
    InjectOptional<signals::command::SlotsSitWithFriendCommandSignal> _sitAtMachine{"SlotsSitWithFriendCommandSignal"};
    InjectOptional<signals::command::PlaySlotsCommandSignal> _playSlots{"PlaySlotsCommandSignal"};
    InjectOptional<signals::command::SitWithFriendCommandSignal> _sitAtTable;
    InjectOptional<signals::command::SitAtThemeCommandSignal> _playAtTable;
    InjectOptional<signals::command::WatchPokerTableCommandSignal> _watchPoker;
    InjectOptional<BaseSignal> _machineTournament{"DisplayTournamentBuyInSlotsCommand"}, _displayLobby{"DisplayLobbySignal"};
};

std::string spacedName(std::string_view codeName); // "HarbourLights" becomes "Harbour Lights"

}
