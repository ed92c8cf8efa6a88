#pragma once
#include "gifts/Gifts.h"
#include "profiles/ProfileTab.h"

namespace model {
class IMutedPlayers;
}
namespace service {
class StatsService;
}
namespace signals {
struct SocialStateResponseSignal;
}

namespace view {

// The gifts that a player has sent and received recently, the latest first.
class GiftLogView : public ProfileTab {
public:
    GiftLogView()
        : ProfileTab("giftLogViewLayout.json")
    {
    }
    void showFTUE(BaseView& dialog) override;
    static void describe(Describe<GiftLogView>&);

private:
    void fill() override;
    void askForState();
    void stateArrived(const dataModel::SocialStateResponse&);
    template <class T> std::vector<Value> rows(const dataModel::SocialState&, std::vector<Ref<const T>>) const;
    model::Gifts::Look lookOf(const dataModel::GrantableGeneric&) const;
    void showSubTab(const std::string& name);

    bool _isFilled = false;
    Inject<model::Gifts> _gifts;
    Inject<model::PlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    Inject<service::StatsService> _profiles;
    Inject<signals::SocialStateResponseSignal> _socialState;
    InjectOptional<model::IMutedPlayers> _muted;
};

}
