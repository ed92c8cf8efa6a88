#pragma once
#include "view/BaseView.h"

namespace view {

// A star that flies off the screen with the player's gift.
class OutgoingFloater : public BaseView {
public:
    explicit OutgoingFloater(std::string giftPicture); // an address, or the name of a texture

protected:
    void viewLoaded(resources::ResourceBundle&) override;
    void layoutComplete() override;

private:
    void appear();
    void sendFloaterTo(double seconds, Point end, double curve);
    void vanish();

    const std::string _giftPicture;
    Inject<sounds::ISoundManager> _allSounds;
};

}
