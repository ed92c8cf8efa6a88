#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>
#include <string>

namespace dataModel::spec {
struct CrossPromoSpec;
struct CrossPromoVariantSpec;
}

namespace service {

// Full-page ads between two activities.
class IAdService {
public:
    virtual ~IAdService() = default;
    virtual void displayInterstitial() { } // shows an ad if the rules for ads allow one now
    Signal<bool> adEventSignal{"AdEventSignal"}; // true: an ad appears; false: it has closed
    Signal<double> videoPokerHandSignal{"VideoPokerHandSignal"}; // sent by video poker after each hand, with the win
    Signal<> leaveSinglePlayerGameSignal{"LeaveSinglePlayerGameSignal"}; // sent by video poker when the player leaves
    bool inFreeSpins = false, inSocialSpins = false; // no ad interrupts these
};
class NullAdService : public IAdService { }; // for a game without ads

// Full-page ads of a second network, shown when a game ends.
class IMoPubService {
public:
    virtual ~IMoPubService() = default;
    virtual void loadInterstitial() { }
    virtual bool isInterstitialLoaded() const { return false; }
    virtual bool displayInterstitial() { return false; }
};
class NullMoPubService : public IMoPubService { };

// Walls of advertisers' tasks that pay chips or zolts.
class IOfferWallService {
public:
    virtual ~IOfferWallService() = default;
    virtual bool available() const { return false; }
    virtual void showChipsOfferwall(Callback<> /*closed*/ = {}) { }
    virtual void showZoltsOfferwall(Callback<> /*closed*/ = {}) { }
};
class NullTrialpayService : public IOfferWallService { };

// Invites players to try the makers' other games. Each campaign has variants, of which a player sees one.
class ICrossPromoService {
public:
    using Campaign = Ref<const dataModel::spec::CrossPromoSpec>; // null: nothing to promote to this player
    using Variant = Ref<const dataModel::spec::CrossPromoVariantSpec>;

    virtual ~ICrossPromoService() = default;
    virtual void init() = 0; // chooses the campaigns for this player, at the first call after each login
    virtual void requestHandOffTickets() = 0; // a ticket opens the player's account in the other game
    virtual bool elligible() const = 0;

    // A random campaign. nextInterstitial() also remembers it as the current one.
    virtual Campaign nextInterstitial() = 0;
    virtual Campaign nextInboxItem() = 0;
    virtual std::string getCampaignVariantName(const dataModel::spec::CrossPromoSpec&) const = 0; // empty: none
    virtual Variant getCampaignVariantSpec(const dataModel::spec::CrossPromoSpec&) const = 0;
    // Players without a ticket aren't sent to the other game.
    virtual bool hasTicket(const dataModel::spec::CrossPromoSpec&) const = 0;
    virtual void recordLastSeenPromotion(const std::string& campaignName) = 0;
    virtual std::string replaceClickURL(const dataModel::spec::CrossPromoSpec&, std::string_view channel) const = 0;
};

}

namespace view {

// The view with all ways to earn free chips or zolts: films, advertisers' tasks, other games.
using MakeOfferwallView = std::function<Ref<display::DisplayObject>(const std::string& currency)>; // "OfferwallView"

}
