#pragma once
#include "display/Forward.h"
#include "records/Concurrents.h"
#include "records/PlayerIdentity.h"
#include "server/BaseService.h"
#include <functional>

namespace model {
class TournamentManager;
}

namespace dataModel {

// The slot tournament in which another player takes part. It may have begun.
struct FriendsTournament : CurrentSlotsTournamentTheme {
    Ref<const PlayerIdentity> companion;
    static void describe(Describe<FriendsTournament>&);
};

}

namespace view {

// The dialog for entering it, also "TournamentBuyInDialogView".
using MakeFriendsTournamentView = std::function<Ref<display::DisplayObject>(const dataModel::FriendsTournament&)>;

}

namespace service {

class FriendsTournamentService : public BaseService {
public:
    FriendsTournamentService() { repeatsRequests = true; }
    void follow(const std::string& userId); // offers the entry to this player's tournament, or tells that it is too late

private:
    void found(const Value& answer, const dataModel::Response&);
    Inject<model::TournamentManager> _manager;
};

}
