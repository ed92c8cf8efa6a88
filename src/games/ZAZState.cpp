#include "games/ZAZState.h"

namespace util::statemachine {

ZAZState::ZAZState(std::string name)
    : State(std::move(name))
    , _processManager(processes::ProcessManager::instance().createMiniProcessManager(this->name()))
{
    tearDown.add(_always.bind([this] { leave(); }));
}

void ZAZState::leave()
{
    _processManager->tweens.completeAll(Animation::Fire);
    _processManager->purge();
    visit().clear();
    clearLocalVars();
}

void ZAZState::disposing()
{
    State::disposing();
    _processManager->dispose();
}

}
