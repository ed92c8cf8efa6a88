#include "core/IStatsController.h"
#include "core/ProcessManager.h"
#include "core/TimeUtil.h"
#include "doors/Offers.h"
#include "doors/Store.h"
#include "player/OneProductSale.h"
#include "records/ActiveExperiments.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "store/GetNPurchaseFreeService.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/offerDialog.h"

namespace {

constexpr char oneProductDialog[] = "OneProductSaleDialogView";
constexpr double shortestSale = 500; // milliseconds; with less time left, the sale counts as over

// A sale of one package for a limited time: for players who have never bought anything, or for good customers.
class OneProductSaleDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        if (!chooseProduct()) {
            later(0, [this] { closeDialog(); });
            return;
        }
        addButtonListeners("buyButton", [this] {
            getButton("buyButton")->setEnabled(false);
            playSound("UI_Global_Buy");
            _isFree ? _freePurchases->freePurchase(_product) : _store->makePurchase(_product);
        });
        _store->expectPurchase();
        listenOnce(_store->purchaseCompletedSignal, [this] { closeDialog(); });
        _clock = every(1, &OneProductSaleDialogViewMediator::updateTime);
        updateTime();
    }

    bool chooseProduct()
    {
        const auto sold = _store->getProductsList();
        const auto sales = model::OneProductSale::all(*_player, sold);
        if (sales.empty())
            return false;
        const auto& sale
            = *std::ranges::max_element(sales, {}, [](const auto& each) { return each->expiration.milliseconds; }); // as its sign
        _product = sale->packageSpecId;
        _end = sale->expiration;
        const double saleBonus = _packages->getSaleBonusAmount(_product);
        if (auto* more = getLocLabel("bonusChips")) {
            more->setVisible(saleBonus > 0);
            more->setData({saleBonus});
        }
        if (auto* all = getLocLabel("chipAmountOffered"))
            all->setData({_packages->computePurchaseAmount(_product, true)});
        _isFree = _freePurchases->isFree(*sold.at(_product)); // as in the shop
        write("buyButton", _isFree ? util::i18n::Translation::get("UI", "shop_free") : sold.at(_product)->price);
        return true;
    }

    void updateTime()
    {
        const double left = _end.milliseconds - _time->serverNow().milliseconds;
        auto* label = getLocLabel("timeText");
        if (left >= shortestSale) {
            if (label)
                label->setData({util::TimeUtil::clockFormat(left)});
            return;
        }
        _clock.cancel();
        model::OneProductSale::end(*_player);
        if (label)
            label->setVisible(false);
        later(0, [this] { closeDialog(); });
    }

    int32_t _product = -1;
    bool _isFree = false;
    Date _end;
    Call _clock;
    Inject<model::PlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    Inject<service::GetNPurchaseFreeService> _freePurchases;
    Inject<service::IProductStoreService> _store;
    Inject<util::IPackageUtil> _packages;
};

struct Season {
    const char *variant, *title, *art;
};
constexpr Season seasons[] = {
    {"Fall", "Fall", "Fall"},
    {"Winter", "Winter", "Winter"},
    {"Valentines", "Valentines", "Valentines"},
    {"StPats", "StPats", "StPats"},
    {"Spring", "Printemps", "Spring"},
    {"Easter", "Easter", "Easter"},
    {"CincoMayo", "CincoMayo", "Cinco"},
    {"Mothers", "Mothers", "Mothers"},
    {"July4", "July4", "ForthOfJuly"},
    {"Summer", "Summer", "Summer"},
    {"Thanksgiving", "Thanksgiving", "Thanksgiving"},
};

// A sale of all packages, decorated for the season.
class HolidaySaleDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        _measures->event({"UI", "dialog_opened", "holiday_sale"});
        const auto* season = std::ranges::find_if(seasons,
            [this](const Season& each) { return _experiments->has(enums::ActiveExperiments::HOLIDAY_THEME, each.variant); });
        const bool isSeason = season != std::end(seasons);
        setShownIfThere("leafContainer", isSeason);
        if (auto* title = getLocLabel("holidaySaleTitle")) {
            if (isSeason)
                title->setText(std::string("{UI.holidaySaleTitle_") + season->title + "}");
            else
                title->setPlainText("");
        }
        const std::string art = isSeason ? season->art : "Fall";
        layout().skinControl("leftAccent", "SeasonalLeft/FrameAccent_Left_" + art);
        if (getControl("rightAccent", true))
            layout().skinControl("rightAccent", "SeasonalRight/FrameAccent_Right_" + art);
        if (getControl("rightAccentKK", true)) // a mirrored one
            layout().skinControl("rightAccentKK", "SeasonalLeft/FrameAccent_Left_" + art);
        _store->expectPurchase();
        listenOnce(_store->purchaseCompletedSignal, [this] { closeDialog(); });
    }

    Inject<model::ExperimentModel> _experiments;
    Inject<service::IProductStoreService> _store;
    Inject<service::IStatsController> _measures;
};

// Announces a sale with a countdown. After its start, the dialog leads to the shop.
class FacebookHarvestDialogViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        addButtonListeners("okButton", [this] { end(); });
        _clock = every(1, &FacebookHarvestDialogViewMediator::update);
        update();
    }

    void update()
    {
        constexpr double minute = 60'000, hour = 60 * minute, day = 24 * hour;
        const double now = _time->serverNow().milliseconds, start = _specs->getLiveConfigNumber("fbHarvestSaleStart", 0);
        if (!_hasStarted && now > start) {
            _hasStarted = true;
            constexpr std::pair<const char*, const char*> texts[] = {{"titleText", "{UI.fbHarvest_title_02}"},
                {"subTitleText", "{UI.fbHarvest_subtitle_02}"}, {"descriptionText1", "{UI.fbHarvest_description1_02}"},
                {"descriptionText2", "{UI.fbHarvest_description2_02}"}};
            for (const auto& [id, text] : texts) {
                if (auto* label = getLocLabel(id))
                    label->setText(text);
            }
            if (auto* button = getButton("okButton"))
                button->setLabel("{UI.fbHarvest_ok_button_during}");
            for (int i = 0; i < getControlGroupLength("tomatoBloom"); ++i)
                getControlFromGroup("tomatoBloom", i)->setVisible(true);
        }
        const double left = (_hasStarted ? _specs->getLiveConfigNumber("fbHarvestSaleEnd", 0) : start) - now;
        for (const auto& [id, amount] : {std::pair{"minutesAmount", std::fmod(left, hour) / minute},
                 {"hoursAmount", std::fmod(left, day) / hour}, {"daysAmount", left / day}}) {
            write(id, std::to_string(std::max(0, int(amount))));
        }
        if (left > shortestSale)
            return;
        _hasStarted = true;
        _clock.cancel();
        later(0, &FacebookHarvestDialogViewMediator::end);
    }

    void end()
    {
        if (_hasStarted && _interstitials)
            _interstitials->showSpecificInterstitial("buyChips", true);
        closeDialog();
    }

    bool _hasStarted = false;
    Call _clock;
    Inject<model::IGameSpecs> _specs;
    Inject<processes::ProcessManager> _time;
    InjectOptional<view::IInterstitialManager> _interstitials;
};

}

namespace features {

void installSales(Kernel& k)
{
    view::offerDialog<OneProductSaleDialogViewMediator>(k, oneProductDialog, "OneProductSaleNewLayout.json");
    view::offerDialog<HolidaySaleDialogViewMediator>(k, "HolidaySaleDialogView", "holidaySaleDialogViewLayout.json");
    view::offerDialog<FacebookHarvestDialogViewMediator>(k, "FacebookHarvestDialogView", "facebookHarvestDialogViewLayout.json");
    using DisplayOneProductSaleDialogCommand = command::OpenCommand<oneProductDialog, view::PopupSettings{.once = true}>;
    k.commands.map<BaseSignal, DisplayOneProductSaleDialogCommand>("DisplayOneProductSaleDialog");
}

}
