#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <string>

namespace device {

enum class AdKind { Interstitial, Rewarded };
enum class AdDisplay { Displayed, Hidden };
enum class Reward { Accepted, OverQuota, Rejected, Declined, Failed };

// Full-screen ads of an ad network. The game goes on running below them.
class Ads : public Scoped {
public:
    virtual void start(const std::string& key) = 0;
    virtual void setUserName(const std::string&) = 0; // the network tells the game server this name after a watched video

    virtual void showInterstitial() = 0;
    virtual void preloadRewarded() = 0;
    virtual bool isRewardedReady() const = 0;
    virtual void showRewarded() = 0;

    // The order is: Displayed, `rewarded`, Hidden. If there was no ad to show, only Hidden is sent.
    Signal<AdKind, AdDisplay> display;
    Signal<AdKind, bool, int, bool> loaded; // success; the error's code; true if it failed only because there was no ad
    Signal<Reward, std::string, double, int> rewarded; // currency and amount, or the error's code
};

}
