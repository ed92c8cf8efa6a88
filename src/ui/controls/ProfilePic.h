#pragma once
#include "records/PlayerIdentity.h"
#include "view/BaseView.h"

namespace service {
class IStatsService;
}

namespace ui::controls {

void roundOff(display::DisplayObject& picture, double part = 1); // to a circle with this part of the picture's current width

// The picture of a player, with a frame and a banner for the name. Visible while a player is set.
class ProfilePicBase : public view::BaseView {
public:
    static constexpr const char *CONTROLID_PROFILEPIC = "profilePic", *CONTROLID_NAMEGROUP = "nameGroup",
                                *CONTROLID_NAMELABEL = "nameLabel";
    explicit ProfilePicBase(std::string viewLayoutUrl = "profilePicLayout.json");

    const Ref<const dataModel::PlayerIdentity>& playerId() const { return _playerId; }
    void setPlayerId(Ref<const dataModel::PlayerIdentity>);
    bool nameBannerVisible() const { return _showsName; }
    void setNameBannerVisible(bool);
    bool profileFrameVisible = true;

    void setVisible(bool visible) override { BaseView::setVisible(visible && _playerId); }
    void forceVisible(bool visible) { BaseView::setVisible(visible); } // also without a player, until the picture changes
    static void describe(Describe<ProfilePicBase>&);

protected:
    void layoutComplete() override;
    void draw() override;
    virtual void onClick() { }

private:
    void touchedByPlayer(const display::TouchEvent&);

    Ref<const dataModel::PlayerIdentity> _playerId;
    bool _showsName = true;
};

// Also opens the player's profile when tapped.
class ProfilePic : public ProfilePicBase {
public:
    using ProfilePicBase::ProfilePicBase;
    bool openProfileOnClick = true;
    bool circularMask = false; // with the picture's size at the end of the layout
    static void describe(Describe<ProfilePic>&);

protected:
    void layoutComplete() override;
    void onClick() override;

private:
    InjectOptional<service::IStatsService> _profiles;
};

}
