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

// Commands that send requests to friends and record the result.
namespace command::viral {

// Sends requests in batches, because the network limits the number of receivers.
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
