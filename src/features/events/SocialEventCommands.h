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

// What the player is shown of others.
namespace command::event {

// For the events of the room that is open. Rooms are found under the name of their kind of game.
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

// A friend has come among the first six of a leaderboard. The player hears of one such thing a minute.
class MoversListChangeSocialEventCommand : public Command {
public:
    void execute(const dataModel::event::socialEvents::MoversListChange&);

private:
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::PlayerModel> _player;
};

class NowPlayingSocialEventCommand : public Command {
public:
    void execute() { } // nobody needs to know
};

}
