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

// Full-page ads, which come between two things that a player does. On its own it is a game without any.
class IAdService {
public:
    virtual ~IAdService() = default;
    virtual void displayInterstitial() { } // now, if it may
    Signal<bool> adEventSignal{"AdEventSignal"}; // one comes on screen, or has left it
    Signal<double> videoPokerHandSignal{"VideoPokerHandSignal"}; // for video poker to tell: what the hand has won
    Signal<> leaveSinglePlayerGameSignal{"LeaveSinglePlayerGameSignal"}; // and that the player leaves
    bool inFreeSpins = false, inSocialSpins = false; // which nothing may interrupt
};

// Full-page ads of a second network, at the end of a game. On its own it has none either.
class IMoPubService {
public:
    virtual ~IMoPubService() = default;
    virtual void loadInterstitial() { }
    virtual bool isInterstitialLoaded() const { return false; }
    virtual bool displayInterstitial() { return false; }
};

// Tasks of others that the player takes up for a currency. On its own it has none.
class IOfferWallService {
public:
    virtual ~IOfferWallService() = default;
    virtual bool available() const { return false; }
    virtual void showChipsOfferwall(Callback<> /*closed*/ = {}) { }
    virtual void showZoltsOfferwall(Callback<> /*closed*/ = {}) { }
};

// Invites players to try the makers' other games. Each campaign has variants, of which a player sees one.
class ICrossPromoService {
public:
    using Campaign = Ref<const dataModel::spec::CrossPromoSpec>; // none: there is nothing to promote to this player
    using Variant = Ref<const dataModel::spec::CrossPromoVariantSpec>;

    virtual ~ICrossPromoService() = default;
    virtual void init() = 0; // finds out once what this player may see
    virtual void requestHandOffTickets() = 0; // which open the player's account in the other game
    virtual bool elligible() const = 0;

    // By chance. The first is for the view that shows it next.
    virtual Campaign nextInterstitial() = 0;
    virtual Campaign nextInboxItem() = 0;
    virtual std::string getCampaignVariantName(const dataModel::spec::CrossPromoSpec&) const = 0; // empty: none
    virtual Variant getCampaignVariantSpec(const dataModel::spec::CrossPromoSpec&) const = 0;
    virtual bool hasTicket(const dataModel::spec::CrossPromoSpec&) const = 0; // without one nobody is sent there
    virtual void recordLastSeenPromotion(const std::string& campaignName) = 0;
    virtual std::string replaceClickURL(const dataModel::spec::CrossPromoSpec&, std::string_view channel) const = 0;
};

}

namespace view {

// What brings free chips or zolts: films, tasks of others, other games.
using MakeOfferwallView = std::function<Ref<display::DisplayObject>(const std::string& currency)>; // "OfferwallView"

}
