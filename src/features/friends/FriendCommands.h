#pragma once
#include "doors/Friends.h"
#include "doors/SocialNetwork.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace command {

// The social network has listed the player's friends.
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

}
