#pragma once
#include "records/PlayerIdentity.h"
#include "records/ViralData.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace model {
class GenericToasterModel;
class IGameSpecs;
class PlayerModel;
}
namespace processes {
class ProcessManager;
}
namespace service {
class IViralService;
}

namespace dataModel {

// What is sent to the friends that the player has chosen. The numbers are ids of specs.
struct MFSRequestData : Record {
    int32_t requestSpecId = 0;
    int32_t inviteSpecId = 0; // for those who do not play yet; 0: the same as for the others
    int32_t productSpecId = 0; // of a gift
};

}

namespace signals {

struct SendRequestSignal : Signal<const dataModel::MFSRequestData&, const std::vector<Ref<dataModel::PlayerSummary>>&> { };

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
    Inject<model::PlayerModel> _player;
    Inject<processes::ProcessManager> _processes;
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
