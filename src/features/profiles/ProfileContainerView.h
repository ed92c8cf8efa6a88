#pragma once
#include "profiles/PlayerProfileResponse.h"
#include "view/BaseDialog2View.h"

class Kernel;
class Registry;

namespace view {

// The profile of one player, on several tabs.
class ProfileContainerView : public BaseDialog2View {
public:
    using Profile = dataModel::PlayerProfileResponse;
    ProfileContainerView(const Profile& profile, std::string tab)
        : BaseDialog2View("profileContainerLayout.json")
        , playerProfile(&profile)
        , initialTab(std::move(tab))
    {
    }
    std::string viewName() const override { return "ProfileContainerView"; }

    const Ref<const Profile> playerProfile;
    const std::string initialTab;
};

using MakeProfileShareView = std::function<Ref<display::DisplayObject>(const std::string& status)>; // "ProfileShareView"

void offerProfiles(Kernel&);
void offerLeaderboard(Kernel&);
void offerLeaderboardRows(Registry&);
void offerTablePlayers(Kernel&);

}
