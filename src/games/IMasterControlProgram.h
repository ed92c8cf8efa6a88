#pragma once
#include "wiring/Signal.h"

namespace util::statemachine {
class ZAZState;
}

namespace model {

// Where the player is: in a lobby, at a game, or on the way out of one.
class IMasterControlProgram {
public:
    virtual ~IMasterControlProgram() = default;
    virtual void reset() = 0; // back to the top lobby; whoever waited for a state hears nothing more

    virtual const std::string& currentState() const = 0;
    virtual const std::string& previousState() const = 0;
    virtual void setState(std::string_view state) = 0; // if the current one leads there
    virtual void executeAction(std::string_view action) = 0; // "back"
    BaseSignal onChangeStateSignal{"MasterControlProgram_onChangeStateSignal"}; // also when an action led nowhere

    // None when there is no such state. The state and its signals end with the next reset.
    virtual util::statemachine::ZAZState* getStateByName(std::string_view) const = 0;
    virtual Signal<const Value&>* getStateEnteredSignalByName(std::string_view) const = 0;
    virtual Signal<const Value&>* getStateTearDownSignalByName(std::string_view) const = 0;

    const std::string& getCurrentGameType() const; // one of enums::GameType
    // Where the current game goes when the server has let the player go: "map_slots_server_leave". Empty for games that have no
    // seat at the server.
    std::string_view serverLeaveState() const;
    bool isCurrentStateLobby() const { return isIn("_lobby"); }
    bool isCurrentStateSlots() const { return isIn("slots_"); } // on the map too
    bool isCurrentStateMap() const { return isIn("map_"); }
    bool isCurrentStateBlackjack() const { return isIn("blackjack_"); }
    bool isCurrentStatePoker() const { return isIn("poker_"); }
    bool isCurrentStateVideoPoker() const { return isIn("pokervideo_"); }
    bool isCurrentStateBingo() const { return isIn("bingo_"); }
    bool isCurrentStateKeno() const { return isIn("keno_"); }
    bool isCurrentStateTournament() const { return isIn("_tournament"); }

private:
    bool isIn(std::string_view part) const { return currentState().find(part) != std::string::npos; }
};

}
