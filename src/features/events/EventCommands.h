#pragma once
#include "server/DelayedEventsModel.h"
#include "server/PlayerEventModel.h"
#include "server/SocialEventModel.h"
#include "wiring/Command.h"

class Injector;

// Commands that pass each waiting event on to the command that is mapped under the event's type. If one of them fails, the others
// are processed nevertheless.
namespace command::event {

void showSocialEvent(Injector&, const dataModel::event::socialEvents::SocialEvent&);

class ProcessPlayerEventsCommand : public Command {
public:
    void execute();

private:
    Inject<Injector> _injector;
    Inject<model::PlayerEventModel> _events;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::LoginModel> _login;
};

class ProcessDelayedEventsCommand : public Command {
public:
    void execute(uint32_t typeFlag);

private:
    Inject<model::DelayedEventsModel> _events;
};

class ProcessSocialEventsCommand : public Command {
public:
    void execute();

private:
    Inject<Injector> _injector;
    Inject<model::SocialEventModel> _events;
};

}
