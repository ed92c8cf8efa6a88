#pragma once
#include "wiring/Signal.h"

namespace util::statemachine {
class ZAZState;
}

namespace model {

// The state machine of the whole application: in which lobby or game the player is, or is leaving.
class IMasterControlProgram {
public:
    virtual ~IMasterControlProgram() = default;
    virtual void reset() = 0; // back to the top lobby; removes all listeners of states

    virtual const std::string& currentState() const = 0;
    virtual const std::string& previousState() const = 0;
    virtual void setState(std::string_view state) = 0; // ignored if the current state has no transition to it
    virtual void executeAction(std::string_view action) = 0; // for example "back"
    // Enters any lobby or game from any lobby, and from any game that was left, even if setState() would be ignored. False: the
    // player is still in another game. Use games::Travel, which leaves that game first.
    virtual bool travelTo(std::string_view state) = 0;
    // also dispatched when the action had no transition
    BaseSignal onChangeStateSignal{"MasterControlProgram_onChangeStateSignal"};

    // Null if there is no such state. States and their signals are replaced by reset().
    virtual util::statemachine::ZAZState* getStateByName(std::string_view) const = 0;
    virtual Signal<const Value&>* getStateEnteredSignalByName(std::string_view) const = 0;
    virtual Signal<const Value&>* getStateTearDownSignalByName(std::string_view) const = 0;

    const std::string& getCurrentGameType() const; // one of enums::GameType
    // The state to enter after the server has let the player leave the current game, for example "map_slots_server_leave". Empty
    // for games without a seat at the server.
    std::string_view serverLeaveState() const;
    bool isCurrentStateLobby() const { return isIn("_lobby"); }
    bool isCurrentStateSlots() const { return isIn("slots_"); } // also slot machines on the map
    bool isCurrentStateSlotsGame() const { return isIn("slots_game"); }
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
