#include "games/MasterControlProgram.h"
#include "base/Error.h"
#include "core/ConsoleModel.h"
#include "data/Json.h"
#include "device/Files.h"
#include "games/SignalJSONStateDecoder.h"
#include "records/GameType.h"
#include "view/SharedContext.h"

namespace model {

using enums::GameType;

// The states of the map contain "slots_" too, so check the map first.
const std::string& IMasterControlProgram::getCurrentGameType() const
{
    return isCurrentStateMap()       ? GameType::MAPSLOTS
        : isCurrentStateSlots()      ? GameType::SLOTS
        : isCurrentStateBlackjack()  ? GameType::BLACKJACK
        : isCurrentStateVideoPoker() ? GameType::VIDEOPOKER
        : isCurrentStatePoker()      ? GameType::POKER
        : isCurrentStateBingo()      ? GameType::BINGO
        : isCurrentStateKeno()       ? GameType::KENO
                                     : GameType::ALL;
}

std::string_view IMasterControlProgram::serverLeaveState() const
{
    const std::string& game = getCurrentGameType();
    return game == GameType::MAPSLOTS ? MasterControlProgram::STATE_MAP_SLOTS_SERVER_LEAVE
        : game == GameType::SLOTS     ? MasterControlProgram::STATE_SLOTS_SERVER_LEAVE
        : game == GameType::BLACKJACK ? MasterControlProgram::STATE_BLACKJACK_SERVER_LEAVE
        : game == GameType::POKER     ? MasterControlProgram::STATE_POKER_SERVER_LEAVE
        : game == GameType::BINGO     ? MasterControlProgram::STATE_BINGO_SERVER_LEAVE
                                      : "";
}

namespace {

const std::string journey = "travel to "; // the name of an action, followed by a state

}

void MasterControlProgram::postConstruct()
{
    const std::optional<Bytes> text = _files->read(device::Place::App, "states/application.json", 1 << 20);
    if (!text)
        throw DataError("states/application.json is missing");
    _definition = json::read(text->text());
    reset();
}

void MasterControlProgram::reset()
{
    if (_machine)
        _machine->dispose();
    _machine = util::statemachine::SignalJSONStateDecoder(_definition, *_injector, *_commands).build();
    _previous.clear();
    for (const auto& state : _machine->states())
        listen(state->tearDown, [this, left = state->name()] { _previous = left; });
    tellViews();
}

// For travelTo(): whoever is in a lobby, or has left their game, may go anywhere.
void MasterControlProgram::openRoads()
{
    State& here = _machine->current();
    const std::string_view left = serverLeaveState();
    const bool hasLeft = left.empty() ? here.name().ends_with("_player_leave") : here.name() == left;
    if (!isCurrentStateLobby() && !hasLeft)
        return;
    for (const auto& state : _machine->states())
        here.define(journey + state->name(), state->name());
}

bool MasterControlProgram::travelTo(std::string_view state)
{
    if (currentState() == state)
        return true;
    openRoads();
    changeState(journey + std::string(state), "travelTo()");
    if (currentState() != state)
        _console->logWarning("No road leads from " + currentState() + " to " + std::string(state));
    return currentState() == state;
}

void MasterControlProgram::tellViews()
{
    _shared->set("mcp_state", currentState());
}

void MasterControlProgram::setState(std::string_view state)
{
    if (currentState() == state)
        _console->logWarning("Trying to change state to the same state");
    else
        changeState(state, "setState()");
}

void MasterControlProgram::changeState(std::string_view action, const char* caller)
{
    _console->logDebug("MCPStateMachine changeState " + std::string(action) + " " + caller);
    _machine->perform(action);
    tellViews();
    onChangeStateSignal.dispatch();
}

Signal<const Value&>* MasterControlProgram::getStateEnteredSignalByName(std::string_view name) const
{
    State* state = getStateByName(name);
    return state ? &state->entered : nullptr;
}

Signal<const Value&>* MasterControlProgram::getStateTearDownSignalByName(std::string_view name) const
{
    State* state = getStateByName(name);
    return state ? &state->tearDown : nullptr;
}

}
