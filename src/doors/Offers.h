#pragma once
#include <cstdint>
#include <string_view>

namespace view {

// Offers that come between two activities.
class IInterstitialManager {
public:
    virtual ~IInterstitialManager() = default;
    virtual void showInterstitial() = 0; // whichever is due, if any
    // By force when the player has asked for it: "inbox", "buyChips", "buyZolts", "buyDrinks", "sendGifts", "inviteFriends",
    // "holidaySale", "motd", "xpromo", "crossPromo" or "dailyChallenge". True when a popup is up, or on its way.
    virtual bool showSpecificInterstitial(std::string_view name, bool force = false) = 0;
    virtual void displaySpecificDrink(int32_t specId = -1) = 0; // -1: none is chosen yet
    virtual bool holidaySaleAvailable() const = 0;

    bool inAppEntryMode = false; // the offers that greet the player are under way: showInterstitial does nothing
    bool useAppLink = false; // the player has followed a link into the game, and wants to get there
};

}
