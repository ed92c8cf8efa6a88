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

// The steps from the start to a logged-in player: with the social network, with the account that is stored on this device, or
// through the login screen.
namespace command::login {

// Runs when the initial data are loaded. If the player isn't logged in at the social network, "fb_login_fail" starts the login
// with the game's own account.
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

// For builds in a web page: logs in with the name that the configuration gives as "developerUserName".
class WebLoginCommand : public Command {
public:
    void execute();

private:
    Inject<service::ILoginService> _login;
    InjectOptional<std::string> _userName{"developerUserName"};
};

// Logs in the account that was last used on this device. Does nothing if the player is logged in already, because the social
// network may report its failure late.
class ZAZLoginCommand : public Command {
public:
    void execute();

private:
    Inject<service::ZAZService> _accounts;
    Inject<model::LoginModel> _login;
    Inject<BaseSignal> _noLogin{"ZAZNoLoginKesIdSignal"};
};

// Requests a token for the next login.
class ZAZLoginTokenCommand : public Command {
public:
    void execute();

private:
    Inject<service::ZAZService> _accounts;
};

}
