#include "store/CurrencyBuyView.h"
#include "base/Log.h"
#include "core/IStatsController.h"
#include "core/TimeUtil.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Ads.h"
#include "doors/Gifts.h"
#include "doors/Store.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/CurrencyType.h"
#include "records/GiftOffer.h"
#include "records/IGameSpecs.h"
#include "records/SharedSpecs.h"
#include "records/VIPUtil.h"
#include "reflect/Describe.h"
#include "server/ExperimentModel.h"
#include "server/LoginModel.h"
#include "store/GetNPurchaseFreeService.h"
#include "store/ProductLists.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "viewLayout/LayoutGroup.h"

namespace view {

using dataModel::PackageBonus;
using util::i18n::Translation;

namespace {

constexpr double shortestSale = 500; // milliseconds; with less time left, the sale counts as over

struct Currency {
    const char *code, *icons, *pictures, *measure; // pictures: prefix of the textures 1 (the largest heap) to 6; "": the layout's
    const char* giftPictures = "Common/BuyPageZolts_0"; // the same pictures, under the names that gifts use
};
constexpr Currency currencies[] = {
    {"CHIPS", "chipIcon", "Shop/BuyPageCoins_0", "buy_dialog_no_chip_products", "Common/BuyPageCoins_0"},
    {"ZOL_TS", "zoltsIcon", "Shop/BuyPageZolts_0", "buy_dialog_no_zolts_products"},
    {"BINGO_BEANS", "bingoBeansIcon", "", "buy_dialog_no_bingobeans_products"},
};

// Shows how many percent the players club adds to each purchase.
void showClubShare(ui::controls::LocLabel* label, double base, double vipBonus, const std::string& currency)
{
    if (!label)
        return;
    const int64_t share = base > 0 ? int64_t(vipBonus) * 100 / base : 0;
    const std::string name = currency == enums::CurrencyType::CHIPS ? Translation::get("UI", "shop_chips")
        : currency == enums::CurrencyType::ZOL_TS                   ? Translation::get("UI", "shop_zolts")
                                                                    : "Bingo Beans";
    label->setData({share, name});
    label->setVisible(share > 0);
}

}

void CurrencyBuyView::setProductType(const std::string& currency)
{
    _productType = currency;
    if (!isLoaded())
        return;
    showOffers();
    setUpBustOutSale();
    populateProducts();
}

void CurrencyBuyView::setRecipient(const dataModel::PlayerIdentity& player)
{
    _recipient = &player;
    if (!isLoaded())
        return;
    showOffers();
    populateProducts();
}

void CurrencyBuyView::layoutComplete()
{
    listen(getButton("subButton", true), display::EventType::Triggered, [this] {
        if (!_subscription || _player->subInfo->hasActiveSubscription())
            return;
        playSound("UI_Global_Buy");
        _store->makePurchase(_subscription->specId);
    });
    listen(getButton("clubButton", true), display::EventType::Triggered,
        [this] { _popups->open("PlayersClubDialogView", {.queueable = false}); });
    auto openOffers
        = [this](const char* currency) { _popups->open<MakeOfferwallView>("OfferwallView", {.queueable = false}, currency); };
    listen(getButton("getFreeChipsOffer", true), display::EventType::Triggered,
        [openOffers] { openOffers(enums::CurrencyType::CHIPS); });
    listen(getButton("getFreeZoltsOffer", true), display::EventType::Triggered,
        [openOffers] { openOffers(enums::CurrencyType::ZOL_TS); });
    auto* card = getButton("redeemGiftCardButton", true);
    listen(card, display::EventType::Triggered, [this] {
        playSound("UI_Global_Buy");
        _store->redeemGiftCard();
    });
    if (card)
        card->setVisible(_store->redeemsGiftCards());
    showOffers();
    for (int row = 0; row < getControlGroupLength("buyButton"); ++row)
        listen(getButtonFromGroup("buyButton", row), display::EventType::Triggered, [this, row] { buy(row); });
    if (showsSaleAtOnce)
        setUpBustOutSale();
    listen(_store->productsReadySignal, &CurrencyBuyView::populateProducts); // also dispatched when the specs are loaded again
    listen(*_playerLoaded, [this] { // a sale may have ended while the game was in the background
        if (!_freePurchases->isProcessing()) // otherwise "Free" would become a price while the player still taps on it
            populateProducts();
    });
    populateProducts();
    showClub();
    constexpr int untilPlaced = 7; // frames
    afterFrames(untilPlaced, [this] { setShownIfThere("currencyBuyContainer", true); });
}

// Shows the player's club tier, which adds a bonus to each purchase.
void CurrencyBuyView::showClub()
{
    const std::string tier
        = util::VIPUtil::getVIPLevelFriendlyNameByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), _player->vipPoints);
    if (!tier.empty())
        layout().skinDisplayObject(getControl("vipIcon", true), "Vip/PC_Badge_" + tier);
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
        .amountOf = [this](const dataModel::ProductInfo& each) { return _packages->computePurchaseAmount(each.specId, true); }};
    if (!_tags->variant(enums::ActiveExperiments::TARGET_PRODUCT_RANGE).value_or("").empty())
        taste.largestPurchase = _player->largestPurchasePrice;
    _products = store::listProducts(_store->getProductsList(), _productType, taste);
    const int numRows = getControlGroupLength("productContainer"), numShown = std::min(int(_products.size()), numRows);
    if (numShown == 0 && _store->productsReady()) {
        const auto* currency = std::ranges::find(currencies, _productType, &Currency::code);
        if (currency != std::end(currencies))
            _measures->event({"Error", "client", currency->measure});
    }
    const bool isSale = std::any_of(_products.begin(), _products.begin() + numShown,
        [this](const auto& each) { return _player->getBestPackageBonusMultiplier(each->specId) > 1; });
    showSubscription();
    setContextValue("order", _player->buyer ? 0 : 1);
    setContextValue("lacksBeans", numShown == 0 && _productType == enums::CurrencyType::BINGO_BEANS);
    setShownIfThere("saleHeader", isSale);
    if (auto* header = getLayoutGroup("headerContainer", true))
        header->invalidate();
    _free.clear();
    for (int row = 0; row < numRows; ++row) {
        showRow(row, row < numShown);
        if (row >= numShown)
            continue;
        const dataModel::ProductInfo& product = *_products[size_t(row)];
        showProduct(row, product, isSale);
        if (isFree(product))
            _free.insert(product.specId);
    }
    waitForEndOfSale(numShown);
}

// Then the rows show what the packages give without it.
void CurrencyBuyView::waitForEndOfSale(int numShown)
{
    const double now = _time->serverNow().milliseconds;
    double first = unset;
    for (int row = 0; row < numShown; ++row) {
        if (const auto* bonuses = _player->activePackageBonuses.find(_products[size_t(row)]->specId)) {
            for (const auto& [source, bonus] : *bonuses) {
                if (const double end = bonus ? bonus->expiration.milliseconds : unset; end > now && !(end >= first))
                    first = end;
            }
        }
    }
    _saleEnd = isSet(first) ? later((first - now) / 1000, &CurrencyBuyView::populateProducts) : Call();
}

void CurrencyBuyView::showRow(int row, bool isShown)
{
    for (const char* group : {"productContainer", "productInfoContainer", "chipIcon", "zoltsIcon", "bingoBeansIcon", "dealIcon",
             "saleValueText", "offerDesc"}) {
        setShown(getControlFromGroup(group, row, true), isShown);
    }
}

void CurrencyBuyView::showProduct(int row, const dataModel::ProductInfo& product, bool isSale)
{
    const int32_t id = product.specId;
    const double base = _packages->getBaseAmount(id), vipBonus = _packages->getVIPBonusAmount(id),
                 saleBonus = _packages->getSaleBonusAmount(id), total = _packages->computePurchaseAmount(id, true);
    for (const Currency& each : currencies) {
        auto* icon = getControlFromGroup(each.icons, row, true);
        if (!icon)
            continue;
        icon->setVisible(product.itemType == each.code);
        if (icon->visible() && *each.pictures)
            layout().skinControl(each.icons, each.pictures + std::to_string(pictureOf(row)), "texture", row);
    }
    auto show = [this, row](const char* label, double amount, bool isShown) {
        if (auto* control = getLocLabelFromGroup(label, row, true)) {
            control->setData({amount});
            control->setVisible(isShown);
        }
    };
    showClubShare(getLocLabel("bonusAmountInfoLabel", true), base, vipBonus, product.itemType);
    show("totalValueText", total, true);
    show("baseValueText", base, total != base); // otherwise it equals the total
    show("bonusValueText", vipBonus, vipBonus > 0);
    show("saleValueText", saleBonus, isSale && saleBonus > 0);
    setShown(getControlFromGroup("salePlusSign", row, true), isSale && saleBonus > 0);
    if (auto* bonuses = getFromGroup<kit::Control>("bonuses", row, true))
        bonuses->invalidate(); // arranges the visible bonuses below each other

    const bool isPraised = product.bestOfferDeal || product.mostPopularDeal;
    if (auto* praise = getLocLabelFromGroup("offerDesc", row)) {
        praise->setText(product.bestOfferDeal ? "{UI.buyChipsDialogViewLayout_3}" : "{UI.buyChipsDialogViewLayout_2}");
        praise->setVisible(isPraised);
    }
    setShown(getControlFromGroup("offerFlag", row, true), isPraised);

    const auto package = _specs->getSpec<dataModel::spec::PackageSpec>(product.specId);
    const int32_t tier = package ? package->priceTier : 0;
    const int count = isFree(product) ? 4 : std::clamp(int(_player->subInfo->buyCount(product.itemType, tier)), 0, 4);
    setShown(getControlFromGroup("dealIcon", row), count > 0); // hidden before the first purchase
    layout().skinControl("dealIcon", "Shop/4Icon_" + std::to_string(count), "texture", row);
    write(getButtonFromGroup("buyButton", row), isFree(product) ? Translation::get("UI", "shop_free") : product.price);
}

bool CurrencyBuyView::isFree(const dataModel::ProductInfo& product) const
{
    return !_recipient && _freePurchases->isFree(product);
}

int CurrencyBuyView::pictureOf(int row) const
{
    return _player->buyer ? row + 1 : 6 - row;
}

void CurrencyBuyView::playSound(const char* name) const
{
    _allSounds->playSoundFromList(name);
}

void CurrencyBuyView::buy(int row)
{
    if (size_t(row) >= _products.size())
        return;
    playSound("UI_Global_Buy");
    const dataModel::ProductInfo& product = *_products[size_t(row)];
    if (_recipient)
        return give(row, product);
    if (!_free.contains(product.specId))
        return _store->makePurchase(product.specId);
    // The button said "free", so never charge for this package. The server decides whether the offer is still valid.
    _freePurchases->freePurchase(product.specId);
}

// The player writes a message first. Not every store can sell gifts.
void CurrencyBuyView::give(int row, const dataModel::ProductInfo& product)
{
    using dataModel::social::SendGiftData;
    const auto* currency = std::ranges::find(currencies, product.itemType, &Currency::code);
    SendGiftData gift;
    gift.setGift(SendGiftData::GIFT_TYPE_PURCHASE, uint32_t(product.specId));
    gift.productId = product.specId;
    if (currency != std::end(currencies))
        gift.customImage = currency->giftPictures + std::to_string(pictureOf(row));
    gift.isInGameGiftPurchase = true;
    gift.recipientId = _recipient->userId;
    auto send = [this, id = product.specId](const SendGiftData& written) {
        _players->sendInGameGift(written);
        _store->makeGiftPurchase(id, _recipient->networkUserId);
    };
    _popups->open<MakeGiftDialogView>("CustomBuyDialogView", {.queueable = false}, gift, *_recipient, bind(send));
}

// Subscription to the players club

void CurrencyBuyView::showSubscription()
{
    using dataModel::GrantableGeneric;
    using dataModel::spec::PackageSpec;
    _subscription = nullptr;
    for (const auto& [id, product] : _store->getProductsList()) {
        if (product->display && product->itemType == PackageSpec::SUBSCRIPTION)
            _subscription = product;
    }
    const auto package = _subscription ? _specs->getSpec<PackageSpec>(_subscription->specId) : nullptr;
    const auto trial = package ? _specs->getSpec<dataModel::spec::PlayerVipTrialPackageSpec>(package->externalSpecId) : nullptr;
    setContextValue("hasSubscription", trial && !_recipient && !_inBustOutSale); // the countdown of the sale needs the same place
    if (!trial)
        return;
    double chips = 60000, zolts = 10, entries = 3;
    if (const auto rewards = _specs->getSpec<dataModel::spec::RewardSetSpec>(trial->rewardSetSpecId)) {
        for (const auto& reward : rewards->rewards) {
            const std::string& type = reward->grantType();
            if (type == GrantableGeneric::GRANT_CHIPS_REWARD)
                chips = double(reward->amount);
            else if (type == GrantableGeneric::GRANT_ZOLTS_REWARD)
                zolts = double(reward->amount);
            else if (type == GrantableGeneric::TOURNAMENT_ENTRY_REWARD)
                entries = reward->quantity;
            else if (type == GrantableGeneric::GRANT_VICTORY_TOKENS_REWARD)
                entries = double(reward->amount);
        }
    }
    for (const auto& [label, amount] : {std::pair{"subChipsText", chips}, {"subZoltsText", zolts}, {"subVtText", entries}}) {
        if (auto* control = getLocLabel(label, true))
            control->setData({amount});
    }
    const bool isActive = _player->subInfo->hasActiveSubscription();
    setContextValue("isSubscribed", isActive);
    if (auto* button = getButton("subButton", true)) {
        button->setPlainText(_subscription->price);
        button->setEnabled(!isActive);
        button->setVisible(!isActive);
    }
    setShownIfThere("subscribedImage", isActive);
    writeIfThere(
        "daysRemainingText", isActive ? Translation::get("UI", "shop_days", {_player->timeLeftOnSubscription(trial->id)}) : "");
}

// Buttons for free chips and zolts

void CurrencyBuyView::showOffers()
{
    const bool isOffered = !_recipient && *_makeOfferwall && _login->platform != model::LoginModel::PLATFORM_WEB
        && !_tags->has(enums::ActiveExperiments::MOBILE_OFFERWALL_V2_NONE);
    const bool isForZolts = _productType == enums::CurrencyType::ZOL_TS;
    log(Level::DEBUG, std::string("Mobile Offerwall experiment: ") + (isOffered ? "true" : "false"));
    setShownIfThere("getFreeChipsOffer", isOffered && !isForZolts);
    setShownIfThere("getFreeZoltsOffer", isOffered && isForZolts);
}

// Sale for players without chips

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
    setShownIfThere("bustOutSaleGroup", _inBustOutSale);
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

// CurrencyBuyViewV2

void CurrencyBuyViewV2::setProductType(const std::string& currency)
{
    using enums::CurrencyType;
    CurrencyBuyView::setProductType(currency == CurrencyType::CHIPS ? CurrencyType::CHIPS : CurrencyType::ZOL_TS);
}

void CurrencyBuyViewV2::showProduct(int row, const dataModel::ProductInfo& product, bool)
{
    const int32_t id = product.specId;
    const bool isChips = product.itemType == enums::CurrencyType::CHIPS;
    for (const auto& [group, isForChips] :
        {std::pair{"chipIcon", true}, {"chipValueIcon", true}, {"zoltsIcon", false}, {"zoltsValueIcon", false}}) {
        setShown(getControlFromGroup(group, row, true), isForChips == isChips);
    }
    if (auto* total = getLocLabelFromGroup("totalValueText", row))
        total->setData({_packages->computePurchaseAmount(id, true)});
    write(getButtonFromGroup("buyButton", row), product.price);
    showClubShare(getLocLabel("bonusAmountInfoLabel", true), _packages->getBaseAmount(id), _packages->getVIPBonusAmount(id),
        product.itemType);
}

void CurrencyBuyViewV2::describe(Describe<CurrencyBuyViewV2>& c)
{
    c.base<CurrencyBuyView>();
}

void CurrencyBuyView::describe(Describe<CurrencyBuyView>& c)
{
    c.base<BaseView>();
}

}
