#include "hud/Drinks.h"
#include "core/ErrorManager.h"
#include "doors/Gifts.h"
#include "doors/Offers.h"
#include "doors/Sharing.h"
#include "games/IMasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/GiftOffer.h"
#include "texts/LocUtil.h"
#include "time/Tween.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZImage.h"

namespace mediator::hud {

using namespace ui::controls;
using util::i18n::Translation;

namespace {

constexpr double closedY = -300, openY = 5, slideTime = 0.3, untilClosed = 5, betweenPurchases = 1;

}

void Drinks::registerListeners()
{
    for (const char* area : {"leftDrink", "leftDrinkBackground", "rightDrink", "rightDrinkBackground"}) {
        forEach(area, [this](display::DisplayObject& control) {
            listen(control, display::EventType::Touch, display::atTouchEnd([this, &control] { touched(control); }));
        });
    }
    for (int slot = 0; slot < numSlots(); ++slot)
        listen(getFromGroup<ZAZButton>("dropdownBuyButton", slot, true), display::EventType::Triggered,
            [this, slot] { onDropdownBuyButtonClicked(slot); });
    if (!_drinks)
        return;
    listen(_drinks->onDrinkAdd, &Drinks::addRemoveDrinks);
    listen(_drinks->onDrinkRemove, &Drinks::addRemoveDrinks);
    listen(_drinks->onDrinkUpdate, &Drinks::updateDrinks);
    listen(_drinks->onDrinkTrigger, &Drinks::triggerDrink);
}

void Drinks::layoutComplete()
{
    if (const auto* meter = getControlFromGroup("sipsRemainingMeterGroup", 0, true))
        _meterWidth = meter->width();
    addRemoveDrinks(_player->seatNumber()); // drinks from an earlier session
}

// Data

std::vector<Ref<dataModel::Drink>> Drinks::getActiveDrinks(int32_t seat) const
{
    const bool isAtTable = _mcp->isCurrentStateBlackjack() || _mcp->isCurrentStateSlots() || _mcp->isCurrentStatePoker();
    const auto* there = isAtTable && _drinks ? _drinks->drinksAtSeat(seat) : nullptr;
    return there ? *there : _player->activeDrinks;
}

Ref<dataModel::Drink> Drinks::ownDrink(int slot) const
{
    const auto drinks = getActiveDrinks(_player->seatNumber());
    const size_t position = size_t(slot % MAX_DRINKS);
    return position < drinks.size() ? drinks[position] : nullptr;
}

Ref<const dataModel::spec::DrinkSpec> Drinks::specOf(const Drink* drink) const
{
    return drink && drink->specReference && _drinks ? _drinks->getSpec(drink->specReference->specId) : nullptr;
}

// Display

void Drinks::setVisible(const char* group, int slot, bool isVisible)
{
    setShown(getControlFromGroup(group, slot, true), isVisible);
}

void Drinks::addRemoveDrinks(int32_t seat)
{
    for (int slot = 0; slot < numSlots(); ++slot) {
        for (const char* group : {"drinkImageContainer", "sipsRemainingMeterGroup", "drinkWinText", "drinkInfoText"})
            setVisible(group, slot, false);
        if (auto* image = getFromGroup<ZAZImage>("drinkImage", slot, true))
            image->setImageUrl("");
    }
    const auto drinks = getActiveDrinks(seat);
    _numActive = std::min(int(drinks.size()), MAX_DRINKS);
    for (int slot = 0; slot < numSlots(); ++slot) {
        const Drink* drink = slot % MAX_DRINKS < _numActive ? drinks[size_t(slot % MAX_DRINKS)].get() : nullptr;
        if (const auto spec = specOf(drink))
            showDrink(slot, *drink, *spec);
    }
    setContextValue("numActiveDrinks", _numActive);
}

void Drinks::showDrink(int slot, const Drink& drink, const DrinkSpec& spec)
{
    write(getLabelFromGroup("drinkNameText", slot, true), spec.name.get());
    showUses(slot, drink, spec);
    setVisible("sipsRemainingMeterGroup", slot, true);
    const double* chips = drink.totalWinnings.find("CHIPS");
    auto* total = getFromGroup<LocLabel>("drinkInfoText", slot, true);
    if (total && chips && *chips > 0)
        total->setShowData({*chips});
    closeDropdown(slot);
    setUpDropdownBuyButton(&drink, slot);
    if (auto* picture = getFromGroup<ProfilePicBase>("drinkDropdownProfile", slot, true)) {
        const bool isGift = bool(drink.playerGiftedFrom);
        picture->setPlayerId(isGift ? drink.playerGiftedFrom : Ref<const dataModel::PlayerIdentity>(_player->identity()));
        write(getLabelFromGroup("dropdownBuyLabel", slot, true), Translation::get("UI", isGift ? "give_back" : "buy_another"));
    }
    if (auto* image = getFromGroup<ZAZImage>("drinkImage", slot, true))
        image->setImageUrl(spec.iconName, bind([this, slot] { setVisible("drinkImageContainer", slot, true); }));
}

void Drinks::showUses(int slot, const Drink& drink, const DrinkSpec& spec)
{
    if (auto* uses = getFromGroup<LocLabel>("dropdownChipsLabel", slot, true))
        uses->setData({drink.remainingActionCount, spec.maxActionCount});
    if (auto* bar = getControlFromGroup("sipsRemainingBar", slot, true))
        bar->setWidth(spec.maxActionCount > 0 ? _meterWidth * drink.remainingActionCount / spec.maxActionCount : 0);
}

void Drinks::updateDrinks(int32_t seat)
{
    const auto drinks = getActiveDrinks(seat);
    for (int position = 0; position < std::min(int(drinks.size()), MAX_DRINKS); ++position) {
        const Drink* drink = drinks[size_t(position)].get();
        const auto spec = specOf(drink);
        if (!spec) {
            const int32_t id = drink && drink->specReference ? drink->specReference->specId : 0;
            _errors->reportClientError({.name = "Drink spec not found",
                .message = "Product: " + *_product + " spec ID: " + std::to_string(id),
                .forceLog = true});
            continue;
        }
        for (int slot = position; slot < numSlots(); slot += MAX_DRINKS)
            showUses(slot, *drink, *spec);
    }
}

// Payouts

void Drinks::triggerDrink(int32_t seat, const dataModel::StatefulInventoryReference& reference,
    const model::IDrinksModel::Rewards& rewards, const model::IDrinksModel::Rewards* totals)
{
    const auto drinks = getActiveDrinks(seat);
    const auto found
        = std::ranges::find_if(drinks, [&](const Ref<Drink>& drink) { return drink && drink->isMatchingRef(reference); });
    const int position = int(found - drinks.begin());
    if (found == drinks.end() || position >= MAX_DRINKS)
        return;
    for (const auto& [kind, real] : rewards) {
        const double amount = std::trunc(real);
        if (!(amount > 0) || (kind != "XP" && kind != "CHIPS"))
            continue;
        celebrate(position);
        if (kind == "XP")
            continue;
        const double* sum = totals ? totals->find("CHIPS") : nullptr;
        for (int slot = position; slot < numSlots(); slot += MAX_DRINKS) {
            if (auto* win = getFromGroup<LocLabel>("drinkWinText", slot, true))
                win->setData({amount});
            if (auto* total = getFromGroup<LocLabel>("drinkInfoText", slot, true))
                total->setShowData({sum && *sum != 0 ? std::trunc(*sum) : amount});
        }
    }
}

void Drinks::celebrate(int position)
{
    for (int slot = position; slot < numSlots(); slot += MAX_DRINKS) {
        auto* picture = getFromGroup<AnimatedDisplayObjectContainer>("drinkImageContainer", slot, true);
        if (picture && picture->hasAnimation("play"))
            picture->play("play");
    }
    playSound("UI_Global_Drink_Use");
}

// Dropdowns

void Drinks::touched(const display::DisplayObject& touched)
{
    int slot = 0;
    while (slot < numSlots() && !touched.isInside(*getControlFromGroup("drinkContainer", slot)))
        ++slot;
    if (slot == numSlots())
        return;
    playSound(sounds::clickSound);
    if (slot % MAX_DRINKS >= _numActive) {
        const Ref<Drink> own = ownDrink(slot);
        if (_interstitials)
            _interstitials->displaySpecificDrink(own && own->specReference ? own->specReference->specId : -1);
        return;
    }
    const auto* dropdown = getControlFromGroup("drinkDropdown", slot, true);
    if (dropdown && dropdown->y() > -100)
        closeDropdown(slot);
    else
        openDropdown(slot);
}

void Drinks::openDropdown(int slot)
{
    auto* dropdown = getControlFromGroup("drinkDropdown", slot, true);
    if (!dropdown)
        return;
    display::Container& all = *dropdown->parent();
    all.setChildIndex(*dropdown, all.numChildren() - 1); // the other drink's may still be open
    Tween::to(*dropdown, slideTime, {{"y", openY}});
    _closing[slot] = later(untilClosed, [this, slot] { closeDropdown(slot); });
    setUpDropdownBuyButton(ownDrink(slot).get(), slot);
}

void Drinks::closeDropdown(int slot)
{
    _closing[slot].cancel();
    auto* dropdown = getControlFromGroup("drinkDropdown", slot, true);
    if (dropdown && dropdown->y() != closedY)
        Tween::to(*dropdown, slideTime, {{"y", closedY}});
}

void Drinks::closeDropdowns()
{
    for (int slot = 0; slot < numSlots(); ++slot)
        closeDropdown(slot);
}

void Drinks::setUpDropdownBuyButton(const Drink* drink, int slot)
{
    auto* button = getFromGroup<ZAZButton>("dropdownBuyButton", slot, true);
    const auto spec = specOf(drink);
    if (!button || !spec)
        return;
    const double price = spec->price();
    button->setEnabled(true);
    button->setPlainText(util::LocUtil::NUMBER().get({price}));
    const auto* purse = _player->balanceOf(spec->preferredCurrency);
    for (const auto& [balance, skin] : {std::pair(&_player->chips, "Common/ChipsButton"), {&_player->zolts, "Common/ZoltsButton"},
             {&_player->victoryTokens, "Common/VictoryTokenButton"}}) {
        if (purse != balance)
            continue;
        button->setSkin(kit::ButtonSkin::Default, layout().getImage(std::string(skin) + "_NonFocus"));
        button->setSkin(kit::ButtonSkin::Disabled, layout().getImage(std::string(skin) + "_Disable"));
        button->setEnabled(*balance >= std::trunc(price));
    }
}

void Drinks::onDropdownBuyButtonClicked(int slot)
{
    const Ref<Drink> drink = ownDrink(slot);
    if (const auto spec = specOf(drink.get())) {
        if (!drink->playerGiftedFrom) {
            if (_store)
                _store->buyDrink(spec->id, spec->preferredCurrency);
        } else {
            dataModel::social::SendGiftData gift;
            gift.recipientId = drink->giftedFrom;
            gift.setGift(gift.GIFT_TYPE_DRINK, uint32_t(spec->id));
            gift.purchaseCurrency = spec->preferredCurrency;
            gift.purchaseAmount = spec->price();
            if (const auto dialog = makeOffered<view::MakeGiftView>("CustomBuyDialogView", gift, *drink->playerGiftedFrom))
                view().addChild(dialog);
        }
    }
    if (auto* button = getFromGroup<ZAZButton>("dropdownBuyButton", slot, true)) {
        button->setEnabled(false);
        later(betweenPurchases, [button] { button->setEnabled(true); });
    }
    closeDropdown(slot);
}

}
