#pragma once
#include "wiring/Command.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"

class CommandMap;

namespace model {
class LoginModel;
}
namespace service {
class IFacebookService;
class ILoginService;
class ZAZService;
}

// The road from the start to the logged in player: with the social network, with the account that this device remembers, or by
// way of the login screen.
namespace command::login {

// The initial data are there: without the social network the own account's turn has come.
class CheckFacebookLoginCommand : public Command {
public:
    void execute();

private:
    InjectOptional<service::IFacebookService> _network;
    Inject<BaseSignal> _fail{"fb_login_fail"};
};

class MobileFBLoginCommand : public Command {
public:
    void execute();

private:
    Inject<CommandMap> _commands;
    InjectOptional<service::IFacebookService> _network;
    Inject<service::ILoginService> _login;
};

// Logs in the account that was last used here, unless the player is in already: the network may take its time to say no.
class ZAZLoginCommand : public Command {
public:
    void execute();

private:
    Inject<service::ZAZService> _accounts;
    Inject<model::LoginModel> _login;
    Inject<BaseSignal> _noLogin{"ZAZNoLoginKesIdSignal"};
};

// Asks for the token of the next login.
class ZAZLoginTokenCommand : public Command {
public:
    void execute();

private:
    Inject<service::ZAZService> _accounts;
};

}
