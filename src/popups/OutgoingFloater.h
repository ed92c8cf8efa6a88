#pragma once
#include "view/BaseView.h"

namespace view {

// The star that flies away with what the player sends.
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
    InjectOptional<sounds::ISoundManager> _allSounds;
};

}
