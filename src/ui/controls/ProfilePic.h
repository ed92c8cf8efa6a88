#pragma once
#include "records/PlayerIdentity.h"
#include "view/BaseView.h"

namespace service {
class IStatsService;
}

namespace ui::controls {

void roundOff(display::DisplayObject& picture); // to a circle as wide as it is now

// The picture of a player, with a banner for the name and a frame. It shows itself while it has a player.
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

// Opens the player's profile.
class ProfilePic : public ProfilePicBase {
public:
    using ProfilePicBase::ProfilePicBase;
    bool openProfileOnClick = true;
    bool circularMask = false; // as large as the picture is when the layout is complete
    static void describe(Describe<ProfilePic>&);

protected:
    void layoutComplete() override;
    void onClick() override;

private:
    InjectOptional<service::IStatsService> _stats;
};

}
