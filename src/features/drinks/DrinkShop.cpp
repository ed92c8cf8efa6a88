#include "drinks/DrinkShop.h"
#include "display/Gestures.h"
#include "display/Stage.h"
#include "drinks/DrinkCounter.h"
#include "drinks/DrinksModel.h"
#include "kit/ListSource.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "reflect/Describe.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureResource.h"
#include "texts/LocUtil.h"
#include "texts/LocaleFormats.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/controls/showFace.h"
#include "viewLayout/LayoutGroup.h"

using util::i18n::inCapitals;

namespace {

// After its children have changed.
void arrange(ui::controls::LayoutGroup* holder)
{
    if (holder)
        holder->invalidate();
}

}

namespace ui::listItemRenderer {

using dataModel::spec::DrinkSpec;

namespace {

struct Currency {
    const char *code, *button, *frame;
};
constexpr Currency currencies[] = {{"CHIPS", "buyWithChipsButton", "Common/Frame_Icon_LtRed"},
    {"ZOL_TS", "buyWithZoltsButton", "Common/Frame_Icon_LtCyan"}, {"ZOLTS", "buyWithZoltsButton", "Common/Frame_Icon_LtCyan"},
    {"VICTORY_TOKENS", "buyWithVictoryTokensButton", "Common/Frame_Icon_LtYellow"}};

bool bringsNoChips(const DrinkSpec& drink)
{
    return drink.preferredCurrency == "CHIPS" && drink.expectedChipPayout() == 0;
}

const char* frameOf(const DrinkSpec& drink)
{
    if (bringsNoChips(drink))
        return "Common/Frame_Icon_Silver";
    const auto* currency = std::ranges::find(currencies, drink.preferredCurrency, &Currency::code);
    return currency == std::end(currencies) ? "Common/Frame_Icon_LtRed" : currency->frame;
}

}

DrinkListItemRenderer::DrinkListItemRenderer()
    : BaseListItemRenderer("drinkListItemLayout.json")
{
}

void DrinkListItemRenderer::layoutComplete()
{
    // Layouts may show the price on a button of its own, over that of the currency. They act and look like one.
    std::vector<ui::controls::ZAZButton*> buttons;
    for (const char* id : {"buyButton", "buyWithChipsButton", "buyWithZoltsButton", "buyWithVictoryTokensButton"}) {
        if (auto* button = getButton(id, true))
            buttons.push_back(button);
    }
    const auto* plain = getButton("buyButton", true);
    _hasPlainButton = plain && plain->visible();
    const auto enable = [buttons](bool isEnabled) {
        for (auto* button : buttons)
            button->setEnabled(isEnabled);
    };
    for (auto* touched : buttons) {
        listen(*touched, display::EventType::Touch, [buttons, touched] {
            for (auto* button : buttons)
                button->setState(touched->state());
        });
        listen(*touched, display::EventType::Triggered, [this, enable] {
            constexpr double pause = 3.25; // seconds in which a second tap doesn't buy another one
            const auto drink = data().as<const DrinkSpec>();
            if (!drink || hasScrolled())
                return;
            if (_drinks->canAfford(drink.get())) {
                enable(false);
                later(pause, [enable] { enable(true); });
            }
            _counter->order(*drink);
        });
    }
    listen(getButton("useButton", true), display::EventType::Triggered, [this] {
        if (data().as<const DrinkSpec>() && !hasScrolled())
            _useDrink->dispatch(data());
    });
    for (BaseSignal* changed : {_playerLoaded.get(), &_player->onActiveDrinksChanged, &_player->onInactiveDrinksChanged})
        listen(*changed, &DrinkListItemRenderer::updateCount);
}

void DrinkListItemRenderer::drawDataChange(const Value& data, resources::ResourceBundle&)
{
    const auto drink = data.as<const DrinkSpec>();
    if (!drink)
        return;
    if (auto* picture = getZAZImage("drinkImage"))
        picture->setImageUrl(drink->iconName, bind([this] { arrange(getLayoutGroup("drinkHolder", true)); }));
    for (const auto& [id, text] :
        {std::pair{"drinkTitle", inCapitals(drink->name.get())}, {"rewards", drink->description()}, {"triggers", ""}}) {
        writeIfThere(id, text);
    }
    if (auto* uses = getLocLabel("expirationInfo", true))
        uses->setData({drink->maxActionCount});
    if (auto* flag = getControl("flagGroup", true)) {
        flag->setVisible(!drink->flagText.isEmpty());
        if (auto* label = getLocLabel("flagTextLabel"); label && flag->visible())
            label->setPlainText(inCapitals(drink->flagText.get()));
    }
    if (getControl("frame", true))
        layout().skinControl("frame", frameOf(*drink), "textures");
    const auto king = _drinks->getDrinkKingByDrinkSpec(*drink);
    if (auto* label = getLocLabel("kingInfo", true)) {
        label->setVisible(bool(king));
        if (king)
            label->setData({king->abbreviatedName(), king->winnings});
    }
    for (const Currency& each : currencies)
        setShown(each.button, false);
    const auto* currency = std::ranges::find(currencies, drink->preferredCurrency, &Currency::code);
    const bool isForSale = currency != std::end(currencies) && drink->price() > 0;
    auto* plain = _hasPlainButton ? getButton("buyButton") : nullptr; // has the price
    auto* button = isForSale ? getButton(currency->button) : nullptr;
    if (button)
        button->setVisible(!plain || !bringsNoChips(*drink));
    if (plain)
        plain->setVisible(isForSale);
    if (auto* priced = plain ? plain : button) {
        if (priced->translation().isEmpty())
            priced->setPlainText(util::LocUtil::numberWithGrouping(drink->price()));
        else
            priced->setData({drink->price()}); // the layout has words around it
    }
    updateCount();
}

void DrinkListItemRenderer::updateCount()
{
    const auto drink = data().as<const DrinkSpec>();
    if (!drink)
        return;
    const int count = _player->countInStatefulInventory(classOf<DrinkSpec>(), drink->id);
    if (auto* button = getButton("useButton", true))
        button->setEnabled(count > 0);
    view::showCount(layout(), count);
}

void DrinkListItemRenderer::describe(Describe<DrinkListItemRenderer>& c)
{
    c.base<BaseListItemRenderer>();
}

}

namespace view {

using namespace ui::controls;

void showCount(viewLayout::ViewLayout& layout, int count)
{
    constexpr int most = 9;
    for (const char* id : {"drinkCountBackground", "countBackground", "countYouHaveLabel"})
        view::setShown(layout.getControl(id, true), count > 0);
    view::write(layout.getControl("countYouHaveLabel", true), count > most ? "+" + std::to_string(most) : std::to_string(count));
}

void showBalances(BaseView& view, const model::ZAZSlotsPlayerModel& player)
{
    for (const auto& [name, amount] : {std::pair{"chipsAmount", double(player.chips)}, {"zoltsAmount", double(player.zolts)},
             {"victoryTokensAmount", double(player.victoryTokens)}})
        view.setContextText(name, util::LocUtil::numberWithGrouping(amount));
}

// Active drinks

void DrinkCharmInventoryView::acceptData(std::vector<Ref<dataModel::Drink>> drinks)
{
    _shown = std::move(drinks);
    if (isLoaded())
        show();
}

void DrinkCharmInventoryView::removeDrinkImage(int slot)
{
    if (slot < 0 || size_t(slot) >= _shown.size())
        return;
    _shown[size_t(slot)] = nullptr;
    if (isLoaded())
        show();
}

void DrinkCharmInventoryView::layoutComplete()
{
    listen(*_playerLoaded, &DrinkCharmInventoryView::show);
    show();
}

void DrinkCharmInventoryView::showPicture(int slot, bool isLoaded)
{
    for (const auto& [group, isShown] :
        {std::pair{"drinkImage", isLoaded}, {"trayTexture", isLoaded}, {"getDrinkImage", !isLoaded}}) {
        setShown(getControlFromGroup(group, slot, true), isShown);
    }
    arrange(getLayoutGroupFromGroup("drinkImageHolder", slot, true));
}

void DrinkCharmInventoryView::show()
{
    for (int slot = 0; slot < getControlGroupLength("drinkImage"); ++slot) {
        const auto* drink = size_t(slot) < _shown.size() ? _shown[size_t(slot)].get() : nullptr;
        const auto spec = drink && drink->specReference ? _drinks->getSpec(drink->specReference->specId) : nullptr;
        setShown(getControlFromGroup("drinkExtra", slot, true), bool(spec));
        if (auto* picture = getFromGroup<ZAZImage>("drinkImage", slot)) {
            const std::string url = spec ? spec->iconName : "";
            if (url.empty() || url != picture->imageUrl())
                showPicture(slot, false);
            picture->setImageUrl(url, bind([this, slot, url] {
                using resources::resourceTypes::TextureResource;
                const auto* loaded = _resources->getResource<TextureResource>(url);
                showPicture(slot, loaded && !loaded->didFail()); // after a failure it is empty
            }));
        }
        const bool hasFlag = spec && !spec->flagText.isEmpty();
        setShown(getControlFromGroup("flagGroup", slot, true), hasFlag);
        if (auto* text = getLabelFromGroup("flagTextLabel", slot, true)) {
            text->setVisible(hasFlag);
            text->setPlainText(hasFlag ? inCapitals(spec->flagText.get()) : "");
        }
        for (const char* group : {"drinkExtra", "info"})
            arrange(getLayoutGroupFromGroup(group, slot, true));
        if (!spec)
            continue;
        write(getLabelFromGroup("drinkName", slot), inCapitals(spec->name.get()));
        write(getLabelFromGroup("usesLeft", slot),
            util::i18n::Translation::get("UI", "drink_uses_left", {drink->remainingActionCount}));
    }
}

void DrinkCharmInventoryView::describe(Describe<DrinkCharmInventoryView>& c)
{
    c.base<BaseView>();
    c.alias("ui.controls.DrinkCharmInventoryView"); // the name in layouts
}

// One drink

void DrinkCharmInventoryItemView::setData(Ref<const dataModel::StatefulInventoryReference> drink)
{
    _drink = std::move(drink);
    if (isLoaded())
        showDrink();
}

void DrinkCharmInventoryItemView::layoutComplete()
{
    listen(getButton("removeButton"), display::EventType::Triggered, [this] {
        if (_drink)
            _removeDrink->dispatch(_drink);
    });
    showDrink();
}

void DrinkCharmInventoryItemView::showDrink()
{
    const auto spec = _drink ? _drinks->getSpec(_drink->specId) : nullptr;
    if (auto* picture = getZAZImage("drinkImage"))
        picture->setImageUrl(spec ? spec->iconName : "");
    write("drinkTitle", spec ? spec->name.get() : "");
}

void DrinkCharmInventoryItemView::show(bool isShown)
{
    for (int i = 0; i < getControlGroupLength("active"); ++i)
        getControlFromGroup("active", i)->setVisible(isShown);
}

void DrinkCharmInventoryItemView::describe(Describe<DrinkCharmInventoryItemView>& c)
{
    c.base<BaseView>();
    c.alias("ui.controls.DrinkCharmInventoryItemView"); // the name in layouts
}

// Drinks in the shop

namespace {

struct Filter {
    const char *currency, *button;
};
constexpr Filter filters[]
    = {{"CHIPS", "chipsFilterButton"}, {"ZOL_TS", "zoltsFilterButton"}, {"VICTORY_TOKENS", "vtFilterButton"}};

std::string_view filterOf(const dataModel::spec::DrinkSpec& drink)
{
    return drink.preferredCurrency == "ZOLTS" ? "ZOL_TS" : std::string_view(drink.preferredCurrency); // both mean the same
}

}

void PurchasableBuyView::offer(int32_t drinkId, const std::string& currency)
{
    idToShow = drinkId;
    _filter = currency == "VICTORY_TOKENS" ? currency : "";
    if (isLoaded())
        showDrinks();
}

void PurchasableBuyView::layoutComplete()
{
    for (const auto& [id, forward] : {std::pair{"purchasableLeftArrowButton", false}, {"purchasableRightArrowButton", true}})
        listen(getButton(id), display::EventType::Triggered, [this, forward = forward] { page(forward); });
    if (auto* list = getControl<ZAZTiledColumnsList>("purchasableList")) {
        list->setItemRendererTypeName("ui.listItemRenderer.DrinkListItemRenderer");
        listen(*list, "scrollComplete", &PurchasableBuyView::updateArrows);
        listen(list->onAllItemRenderersLoaded, &PurchasableBuyView::updateArrows);
        stage()->gestures().swipe(
            *list, 1, display::Gestures::Left | display::Gestures::Right, bind([this](Point way) { page(way.x < 0); }));
    }
    for (const Filter& filter : filters) {
        listen(getButton(filter.button, true), display::EventType::Triggered, [this, &filter] {
            _filter = _filter == filter.currency ? "" : filter.currency;
            idToShow = -1;
            getControl<ZAZTiledColumnsList>("purchasableList")->scrollList(0, 0, true);
            showDrinks();
        });
    }
    for (int place = 0; place < getControlGroupLength("recipientButton"); ++place)
        listen(*getControlFromGroup("recipientButton", place), display::EventType::Triggered,
            [this, place] { choose(size_t(place)); });
    for (auto* changed : {&_drinks->onDrinkAdd, &_drinks->onDrinkRemove, &_drinks->onDrinkUpdate}) // also by a new player record
        listen(*changed, [this] { showDeck(); });
    listen(*_buyDrink, [this] { drinkBought(); });
    for (model::Balance* balance : {&_player->chips, &_player->zolts, &_player->victoryTokens})
        listen(balance->changed, [this] { showBalances(*this, *_player); });
    showBalances(*this, *_player);
    showCompany();
    showDrinks();
    showDeck();
}

void PurchasableBuyView::removeFromStage()
{
    _counter->recipient = nullptr; // the next order is for the player again
}

void PurchasableBuyView::showDrinks()
{
    auto* list = getControl<ZAZTiledColumnsList>("purchasableList");
    if (!list)
        return;
    auto drinks = _drinks->getDrinksInfo();
    std::erase_if(drinks, [this](const auto& drink) {
        const bool isFiltered = std::ranges::find(filters, filterOf(*drink), &Filter::currency) != std::end(filters);
        return !(drink->price() > 0) || (isFiltered && !_filter.empty() && filterOf(*drink) != _filter);
    });
    for (const Filter& filter : filters) {
        if (auto* button = getButton(filter.button, true))
            button->setSelected(_filter == filter.currency);
    }
    // Amounts of different currencies can't be compared: chips come first.
    std::ranges::stable_sort(
        drinks, {}, [](const auto& drink) { return std::pair(drink->preferredCurrency != "CHIPS", drink->price()); });
    list->setDataProvider(make<kit::ListCollection>(std::vector<Value>(drinks.begin(), drinks.end())));
    if (idToShow != -1 && !drinks.empty()) {
        const auto asked = std::ranges::find(drinks, idToShow, [](const auto& drink) { return drink->id; });
        const int place = asked == drinks.end() ? 0 : int(asked - drinks.begin());
        list->setSelectedIndex(place);
        list->scrollList(0, std::clamp(int(drinks.size()) - list->itemsPerRow(), 0, place), true);
    } else {
        list->setSelectedIndex(-1); // another drink may stand there now
    }
    updateArrows();
}

void PurchasableBuyView::updateArrows()
{
    const auto* list = getControl<ZAZTiledColumnsList>("purchasableList");
    for (const auto& [id, isThere] :
        {std::pair{"purchasableLeftArrowButton", list->canPageBack()}, {"purchasableRightArrowButton", list->canPageForward()}}) {
        if (auto* arrow = getButton(id))
            arrow->setEnabled(isThere);
    }
}

void PurchasableBuyView::page(bool forward)
{
    auto* list = getControl<ZAZTiledColumnsList>("purchasableList");
    if (!(forward ? list->canPageForward() : list->canPageBack())) // a finger swipes on at the end
        return;
    _allSounds->playSoundFromList("UI_Global_Slots_PageChange");
    forward ? list->pageForward() : list->pageBack();
    updateArrows();
}

// Receiver

void PurchasableBuyView::showCompany()
{
    _company = _counter->company();
    setContextValue("hasCompany", _company.size() > 1);
    for (int place = 0; place < getControlGroupLength("recipient"); ++place) {
        const bool isThere = size_t(place) < _company.size();
        getControlFromGroup("recipient", place)->setVisible(isThere);
        if (isThere)
            showFace(layout(), getControlFromGroup("recipientImage", place), _company[size_t(place)]->imageUrl);
    }
    choose(0);
    every(1, &PurchasableBuyView::hideWhoLeft);
}

// Except for the chosen one, who gets the drink anyway.
void PurchasableBuyView::hideWhoLeft()
{
    const auto there = _counter->company();
    for (size_t place = 1; place < _company.size(); ++place) {
        const auto& guest = _company[place];
        const bool isThere = std::ranges::any_of(there, [&](const auto& each) { return each->userId == guest->userId; });
        setShown(getControlFromGroup("recipient", int(place), true), isThere || guest == _counter->recipient);
    }
}

void PurchasableBuyView::choose(size_t place)
{
    if (place >= _company.size())
        return;
    _counter->recipient = place == 0 ? nullptr : _company[place];
    setContextText(
        "recipientName", place == 0 ? util::i18n::Translation::get("UI", "drink_for_me") : _company[place]->abbreviatedName());
    for (int i = 0; i < getControlGroupLength("recipientFrame"); ++i)
        getControlFromGroup("recipientFrame", i)->setVisible(size_t(i) == place);
}

void PurchasableBuyView::showDeck()
{
    // In a game the player's record isn't loaded after each sip.
    const auto* atSeat = _drinks->drinksAtSeat(_player->seatNumber());
    if (auto* deck = drinkDeck())
        deck->acceptData(atSeat ? *atSeat : _player->activeDrinks);
}

void PurchasableBuyView::describe(Describe<PurchasableBuyView>& c)
{
    c.base<BaseView>();
}

}
