#include "gifts/GiftSelector.h"
#include "doors/Offers.h"
#include "doors/Store.h"
#include "drinks/DrinkShop.h"
#include "drinks/DrinksModel.h"
#include "gifts/CustomBuyDialog.h"
#include "kit/ListSource.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/MessagePopupContent.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"
#include "texts/LocaleFormats.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZTiledList.h"
#include "view/PopupManager.h"

namespace view {

using dataModel::spec::CurrencyExchangePackageSpec;
using dataModel::spec::DrinkSpec;
using display::EventType;
using util::i18n::Translation;

namespace {

constexpr const char* filterButtons[] = {"chipsFilterButton", "zoltsFilterButton", "vtFilterButton"};

int filterOf(std::string_view currency)
{
    return currency == "VICTORY_TOKENS" ? 2 : currency == "ZOL_TS" || currency == "ZOLTS" ? 1 : currency == "CHIPS" ? 0 : -1;
}

}

GiftSelector2View::GiftSelector2View()
    : BaseView("giftSelectorViewLayout.json")
{
    _showActivity = false;
}

void GiftSelector2View::offerTo(const dataModel::PlayerIdentity& player)
{
    if (_friend.get() == &player)
        return;
    _friend = &player;
    setContextText("recipientName", player.abbreviatedName());
    if (_list)
        fill();
}

void GiftSelector2View::offer(int32_t, const std::string& currency)
{
    if (filterOf(currency) != Tokens)
        return;
    if (!_list)
        showVTDrinks = true;
    else if (!_isOn[Tokens])
        toggle(Tokens);
}

void GiftSelector2View::layoutComplete()
{
    _list = getControl<ui::controls::ZAZTiledColumnsList>("giftList");
    listen(getButton("leftArrowButton", true), EventType::Triggered, [this] { turn(false); });
    listen(getButton("rightArrowButton", true), EventType::Triggered, [this] { turn(true); });
    listen(getButton("commonBuyButton", true), EventType::Triggered, [this] { choose(); });
    for (const auto& [button, offer] : {std::pair{"buyChipsButton", "buyChips"}, {"buyZoltsButton", "buyZolts"}})
        listen(getButton(button, true), EventType::Triggered, [this, offer = offer] {
            if (_offers)
                _offers->showSpecificInterstitial(offer, true);
        });
    listen(getButton("buyVictoryButton", true), EventType::Triggered, [this] { // tournaments pay them
        _message->tell({.title = Translation::get("UI", "tooltip_VictoryTokens_Title"),
            .message = Translation::get("UI", "tooltip_VictoryTokens_Desc")});
    });
    for (const auto& [filter, isOn] : {std::pair{Chips, showChipsDrinks}, {Zolts, showZoltsDrinks}, {Tokens, showVTDrinks}})
        _isOn[filter] = isOn || hasToggles;
    for (int i = 0; i < NumFilters; ++i)
        listen(getButton(filterButtons[i], true), EventType::Triggered, [this, i] { toggle(Filter(i)); });
    for (model::Balance* balance : {&_player->chips, &_player->zolts, &_player->victoryTokens})
        listen(balance->changed, [this] { showBalances(*this, *_player); });
    listen(*_playerLoaded, [this] { updateCount(dynamic_cast<const DrinkSpec*>(selected())); });
    showBalances(*this, *_player);
    if (auto* king = getControl("kingImage", true))
        ui::controls::roundOff(*king, 0.92);
    if (!_list)
        return;
    _list->setItemRendererTypeName("ui.listItemRenderer.GiftItemListItemRenderer");
    listen(*_list, EventType::Change, [this] { showSelected(); });
    listen(*_list, EventType::ScrollComplete, [this] { updateArrows(); });
    listen(_list->onAllItemRenderersLoaded, [this] { updateArrows(); });
    fill();
}

// List of gifts

void GiftSelector2View::toggle(Filter filter)
{
    const bool isOn = !_isOn[filter];
    if (!hasToggles)
        std::ranges::fill(_isOn, false);
    _isOn[filter] = isOn;
    fill();
}

bool GiftSelector2View::passes(const Spec& gift) const
{
    const bool isPackage = model::Gifts::isPackage(gift), isUnfiltered = !hasToggles && !std::ranges::count(_isOn, true);
    if (isPackage)
        return hasToggles || (_friend && (isUnfiltered || _isOn[Zolts]));
    const int filter = gift.preferredCurrency == "ZOLTS" ? -1 : filterOf(gift.preferredCurrency); // no filter hides this old name
    return isUnfiltered || filter < 0 || _isOn[filter];
}

void GiftSelector2View::fill()
{
    for (int i = 0; i < NumFilters; ++i) {
        if (auto* button = getButton(filterButtons[i], true))
            button->setSelected(_isOn[i]);
    }
    _gifts = _rules->all();
    std::erase_if(_gifts, [this](const auto& gift) { return !passes(*gift); });
    std::vector<Value> tiles;
    for (const auto& gift : _gifts)
        tiles.push_back(Value::map({{"picture", gift->iconName}, {"name", gift->name.get()},
            {"price", util::LocUtil::numberToCurrency(gift->price(), false, false, 4)},
            {"currency", std::max(0, filterOf(gift->preferredCurrency))}, {"isPackage", model::Gifts::isPackage(*gift)}}));
    _list->setDataProvider(make<kit::ListCollection>(std::move(tiles)));
    _list->scrollList(0, 0, true);
    _list->setSelectedIndex(_gifts.empty() ? -1 : 0);
    updateArrows();
    showSelected();
}

void GiftSelector2View::turn(bool forward)
{
    _allSounds->playSoundFromList("UI_Global_Slots_PageChange");
    forward ? _list->pageForward() : _list->pageBack();
    updateArrows();
}

void GiftSelector2View::updateArrows()
{
    for (const auto& [id, isThere] :
        {std::pair{"leftArrowButton", _list->canPageBack()}, {"rightArrowButton", _list->canPageForward()}}) {
        if (auto* button = getButton(id, true))
            button->setEnabled(isThere);
    }
}

// Selected gift

const GiftSelector2View::Spec* GiftSelector2View::selected() const
{
    const int index = _list ? _list->selectedIndex() : -1;
    return index >= 0 && size_t(index) < _gifts.size() ? _gifts[size_t(index)].get() : nullptr;
}

void GiftSelector2View::showSelected()
{
    const Spec* gift = selected();
    setContextValue("hasGift", gift != nullptr);
    writeOrHide("giftTitle", gift ? util::i18n::inCapitals(gift->name.get()) : "");
    setShownIfThere("buttonGroup", gift);
    const auto* drink = dynamic_cast<const DrinkSpec*>(gift);
    const auto* package = dynamic_cast<const CurrencyExchangePackageSpec*>(gift);
    const bool isZolts = package && filterOf(package->resultingCurrency) == Zolts;
    writeOrHide(
        "rewards", package ? Translation::get("Social", isZolts ? "gift_zolts" : "gift_chips", {package->resultingAmount}) : "");
    writeOrHide("rewards2", drink ? drink->description() : "");
    if (auto* label = getLocLabel("drinkDeckLabel", true)) {
        label->setData({drink ? drink->maxActionCount : 0});
        label->setVisible(drink);
    }
    showKing(drink);
    updateCount(drink);
    if (!gift)
        return;
    if (auto* picture = getZAZImage("giftImage"))
        picture->setImageUrl(gift->iconName);
    write("commonBuyButtonLabel", util::LocUtil::numberWithGrouping(gift->price()));
    layout().skinControl("commonBuyButtonChipIcon", model::Gifts::iconOf(gift->preferredCurrency));
}

void GiftSelector2View::updateCount(const DrinkSpec* drink)
{
    const bool isOwn = drink && !_friend && !hasToggles;
    showCount(layout(), isOwn ? _player->countInStatefulInventory(classOf<DrinkSpec>(), drink->id) : 0);
}

// Shows the player who has won most with this drink.
void GiftSelector2View::showKing(const DrinkSpec* drink)
{
    const auto king = drink ? _drinks->getDrinkKingByDrinkSpec(*drink) : nullptr;
    setContextValue("hasKing", bool(king));
    for (const char* id : {"kingInfo", "kingImageFrame", "kingBadge"})
        setShownIfThere(id, bool(king));
    writeOrHide("kingName", king ? king->abbreviatedName() : "");
    if (auto* picture = getControl<ui::controls::ProfilePicBase>("kingImage", true))
        picture->setPlayerId(king);
    if (auto* label = getLocLabel("kingInfo", true); label && king)
        label->setData({king->winnings});
}

void GiftSelector2View::writeOrHide(const char* id, const std::string& text)
{
    if (auto* label = getLocLabel(id, true)) {
        label->setPlainText(text);
        label->setVisible(!text.empty());
    }
}

void GiftSelector2View::choose()
{
    const Spec* gift = selected();
    if (!gift || !(gift->price() > 0))
        return;
    if (!_player->canPay(gift->preferredCurrency, gift->price())) {
        _insufficientFunds->dispatch(gift->preferredCurrency);
        return;
    }
    const Ref<const Spec> kept = gift;
    if (_friend)
        giveTo(*_friend, *gift);
    else if (hasToggles)
        chosen.dispatch(*gift);
    else
        buy(*gift);
}

void GiftSelector2View::buy(const Spec& drink)
{
    constexpr double pause = 3.25; // seconds in which a second tap doesn't buy another one
    auto* button = getButton("commonBuyButton");
    button->setEnabled(false);
    later(pause, [button] { button->setEnabled(true); });
    _store->buyDrink(drink.id, drink.preferredCurrency);
}

namespace {

// The message is cleared, because it was written for another gift.
void setGift(dataModel::social::SendGiftData& data, const model::Gifts::Spec& gift)
{
    data.setGift(model::Gifts::isPackage(gift) ? data.GIFT_TYPE_CHIPS : data.GIFT_TYPE_DRINK, uint32_t(gift.id));
    data.purchaseCurrency = gift.preferredCurrency;
    data.purchaseAmount = gift.price();
    data.customMessage.clear();
}

}

void GiftSelector2View::giveTo(const dataModel::PlayerIdentity& recipient, const Spec& gift)
{
    dataModel::social::SendGiftData data;
    data.recipientId = recipient.userId;
    setGift(data, gift);
    auto dialog = make<CustomBuyDialogView>(data, recipient, _rules->sending());
    dialog->showUpgradeButton = false;
    _popups->addPopup(dialog, {.queueable = false});
}

void GiftSelector2View::describe(Describe<GiftSelector2View>& c)
{
    c.base<BaseView>();
    using T = GiftSelector2View;
    c.fields<&T::hasToggles, &T::showChipsDrinks, &T::showZoltsDrinks, &T::showVTDrinks>();
}

// Dialog

class GiftSelectorViewMediator : public mediator::DialogMediatorOf<GiftSelectorView> {
    void registerListeners() override
    {
        if (auto* shelf = getControl<GiftSelector2View>("giftShelf"))
            listen(shelf->chosen, [this](const model::Gifts::Spec& gift) {
                setGift(view().sendGiftData, gift);
                onCloseClick();
            });
    }
    void onCloseClick() override
    {
        if (!std::exchange(_hasAnswered, true))
            view().giftSelectedSignal.dispatch(view().sendGiftData);
        closeDialog();
    }
    bool _hasAnswered = false;
};

}

namespace features {

void installGiftSelector(Kernel& k)
{
    k.classes.add<view::GiftSelector2View>();
    k.mediators.map<view::GiftSelectorView, view::GiftSelectorViewMediator>();
}

}
