#include "store/GiftShopDialogView.h"
#include "core/IStatsController.h"
#include "doors/Drinks.h"
#include "doors/Gifts.h"
#include "doors/Store.h"
#include "player/PlayerModel.h"
#include "popups/BaseHelpView.h"
#include "server/LoginModel.h"
#include "store/CurrencyBuyView.h"
#include "ui/controls/ZAZButton.h"
#include "viewLayout/LayoutGroup.h"

namespace view {

namespace {

struct CurrencyTab {
    const char *tab, *currency, *measure;
};
constexpr CurrencyTab currencyTabs[] = {
    {GiftShopDialogView::CHIPS_TAB, "CHIPS", "gift_shop_chips"},
    {GiftShopDialogView::BINGO_BEANS_TAB, "BINGO_BEANS", "gift_shop_bingobeans"},
    {GiftShopDialogView::ZOL_TS_TAB, "ZOL_TS", "gift_shop_zolts"},
};

const CurrencyTab* currencyOf(std::string_view tab)
{
    const auto* found = std::ranges::find(currencyTabs, tab, &CurrencyTab::tab);
    return found == std::end(currencyTabs) ? nullptr : found;
}

}

GiftShopDialogView::GiftShopDialogView(std::string tab, std::string layout)
    : BaseDialog2View(std::move(layout))
    , _tab(std::move(tab))
{
    _showActivity = false;
}

CurrencyBuyView* GiftShopDialogView::currencyView() const
{
    return getControl<CurrencyBuyView>("currencyTabContent", true);
}

std::string GiftShopDialogView::contentOf(const std::string& tab) const
{
    return currencyOf(tab) ? "currencyTabContent" : tab + "TabContent";
}

void GiftShopDialogView::showTab(const std::string& tab)
{
    _tab = tab;
    if (phase() < Built)
        return; // layoutComplete() shows this tab
    deactivateTabs();
    setContextValue("isForMoney", currencyOf(tab) != nullptr);
    for (const char* state : {"Active", "Inactive"})
        setShownIfThere(tab + state + "Tab", *state == 'A');
    if (hasControl(contentOf(tab)))
        finishTab();
    else
        layout().createDelayedControls(contentOf(tab), bind(&GiftShopDialogView::finishTab));
}

void GiftShopDialogView::deactivateTabs()
{
    for (int i = 0; i < getControlGroupLength("activeTabs"); ++i) {
        getControlFromGroup("activeTabs", i)->setVisible(false);
        setShown(getControlFromGroup("inactiveTabs", i, true), true);
    }
    for (const char* group : {"activeTabsGroup", "inactiveTabsGroup"}) {
        if (auto* tabs = getLayoutGroup(group, true))
            tabs->invalidate(); // hidden buttons may take no space
    }
    if (auto* contents = getControl<display::Container>("tabContentGroup", true)) {
        for (int i = 0; i < contents->numChildren(); ++i)
            contents->childAt(i)->setVisible(false);
    }
}

// The content of a tab may be created with a delay. Use the tab that is open now.
void GiftShopDialogView::finishTab()
{
    const CurrencyTab* currency = currencyOf(_tab);
    if (auto* panel = currencyView()) {
        if (currency)
            panel->setProductType(currency->currency);
        if (playerIdentity)
            panel->setRecipient(*playerIdentity);
    }
    if (auto* bar = _tab == DRINKS_TAB ? getControl<IDrinkShelf>(contentOf(_tab), true) : nullptr)
        bar->offer(drinkId, drinkCurrency);
    if (auto* gifts = playerIdentity ? getControl<IGiftShelf>(contentOf(_tab), true) : nullptr)
        gifts->offerTo(*playerIdentity);
    if (auto* contents = getControl<display::Container>("tabContentGroup", true)) {
        const auto* content = getControl(contentOf(_tab), true);
        for (int i = 0; i < contents->numChildren(); ++i)
            contents->childAt(i)->setVisible(contents->childAt(i) == content);
    }
    if (_login->platform == model::LoginModel::PLATFORM_WEB)
        setShownIfThere("redFooter", _tab != DRINKS_TAB); // the drinks need its place
    _measures->event({"UI", "dialog_opened", currency ? currency->measure : "gift_shop_drinks"});
}

}

namespace mediator {

void GiftShopDialogViewMediator::registerListeners()
{
    for (int i = 0; i < view().getControlGroupLength("inactiveTabs"); ++i) {
        auto* button = getButtonFromGroup("inactiveTabs", i);
        if (!button)
            continue;
        listen(*button, display::EventType::Triggered,
            [this, tab = button->name().substr(0, button->name().find("InactiveTab"))] { view().showTab(tab); });
    }
    if (view().drinkCurrency == "VICTORY_TOKENS")
        explainTokens();
    listen(*_close, &GiftShopDialogViewMediator::closeDialog);
    _store->expectPurchase();
    listen(_store->purchaseCompletedSignal, &GiftShopDialogViewMediator::closeDialog);
    listen(*_insufficientFunds, &GiftShopDialogViewMediator::closeDialog);
}

// Explains once what victory tokens buy.
void GiftShopDialogViewMediator::explainTokens()
{
    constexpr char help[] = "victoryToken";
    auto* bar = getControl<view::BaseView>("drinksTabContent", true);
    if (!bar || _player->hasSeenHelp(help))
        return;
    auto overlay = make<view::BaseHelpView>(
        "baseHelpLayout.json", std::vector{view::HelpPage("victoryTokenFTUE", "selectedDrinkFrame")}, bar->layout());
    overlay->overHUD = true;
    view().addChild(overlay);
    _player->sawHelp(help);
}

}
