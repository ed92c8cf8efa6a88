#pragma once
#include "doors/IFacebookService.h"
#include "doors/IFriendService.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

// How the player's friends get from the social network to the game server and back.
namespace command {

class GetFriendsFromServerCommand : public Command {
public:
    void execute() { _friends->getFriends(&*_getNetworkFriends); }

private:
    Inject<service::IFriendService> _friends;
    Inject<BaseSignal> _getNetworkFriends{"GetFacebookFriendsCommandSignal"}; // the server has none yet
};

class GetFacebookFriendsCommand : public Command {
public:
    void execute() { _network->loadFriends(); }

private:
    Inject<service::IFacebookService> _network;
};

class PostFriendsToServerCommand : public Command {
public:
    void execute()
    {
        if (const Value friends = _network->friends(); friends.size() > 0)
            _friends->setFriends(friends);
    }

private:
    Inject<service::IFacebookService> _network;
    Inject<service::IFriendService> _friends;
};

class GetOnlineFriendsCommand : public Command {
public:
    void execute()
    {
        if (!_friends->isProcessing())
            _friends->getOnlineFriends();
    }

private:
    Inject<service::IFriendService> _friends;
};

}
