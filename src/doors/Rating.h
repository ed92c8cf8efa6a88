#pragma once

namespace service {

// Asks the player to rate the game in the store, at moments when he is probably pleased.
class IAppRatingService {
public:
    virtual ~IAppRatingService() = default;
    virtual void initialize() { } // call it after the login
    virtual void onLevelUp(double /*level*/) { }
    virtual void onBigWin(double /*win*/) { }
    virtual void onTournamentWin(double /*place*/) { }
    virtual void onPurchase() { }
    virtual void remindLater() { }
    virtual void turnOff() { } // never ask again: he has rated the game, or doesn't want to
};
class NullAppRatingService : public IAppRatingService { };

}
