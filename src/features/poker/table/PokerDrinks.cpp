#include "poker/table/PokerDrinks.h"
#include "animations/AnimationUtil.h"
#include "doors/Offers.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZProgressBar.h"

namespace mediator {

using animations::AnimationUtil;
using display::EventType;

namespace {

constexpr const char *PANEL = "drinkDetails", *PLACES = "drinkContainer";

}

void PokerDrinks::setUp()
{
    if (!_drinks)
        return;
    const auto whenTouched = [this](display::DisplayObject* area, auto function) {
        view().whenTouched(area, bind([area, function] { function(*area); }));
    };
    for (const auto& [group, slot] :
        {std::pair("leftDrink", 0), {"leftDrinkBackground", 0}, {"rightDrink", 1}, {"rightDrinkBackground", 1}}) {
        for (int i = 0; i < view().getControlGroupLength(group); ++i)
            whenTouched(view().getControlFromGroup(group, i),
                [this, slot = slot](const display::DisplayObject& area) { touched(area, slot); });
    }
    for (const char* outside : {"closeDrinkDetailsQuadTop", "closeDrinkDetailsQuadBottom"})
        whenTouched(view().getControl(outside, true), [this](const display::DisplayObject&) { hideDetails(); });
    listen(view().getButton("refillDrink", true), EventType::Triggered, [this] {
        const int slot = _shown;
        hideDetails();
        choose(slot);
    });
    listen(_drinks->onDrinkAdd, &PokerDrinks::update);
    listen(_drinks->onDrinkRemove, &PokerDrinks::update);
    listen(_drinks->onDrinkTrigger,
        [this](int32_t seat, const dataModel::StatefulInventoryReference& drink, const Rewards& rewards) {
            triggerDrink(seat, drink, rewards);
        });
}

const PokerDrinks::Drinks& PokerDrinks::getActiveDrinks(int32_t seat) const
{
    const Player* player = seat > 0 ? _model->getPlayerAtSeat(seat) : nullptr;
    return player ? player->activeDrinks : _player->activeDrinks;
}

Ref<dataModel::Drink> PokerDrinks::ownDrink(int slot) const
{
    const Drinks& drinks = getActiveDrinks(_player->seatNumber());
    return slot >= 0 && size_t(slot) < drinks.size() ? drinks[size_t(slot)] : nullptr;
}

int PokerDrinks::slotOf(const display::DisplayObject& area) const
{
    for (int i = 0; i < view().getControlGroupLength(PLACES); ++i) {
        if (area.isInside(*view().getControlFromGroup(PLACES, i)))
            return i % MAX_DRINKS;
    }
    return -1;
}

void PokerDrinks::update()
{
    _numActive = int(std::min(getActiveDrinks(_player->seatNumber()).size(), size_t(MAX_DRINKS)));
    for (int i = 0; i < view().getControlGroupLength(PLACES); ++i) {
        auto* place = view().getControlFromGroup("drinkImageContainer", i, true);
        auto* picture = view().getFromGroup<ui::controls::ZAZImage>("drinkImage", i, true);
        if (!place || !picture)
            continue;
        place->setVisible(false);
        picture->setImageUrl(""); // otherwise the same picture wouldn't be loaded again, and stay hidden
        const Ref<dataModel::Drink> drink = ownDrink(i % MAX_DRINKS);
        const auto spec = drink && drink->specReference ? _drinks->getSpec(drink->specReference->specId) : nullptr;
        picture->setImageUrl(spec ? spec->iconName : "", bind([place = Weak(place)] {
            if (place)
                place->setVisible(true);
        }));
    }
    view().setContextValue("numActiveDrinks", _numActive);
    if (_shown >= _numActive)
        hideDetails();
}

// Details

void PokerDrinks::touched(const display::DisplayObject& area, int slot)
{
    if (slotOf(area) >= _numActive) {
        hideDetails();
        choose(slot);
    } else if (_shown == slot)
        hideDetails();
    else
        showDetails(slot);
}

void PokerDrinks::showDetails(int slot)
{
    const Ref<dataModel::Drink> drink = ownDrink(slot);
    const auto spec = drink && drink->specReference ? _drinks->getSpec(drink->specReference->specId) : nullptr;
    auto* panel = view().getControl(PANEL, true);
    if (!spec || !panel)
        return;
    view().writeIfThere("drinkName", spec->name.get());
    const double* chips = drink->totalWinnings.find("CHIPS");
    if (auto* total = view().getLocLabel("drinkDetailsTotal", true))
        total->setData({chips ? std::max(0., std::trunc(*chips)) : 0});
    for (const auto& [pointer, side] : {std::pair("leftDrinkCarrot", 0), {"rightDrinkCarrot", 1}})
        view().setShownIfThere(pointer, side == slot);
    if (auto* uses = view().getControl<ui::controls::ZAZProgressBar>("drinkUses", true)) {
        constexpr Color green = 0x00FF00;
        uses->setValue(spec->maxActionCount > 0 ? double(drink->remainingActionCount) / spec->maxActionCount : 0);
        uses->setColor(green);
    }
    if (std::exchange(_shown, slot) != -1)
        return;
    panel->setTouchable(true);
    AnimationUtil::animate(panel, "show");
}

void PokerDrinks::hideDetails()
{
    if (std::exchange(_shown, -1) == -1)
        return;
    auto* panel = view().getControl(PANEL, true);
    panel->setTouchable(false);
    AnimationUtil::animate(panel, "hide");
}

void PokerDrinks::choose(int slot) const
{
    const Ref<dataModel::Drink> drink = ownDrink(slot);
    if (_offers)
        _offers->displaySpecificDrink(drink && drink->specReference ? drink->specReference->specId : -1);
}

// Animates a drink that has paid something. The HUD plays the sound.

void PokerDrinks::triggerDrink(int32_t seat, const dataModel::StatefulInventoryReference& reference, const Rewards& rewards)
{
    const Drinks& drinks = getActiveDrinks(seat);
    const auto found = std::ranges::find_if(
        drinks, [&](const Ref<dataModel::Drink>& drink) { return drink && drink->isMatchingRef(reference); });
    const int slot = int(found - drinks.begin());
    if (found == drinks.end() || slot >= MAX_DRINKS)
        return;
    for (const auto& [kind, amount] : rewards) {
        if (!(amount > 0) || (kind != "XP" && kind != "CHIPS"))
            continue;
        hideDetails();
        for (int i = slot; i < view().getControlGroupLength(PLACES); i += MAX_DRINKS)
            AnimationUtil::animate(view().getControlFromGroup("drinkImageContainer", i, true), "play");
    }
}

}
