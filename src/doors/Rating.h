#pragma once

namespace service {

// Asks players to rate the game in the store, at moments when they are probably pleased.
class IAppRatingService {
public:
    virtual ~IAppRatingService() = default;
    virtual void initialize() { } // call it after the login
    virtual void onLevelUp(double /*level*/) { }
    virtual void onBigWin(double /*win*/) { }
    virtual void onTournamentWin(double /*place*/) { }
    virtual void onPurchase() { }
    virtual void remindLater() { }
    virtual void turnOff() { } // never ask again: the player has rated the game, or doesn't want to
};
class NullAppRatingService : public IAppRatingService { };

}
