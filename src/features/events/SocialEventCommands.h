#pragma once
#include "wiring/Command.h"
#include "wiring/Inject.h"

class Injector;

namespace dataModel::event::socialEvents {
struct Haaaay;
struct MoversListChange;
struct NowPlaying;
}
namespace model {
class GenericToasterModel;
class IMasterControlProgram;
class PlayerModel;
}

// Commands that show events of other players.
namespace command::event {

// Handles the events of the current game room. The models of rooms are registered under the type of their game.
class ProcessGameSocialEventsCommand : public Command {
public:
    void execute();

private:
    Inject<Injector> _injector;
    Inject<model::IMasterControlProgram> _mcp;
};

// A friend has come online.
class HaaaaySocialEventCommand : public Command {
public:
    void execute(const dataModel::event::socialEvents::Haaaay&);

private:
    Inject<model::GenericToasterModel> _toasters;
};

// A friend has reached one of the first six places of a leaderboard. Toasters are at least two minutes apart.
class MoversListChangeSocialEventCommand : public Command {
public:
    void execute(const dataModel::event::socialEvents::MoversListChange&);

private:
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::PlayerModel> _player;
};

class NowPlayingSocialEventCommand : public Command {
public:
    void execute() { } // not shown to the player
};

}
