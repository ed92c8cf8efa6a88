#pragma once
#include "records/GiftOffer.h"
#include "records/GiftSpecs.h"
#include "records/PendingRewardClaim.h"
#include "server/BaseService.h"

namespace model {

class Balance;
class IDrinksModel;
class IGameSpecs;
class ZAZSlotsPlayerModel;

}

namespace service {

class IPlayerService;
class IViralService;

// Buys packages that exchange one currency for another. The package can be a gift for another player.
class CurrencyPackageStoreService : public BaseService {
public:
    void buyCurrencyPackage(int32_t packageId, const std::string& recipientId = {}, const std::string& customMessage = {});

protected:
    void postConstruct() override;

private:
    Inject<IPlayerService> _players;
};

}

namespace model {

// The gifts that players can send to each other: their prices, how they are sent and claimed.
class Gifts : public Scoped {
public:
    using SendGiftData = dataModel::social::SendGiftData;
    using Spec = dataModel::spec::CurrencyPurchasableSpec; // a drink or a package

    std::vector<Ref<const Spec>> all() const; // all gifts for sale: packages, then drinks, each sorted by price
    Ref<const Spec> find(const SendGiftData&) const; // null if it doesn't exist
    static bool isPackage(const Spec&);

    static const char* iconOf(std::string_view currency); // name of a texture

    void send(const SendGiftData&); // an answer to an offer, a drink or a package
    Callback<const SendGiftData&> sending() { return bind(&Gifts::send); } // for dialogs that outlive who has opened them
    void sendLater(double seconds, SendGiftData); // also if the caller is gone by then
    void claim(const dataModel::PendingReward&); // the balances are updated as soon as the server has paid it

    // The name and picture of a grant. The picture is the path of an asset, or the name of a texture.
    struct Look {
        std::string name, picture;
    };
    Look lookOf(const dataModel::GrantableGeneric*) const;
    static bool isTexture(std::string_view picture) { return picture.find('.') == picture.npos; }

protected:
    void postConstruct() override;

private:
    std::vector<Ref<const dataModel::PendingReward>> _claims; // claimed, but not confirmed by the server yet
    Inject<IGameSpecs> _specs;
    Inject<ZAZSlotsPlayerModel> _player;
    InjectOptional<IDrinksModel> _drinks;
    Inject<service::IPlayerService> _players;
    Inject<service::CurrencyPackageStoreService> _packages;
    Inject<service::IViralService> _viral;
    Inject<signals::PendingRewardResultSignal> _claimed;
    Inject<BaseSignal> _inboxChanged{"viral_requests_loaded"};
};

}
