#pragma once
#include "records/GrantableGeneric.h"
#include "records/PendingReward.h"
#include "records/PlayerIdentity.h"
#include "records/ViralData.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace dataModel::spec {
struct CrossPromoSpec;
struct RewardSetSpec;
}
namespace dataModel {

// A row of the inbox. It has either a reward, or requests from friends (of the same kind, the oldest first), or a campaign for
// another game.
struct InboxDialogItemData : Record {
    Ref<const PendingReward> reward;
    std::vector<Ref<const ViralRequestData>> requests;
    Ref<const spec::CrossPromoSpec> campaign;
    bool isTooMuch = false; // exceeds the number of free chip gifts per day
};

}
namespace service {
class ICrossPromoService;
}
namespace util {
class ProfanityFilter;
}

namespace model {

class IDrinksModel;
class IMFSModel;
class IGameSpecs;
class IMutedPlayers;
class LoginModel;
class ZAZSlotsPlayerModel;

// The texts and the picture of a row. The texts are shown as they are, because some were written by other players.
struct InboxLook {
    std::string category, title, subtitle;
    std::string picture; // path of an asset, or a web address
    Ref<const dataModel::PlayerIdentity> sender; // if set, the sender's picture is shown instead
    std::string button = "{UI.claim}", secondButton; // references to texts
};

class InboxLooks : public Scoped {
public:
    static constexpr int MAX_FREE_CHIPS_CLAIMS = 5; // gifts of chips per day

    InboxLook of(const dataModel::InboxDialogItemData&) const;
    std::string createRewardName(const dataModel::spec::RewardSetSpec&) const; // "500 chips and 2 drinks"

    bool mayThank(const dataModel::PlayerSummary* sender) const; // false if the friend was thanked recently
    bool maySendKey(const dataModel::ViralRequestData&) const; // false if the friend who asks got one recently

private:
    using Grants = std::vector<Ref<const dataModel::GrantableGeneric>>;
    template <class T> bool fillAs(const dataModel::PendingReward&, InboxLook&) const;
    template <class T> void fill(const T&, InboxLook&) const;
    bool mayShare(const dataModel::PendingReward&) const;
    std::string drinkName(const dataModel::GrantableGeneric&) const;
    std::string rewardName(int32_t rewardSetSpecId) const;
    InboxLook ofReward(const dataModel::PendingReward&) const;
    InboxLook ofCampaign(const dataModel::spec::CrossPromoSpec&) const;
    InboxLook ofRequests(const dataModel::InboxDialogItemData&) const;
    void fillRewardRequest(const dataModel::InboxDialogItemData&, const std::string& sender, InboxLook&) const;

    Inject<IGameSpecs> _specs;
    Inject<LoginModel> _login;
    Inject<ZAZSlotsPlayerModel> _player;
    InjectOptional<IMutedPlayers> _muted;
    Inject<util::ProfanityFilter> _profanities;
    InjectOptional<IDrinksModel> _drinks;
    InjectOptional<IMFSModel> _friends;
    InjectOptional<service::ICrossPromoService> _campaigns;
};

}
