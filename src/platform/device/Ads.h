#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <string>

namespace device {

enum class AdKind { Interstitial, Rewarded };
enum class AdDisplay { Displayed, Hidden };
enum class Reward { Accepted, OverQuota, Rejected, Declined, Failed };

// Full-screen ads. The game runs on below them.
class Ads : public Scoped {
public:
    virtual void start(const std::string& key) = 0;
    virtual void setUserName(const std::string&) = 0; // whom the network names to the game server for a watched video

    virtual void showInterstitial() = 0;
    virtual void preloadRewarded() = 0;
    virtual bool isRewardedReady() const = 0;
    virtual void showRewarded() = 0;

    // Displayed, the reward, Hidden. Where there was no ad, only Hidden.
    Signal<AdKind, AdDisplay> display;
    Signal<AdKind, bool, int, bool> loaded; // whether it did, else the error's code, and whether there was just nothing to show
    Signal<Reward, std::string, double, int> rewarded; // currency and amount, or the error's code
};

}
