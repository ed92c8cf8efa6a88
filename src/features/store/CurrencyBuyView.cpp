#include "store/CurrencyBuyView.h"
#include "core/IStatsController.h"
#include "core/TimeUtil.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "reflect/Describe.h"
#include "server/ExperimentModel.h"
#include "store/GetNPurchaseFreeService.h"
#include "store/PackageUtil.h"
#include "store/ProductLists.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"

namespace view {

using dataModel::PackageBonus;
using util::i18n::Translation;

namespace {

constexpr double shortestSale = 500; // milliseconds: less is over

struct Currency {
    const char *code, *icons, *pictures, *measure; // pictures from 1, the largest heap, to 6
};
constexpr Currency currencies[] = {
    {"CHIPS", "chipIcon", "Shop/BuyPageCoins_0", "buy_dialog_no_chip_products"},
    {"ZOL_TS", "zoltsIcon", "Shop/BuyPageZolts_0", "buy_dialog_no_zolts_products"},
    {"BINGO_BEANS", "bingoBeansIcon", "Shop/BuyPageCoins_0", "buy_dialog_no_bingobeans_products"},
};

}

void CurrencyBuyView::setProductType(const std::string& currency)
{
    if (std::exchange(_productType, currency) == currency || !isLoaded())
        return;
    setUpBustOutSale();
    populateProducts();
}

void CurrencyBuyView::layoutComplete()
{
    for (int row = 0; row < getControlGroupLength("buyButton"); ++row) {
        if (auto* button = getButtonFromGroup("buyButton", row))
            listen(*button, display::EventType::Triggered, [this, row] { buy(row); });
    }
    setUpBustOutSale();
    listen(_store->productsReadySignal, &CurrencyBuyView::populateProducts); // the specs may also be loaded anew
    populateProducts();
}

void CurrencyBuyView::showWaiting(bool isWaiting)
{
    if (std::exchange(_isWaiting, isWaiting) == isWaiting)
        return;
    const Size size = stage() ? stage()->size() : Size();
    _waiting->dispatch(isWaiting, {size.width / 2, size.height / 2});
}

// Rows

void CurrencyBuyView::populateProducts()
{
    showWaiting(!_store->productsReady());
    store::Taste taste{.isBuyer = _player->buyer,
        .amountOf = [this](const dataModel::ProductInfo& each) { return _packages->quote(each.specId).total; }};
    if (!_tags->variant("target_product_range").value_or("").empty())
        taste.largestPurchase = _player->largestPurchasePrice;
    _products = store::listProducts(_store->getProductsList(), _productType, taste);
    const int numRows = getControlGroupLength("productContainer"), numShown = std::min(int(_products.size()), numRows);
    if (numShown == 0 && _store->productsReady() && _measures) {
        const auto* currency = std::ranges::find(currencies, _productType, &Currency::code);
        if (currency != std::end(currencies))
            _measures->event({"Error", "client", currency->measure});
    }
    const bool isSale = std::any_of(_products.begin(), _products.begin() + numShown,
        [this](const auto& each) { return _player->getBestPackageBonusMultiplier(each->specId) > 1; });
    setContextValue("order", _player->buyer ? 0 : 1);
    setContextValue("sale", isSale);
    for (int row = 0; row < numRows; ++row) {
        showRow(row, row < numShown);
        if (row < numShown)
            showProduct(row, *_products[size_t(row)], isSale);
    }
}

void CurrencyBuyView::showRow(int row, bool isShown)
{
    if (auto* container = getControlFromGroup("productContainer", row))
        container->setVisible(isShown);
}

void CurrencyBuyView::showProduct(int row, const dataModel::ProductInfo& product, bool isSale)
{
    const auto amounts = _packages->quote(product.specId);
    const auto package = _specs->getSpec<dataModel::spec::PackageSpec>(product.specId);
    const int32_t tier = package ? package->priceTier : 0;

    for (const Currency& each : currencies) {
        auto* icon = getControlFromGroup(each.icons, row, true);
        if (!icon)
            continue;
        icon->setVisible(product.itemType == each.code);
        if (icon->visible())
            layout().skinControl(each.icons, each.pictures + std::to_string(_player->buyer ? row + 1 : 6 - row), "texture", row);
    }
    auto show = [this, row](const char* label, int32_t amount, bool isShown) {
        if (auto* control = getLocLabelFromGroup(label, row, true)) {
            control->setData({amount});
            control->setVisible(isShown);
        }
    };
    show("totalValueText", amounts.total, true);
    show("baseValueText", amounts.base, amounts.total != amounts.base); // else it says nothing new
    show("bonusValueText", amounts.vipBonus, amounts.vipBonus > 0);
    show("saleValueText", amounts.saleBonus, isSale && amounts.saleBonus > 0);

    if (auto* praise = getLocLabelFromGroup("offerDesc", row))
        praise->setText(product.bestOfferDeal ? "{UI.buyChipsDialogViewLayout_3}" : "{UI.buyChipsDialogViewLayout_2}");
    if (auto* flag = getControlFromGroup("offerFlag", row, true))
        flag->setVisible(product.bestOfferDeal || product.mostPopularDeal);

    const bool isFree = _player->subInfo->isFreeBuy(product.itemType, tier);
    const int count = isFree ? 4 : std::clamp(int(_player->subInfo->buyCount(product.itemType, tier)), 0, 4);
    if (auto* deal = getControlFromGroup("dealIcon", row))
        deal->setVisible(count > 0); // nothing to see yet
    layout().skinControl("dealIcon", "Shop/4Icon_" + std::to_string(count), "texture", row);
    if (auto* button = getButtonFromGroup("buyButton", row))
        button->setPlainText(isFree ? Translation::get("UI", "shop_free") : product.price);
}

void CurrencyBuyView::buy(int row)
{
    if (size_t(row) >= _products.size())
        return;
    if (_allSounds)
        _allSounds->playSoundFromList("UI_Global_Buy");
    const dataModel::ProductInfo& product = *_products[size_t(row)];
    const auto package = _specs->getSpec<dataModel::spec::PackageSpec>(product.specId);
    if (package && _player->subInfo->isFreeBuy(product.itemType, package->priceTier))
        _freePurchases->freePurchase(product.specId, package->priceTier);
    else
        _store->makePurchase(product.specId);
}

// The sale for those who have lost all their chips

void CurrencyBuyView::setUpBustOutSale()
{
    _inBustOutSale = false;
    if (_productType == "CHIPS") {
        const Date now = _time->serverNow();
        for (const auto& bonus : _player->getPackageBonusesBySource(PackageBonus::SOURCE_BUST_OUT)) {
            const double end = bonus->expiration.milliseconds;
            if (end > now.milliseconds && !(end <= _discountExpiration.milliseconds))
                _discountExpiration = bonus->expiration;
        }
        if (_discountExpiration.isSet()) {
            _inBustOutSale = _discountExpiration.milliseconds - now.milliseconds > shortestSale;
            updateBustOutSale();
        }
    }
    if (auto* group = getControl("bustOutSaleGroup", true))
        group->setVisible(_inBustOutSale);
}

void CurrencyBuyView::updateBustOutSale()
{
    const double left = _discountExpiration.milliseconds - _time->serverNow().milliseconds;
    auto* clock = getLocLabel("availableForTime", true);
    if (!clock)
        return;
    if (left > shortestSale) {
        clock->setData({util::TimeUtil::clockFormat(left)});
        if (!_saleClock.isPending())
            _saleClock = every(1, &CurrencyBuyView::updateBustOutSale);
        return;
    }
    _saleClock.cancel();
    _player->removePackageBonusesBySource(PackageBonus::SOURCE_BUST_OUT);
    afterFrames(0, [this] { _closeShop->dispatch(); });
}

void CurrencyBuyView::describe(Describe<CurrencyBuyView>& c)
{
    c.base<LayoutGroup>();
}

}
