#pragma once

namespace service {

// Asks the player to rate the game in the store, at moments when he is probably pleased.
class IAppRatingService {
public:
    virtual ~IAppRatingService() = default;
    virtual void initialize() = 0; // call it after the login
    virtual void onLevelUp(double level) = 0;
    virtual void onBigWin(double win) = 0;
    virtual void onTournamentWin(double place) = 0;
    virtual void remindLater() = 0;
    virtual void turnOff() = 0; // never ask again: he has rated the game, or doesn't want to
};

}
