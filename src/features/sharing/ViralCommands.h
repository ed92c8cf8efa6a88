#pragma once
#include "records/FriendRequests.h"
#include "records/ViralData.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace model {
class GenericToasterModel;
class IGameSpecs;
class IMFSModel;
}
namespace service {
class IViralService;
}

// Requests to friends, from the player's choice to the note that they were sent.
namespace command::viral {

// The network takes only so many receivers at once.
class SendRequestCommand : public Command {
public:
    void execute(const dataModel::MFSRequestData&, const std::vector<Ref<dataModel::PlayerSummary>>& friends);

private:
    Inject<model::IGameSpecs> _specs;
    Inject<service::IViralService> _viral;
};

class RecordRequestSentCommand : public Command {
public:
    void execute(const dataModel::RequestSentInfo&);

private:
    Inject<model::IMFSModel> _friends;
    Inject<service::IViralService> _viral;
    Inject<BaseSignal> _friendsChanged{"UpdateFriendsStatusSignal"};
};

class DisplayRequestSentToasterCommand : public Command {
public:
    void execute(const dataModel::RequestSentInfo&);

private:
    Inject<model::GenericToasterModel> _toasters;
};

}
