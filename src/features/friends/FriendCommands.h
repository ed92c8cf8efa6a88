#pragma once
#include "doors/Friends.h"
#include "doors/SocialNetwork.h"
#include "records/FriendRequests.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace model {
class LoginModel;
}
namespace service {
class OpenGraphUtil;
}
namespace view {
class PopupManager;
}

namespace command {

// Runs when the social network has sent the player's friends. Passes them on to the game server.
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

// Opens the dialog to choose friends. If the player has only a few, people are added who don't play yet and could be invited.
class DisplayMFSViewCommand : public Command {
public:
    using Friends = std::vector<Ref<dataModel::PlayerSummary>>;
    void execute(const dataModel::MFSRequestData&, const Friends&);

private:
    void loadInvitableFriends();
    void addInvitableFriends(const Friends&);
    void open();

    Ref<const dataModel::MFSRequestData> _request;
    Friends _friends;

    Inject<model::LoginModel> _login;
    Inject<model::IMFSModel> _selector;
    Inject<service::IFacebookService> _network;
    Inject<service::OpenGraphUtil> _permissions;
    Inject<view::PopupManager> _popups;
};

}
