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

namespace signals {
struct DisplayMessagePopupSignal;
}

namespace service {

class IPlayerService;
class IViralService;

// One currency for another, as a gift: the player pays, and somebody else gets it.
class CurrencyPackageStoreService : public BaseService {
public:
    void buyCurrencyPackage(int32_t packageId, const std::string& recipientId = {}, const std::string& customMessage = {});

protected:
    void postConstruct() override;

private:
    Inject<IPlayerService> _players;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
};

}

namespace model {

// What players can give each other, what it costs, and how it goes out.
class Gifts : public Scoped {
public:
    using SendGiftData = dataModel::social::SendGiftData;
    using Spec = dataModel::spec::CurrencyPurchasableSpec; // a drink or a package

    std::vector<Ref<const Spec>> all() const; // that are for sale: the packages, then the drinks, each from the cheapest on
    Ref<const Spec> find(uint32_t id) const; // none when there is none
    static bool isPackage(const Spec&);

    Balance& purse(std::string_view currency) const;
    static const char* iconOf(std::string_view currency); // a texture

    void send(const SendGiftData&); // an answer to an offer, a drink or a package
    void sendLater(double seconds, SendGiftData); // whoever has asked for it may have gone by then
    void claim(const dataModel::PendingReward&); // what it holds shows as soon as the server has paid it

    // How a grant is called, and its picture: an asset, or the name of a texture.
    struct Look {
        std::string name, picture;
    };
    Look lookOf(const dataModel::GrantableGeneric*) const;
    static bool isTexture(std::string_view picture) { return picture.find('.') == picture.npos; }

protected:
    void postConstruct() override;

private:
    std::vector<Ref<const dataModel::PendingReward>> _claims; // not answered yet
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
