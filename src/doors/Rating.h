#pragma once

namespace service {

// Asks the player for stars in the store, at moments when he is likely to be pleased.
class IAppRatingService {
public:
    virtual ~IAppRatingService() = default;
    virtual void initialize() = 0; // once it is known who plays
    virtual void onLevelUp(double level) = 0;
    virtual void onBigWin(double win) = 0;
    virtual void onTournamentWin(double place) = 0;
    virtual void onPurchase() = 0;
    virtual void remindLater() = 0;
    virtual void turnOff() = 0; // he has rated, or never will
};

}
