#pragma once
#include "profiles/PlayerProfileResponse.h"
#include "view/BaseView.h"

namespace view {

// One side of a player's profile. The dialog around it brings the profile, before or after the tab has its controls.
class ProfileTab : public BaseView {
public:
    using Profile = dataModel::PlayerProfileResponse;
    explicit ProfileTab(std::string layout)
        : BaseView(std::move(layout))
    {
        _showActivity = false;
    }
    void initialize(Ref<const Profile> profile)
    {
        _profile = std::move(profile);
        if (isLoaded())
            fill();
    }

    virtual void explain(BaseView& /*dialog*/) { } // each time it shows
    BaseSignal closeAll{"ProfileView_closeAll"}; // the player goes elsewhere

protected:
    void layoutComplete() override
    {
        if (_profile)
            fill();
    }
    virtual void fill() = 0; // once
    const Profile& profile() const { return *_profile; }
    const dataModel::GameMembership& summary() const { return *_profile->playerSummary; }

private:
    Ref<const Profile> _profile;
};

}
