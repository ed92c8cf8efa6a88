#pragma once
#include "doors/IPlayerService.h"
#include "wiring/Command.h"

// What others ask the player service for, by signal.
namespace command {

class PlayerDataCommand : public Command {
public:
    void execute() { _player->updatePlayerData(); }

private:
    Inject<service::IPlayerService> _player;
};

class CheckPlayerEventsCommand : public Command {
public:
    void execute() { _player->checkPlayerEvents(); }

private:
    Inject<service::IPlayerService> _player;
};

class SaveSettingsCommand : public Command {
public:
    void execute() { _player->savePlayerSettings(); }

private:
    Inject<service::IPlayerService> _player;
};

class ClaimFreeChipsCommand : public Command {
public:
    void execute(bool asPending) { _player->claimFreeChips(asPending); }

private:
    Inject<service::IPlayerService> _player;
};

}
