#pragma once
#include "player/PlayerModel.h"
#include "profiles/PlayerProfileResponse.h"
#include "view/BaseView.h"

namespace view {

// A tab of the profile dialog. The dialog sets the profile, before or after the layout is loaded.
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

    virtual void showFTUE(BaseView& /*dialog*/) { } // the help for new players; called each time the tab is shown
    BaseSignal closeAll{"ProfileView_closeAll"}; // closes the dialog, because the player goes elsewhere

protected:
    using BaseView::initialize; // a control's own start is another function
    void layoutComplete() override
    {
        if (_profile)
            fill();
    }
    virtual void fill() = 0; // called once
    const Profile& profile() const { return *_profile; }
    const dataModel::GameMembership& summary() const { return *_profile->playerSummary; }
    bool isOwn() const // false until the profile is set
    {
        return _profile && _viewer->identity() && summary().userId == _viewer->identity()->userId;
    }

private:
    Ref<const Profile> _profile;
    Inject<model::PlayerModel> _viewer;
};

}
