#include "core/IStatsController.h"
#include "device/Browser.h"
#include "display/Touch.h"
#include "doors/Accounts.h"
#include "doors/Ads.h"
#include "player/PlayerModel.h"
#include "promotion/CampaignPicture.h"
#include "records/ActiveExperiments.h"
#include "records/CrossPromoSpecs.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "texts/LocUtil.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "view/offerDialog.h"
#include "wiring/Injector.h"

namespace {

using display::TouchPhase;

// Promotes another game of the makers with a large picture or an animation.
class XpromoSingleViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        _campaign = _campaigns->nextInterstitial();
        if (!_campaign || !_campaigns->hasTicket(*_campaign))
            return leave();
        addButtonListeners("clickPromo", [this] {
            count("xpromo_click");
            _browser->open(_campaigns->replaceClickURL(*_campaign, "XpromoSingle"), true);
            closeDialog();
        });
        if (_campaign->variants.isEmpty())
            return;
        _campaigns->recordLastSeenPromotion(_campaign->campaignName);
        const auto variant = _campaigns->getCampaignVariantSpec(*_campaign);
        if (!variant)
            return;
        if (!variant->heroSpine.empty())
            return showFigures(*variant);
        _picture = _injector->make<mediator::CampaignPicture>();
        _picture->show(getZAZImage("imageContainer"), variant->heroImage, bind([this](bool isThere) {
            if (isThere)
                count("xpromo_impression");
            else
                closeDialog();
        }));
    }

    void leave()
    {
        later(0, [this] { closeDialog(); });
    }

    void showFigures(const dataModel::spec::CrossPromoVariantSpec& variant)
    {
        addFigure(variant.heroSpine);
        const auto* incentive = variant.incentives.find(actionOf(_campaigns->getCampaignVariantName(*_campaign)));
        if (!incentive || !*incentive || (*incentive)->rewardSpine.empty())
            return;
        addFigure((*incentive)->rewardSpine);
        count("xpromo_impression");
    }

    void addFigure(const std::string& skeleton)
    {
        auto* place = getControl<display::Container>("spinePlacement");
        if (!place)
            return;
        if (auto* figure = dynamic_cast<ui::controls::VAVIvade*>(view().instantiateStyle("spineStyle", place, false).get())) {
            figure->setLayoutName(skeleton);
            figure->playAnimation("animation", true);
        }
    }

    // The action that earns the reward in the other game. The name of the variant begins with it, for example "purchase_2".
    static std::string_view actionOf(std::string_view variant)
    {
        return variant.starts_with("purchase") ? "purchase"
            : variant.starts_with("install")   ? "install"
            : variant.starts_with("level")     ? "level:10"
                                               : "";
    }

    void count(const char* action) const { _stats->event({"Marketing", action, _campaign->campaignName, "hero"}); }

    service::ICrossPromoService::Campaign _campaign;
    Ref<mediator::CampaignPicture> _picture;

    Inject<device::Browser> _browser;
    Inject<Injector> _injector;
    Inject<service::ICrossPromoService> _campaigns;
    Inject<service::IStatsController> _stats;
};

// Promotes the makers' blackjack game in words only.
class XPromo2 : public mediator::BaseDialog2ViewMediator { };

// Promotes the makers' blackjack game, with links to three stores or a link by email.
class xPromoDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    void viewLoaded() override
    {
        setContextText("title", "GET " + util::LocUtil::numberWithGrouping(bonus()) + " CHIPS!");
        if (player && player->hasValidEmail)
            setShownIfThere("emailNow", true);
    }

    void registerListeners() override
    {
        for (const auto& [image, page] :
            {std::pair("downloadNow", &*_applePage), {"downloadNow2", &*_googlePage}, {"downloadNow3", &*_amazonPage}}) {
            if (auto* control = getControl(image)) {
                control->setTouchable(true);
                listen(*control, display::EventType::Touch,
                    [this, control, page = *page](const display::TouchEvent& event) { touched(event, *control, page); });
            }
        }
        addButtonListeners("emailNow", [this] {
            getControl<kit::Button>("emailNow")->setEnabled(false);
            _players->requestIpadDownloadLink();
            closeDialog();
        });
    }

    double bonus() const
    {
        constexpr double usual = 35'000;
        constexpr std::pair<const char*, double> bonuses[]
            = {{"35k", usual}, {"100k", 100'000}, {"500k", 500'000}, {"1M", 1'000'000}};
        double bonus = usual;
        for (const auto& [variant, amount] : bonuses) {
            if (_experiments->has(enums::ActiveExperiments::MOBILE_INSTALL_BONUS_AMOUNT, variant))
                bonus = amount;
        }
        return bonus;
    }

    void touched(const display::TouchEvent& event, display::DisplayObject& image, const std::string& page)
    {
        constexpr double hovered = 1.05;
        if (_login->platform == model::LoginModel::PLATFORM_WEB) {
            const double scale = event.touch(&image) ? hovered : 1;
            image.setScaleX(image.scaleX() < 0 ? -scale : scale);
            image.setScaleY(scale);
        }
        if (!event.touch(&image, TouchPhase::Ended))
            return;
        _browser->open(page);
        closeDialog();
    }

    Inject<device::Browser> _browser;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::LoginModel> _login;
    Inject<service::IPlayerService> _players;
    InjectOptional<std::string> _applePage{"blackjackApplePage"}, _googlePage{"blackjackGooglePage"},
        _amazonPage{"blackjackAmazonPage"};
};

}

namespace features {

void installCampaignDialogs(Kernel& k)
{
    view::offerDialog<XpromoSingleViewMediator>(k, "XpromoSingleView", "xpromoSingleLayout.json");
    view::offerDialog<xPromoDialogViewMediator>(k, "xPromoDialogView", "xPromoDialogViewLayout.json");
    view::offerDialog<XPromo2>(k, "XPromo2View", "XPromo2ViewLayout.json");
}

}
