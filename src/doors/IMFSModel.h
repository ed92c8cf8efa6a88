#pragma once
#include "records/PlayerIdentity.h"

namespace dataModel::spec {
struct ViralRequestSpec;
}

namespace model {

// Which friends the player may write to now.
class IMFSModel {
public:
    using Friends = std::vector<Ref<dataModel::PlayerSummary>>;
    virtual ~IMFSModel() = default;
    virtual Friends getFriendListForRequest(const dataModel::spec::ViralRequestSpec&) = 0;
    virtual Friends getGiftableFriends() = 0; // who can get a gift, whichever
    virtual Friends getRequestableFriends(std::string_view request) = 0; // "requestChips"
};

}
