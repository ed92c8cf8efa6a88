#include "profiles/PlayerCard.h"
#include "display/Image.h"
#include "display/Painter.h"
#include "reflect/Describe.h"
#include "ui/controls/LocLabel.h"

namespace view {

void PlayerCard::show()
{
    if (auto* ground = getImage("backgroundImage", true); ground && _background)
        ground->setTexture(_background);
    if (auto* picture = getImage("profilePicImage"); picture && _picture) {
        picture->setVisible(bool(*_picture));
        picture->setTexture(*_picture);
        picture->setBlendMode(display::BlendMode::None); // draw the picture opaque, even if it has transparent parts
    }
    write("playerNameLabel", _name);
    write("levelValueLabel", _level);
    if (auto* chips = getLocLabel("totalChipsLabel"))
        chips->setData({_chips});
    setShownIfThere("levelIcon", !_level.empty());
    setShownIfThere("chipsIcon", !_chips.empty());
}

void PlayerCard::describe(Describe<PlayerCard>& c)
{
    using T = PlayerCard;
    c.base<BaseView>();
    c.writeOnly<&T::setBackgroundImageTexture>("backgroundImageTexture");
    c.writeOnly<&T::setProfilePicImageTexture>("profilePicImageTexture");
    c.writeOnly<&T::setPlayerNameLabelText>("playerNameLabelText");
    c.writeOnly<&T::setLevelValueLabelText>("levelValueLabelText");
    c.writeOnly<&T::setTotalChipsLabelText>("totalChipsLabelText");
}

}
