#pragma once
#include <cstdint>
#include <string_view>

namespace view {

// Offers that come between two activities.
class IInterstitialManager {
public:
    virtual ~IInterstitialManager() = default;
    virtual void showInterstitial() = 0; // shows the next offer that is due, if any
    // `name` is "inbox", "buyChips", "buyZolts", "buyDrinks", "sendGifts", "inviteFriends", "holidaySale", "motd", "xpromo",
    // "crossPromo" or "dailyChallenge". `force` shows it even if it isn't due, because the player has asked for it. True if a
    // popup is open or will open.
    virtual bool showSpecificInterstitial(std::string_view name, bool force = false) = 0;
    // Shows something that belongs to this moment even if no offer is due. Not if the player has come home to take a break.
    void greet(std::string_view name)
    {
        if (!isBreak())
            showSpecificInterstitial(name, true);
    }
    virtual bool isBreak() const { return false; }
    virtual void displaySpecificDrink(int32_t specId = -1) = 0; // -1: no drink is selected
    virtual bool holidaySaleAvailable() const = 0;

    bool inAppEntryMode = false; // the offers after the login are still being shown; showInterstitial() does nothing
    bool useAppLink = false; // the game was opened by a link: its destination comes before any offer
};

}
