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

// Names overlap: the slots of the map come before the slots.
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
    tellViews();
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
