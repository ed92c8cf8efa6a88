#pragma once
#include "view/BaseDialog2ViewMediator.h"

class Injector;

namespace dataModel::spec {
struct CrossPromoSpec;
struct CrossPromoVariantSpec;
}
namespace device {
class Browser;
}
namespace model {
class IGameSpecs;
class PlayerModel;
}
namespace resources {
class ResourceManager;
}
namespace service {
class ICrossPromoService;
class IOfferWallService;
class IV4VCService;
}
namespace signals {
struct DisplayMessagePopupSignal;
}

namespace view {

// Offers for free chips: another game of the makers, and beside it a video or tasks of advertisers. For zolts there are only the
// tasks.
class OfferwallView : public BaseDialog2View {
public:
    static constexpr const char* NAME = "OfferwallView";
    explicit OfferwallView(std::string currency)
        : BaseDialog2View("offerwallViewLayout.json")
        , currency(std::move(currency))
    {
    }
    std::string viewName() const override { return NAME; }
    const std::string currency;
};

}

namespace mediator {

class CampaignPicture;

class OfferwallViewMediator : public DialogMediatorOf<view::OfferwallView> {
    void registerListeners() override;

    bool mayOfferVideo();
    void chooseOthers();
    bool isShown(const char* column) const;
    void settle(); // makes the dialog narrower if one column is left, and closes it if there is none
    void narrow();

    void showCampaign();
    void showPicture(const dataModel::spec::CrossPromoVariantSpec&);
    void count(const char* action) const;

    void watchVideo();
    void followCampaign();
    void openWall();
    void completed();

    Ref<const dataModel::spec::CrossPromoSpec> _campaign;
    Ref<CampaignPicture> _picture;
    bool _isNarrow = false;

    Inject<Injector> _injector;
    Inject<device::Browser> _browser;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<service::IOfferWallService> _wall;
    Inject<service::IV4VCService> _videos;
    InjectOptional<service::ICrossPromoService> _campaigns;
    Inject<service::IStatsController> _stats;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
};

}
