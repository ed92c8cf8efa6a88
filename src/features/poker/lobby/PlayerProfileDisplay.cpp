#include "poker/lobby/PlayerProfileDisplay.h"
#include "core/StringUtil.h"
#include "doors/Drinks.h"
#include "doors/Offers.h"
#include "doors/Profiles.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/lobby/ScreenPart.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/ViewLayerManager.h"

namespace view {

using display::EventType;

PlayerProfileDisplayView::PlayerProfileDisplayView()
    : BaseView("poker/frontend/playerProfileDisplayLayout.json")
{
    _showActivity = false;
}

void PlayerProfileDisplayView::layoutComplete()
{
    auto* buyDrinks = getButton("buyDrinksButton");
    listen(buyDrinks, EventType::Triggered, [this] {
        if (_offers)
            _offers->showSpecificInterstitial("buyDrinks", true);
    });
    setShown(buyDrinks, !isInside(_layers->layer(Layer::POPUP))); // the shop only opens when no dialog is open
    if (auto* picture = getZAZImage("profilePic")) {
        picture->setImageUrl(_own->imageUrl());
        ui::controls::roundOff(*picture);
        whenTouched(picture, bind([this] {
            if (_profiles && _own->identity() && !util::StringUtil::trim(_own->identity()->userId).empty())
                _profiles->getPlayerProfile(_own->identity()->userId, true);
        }));
    }
    for (BaseSignal* changed : {&_own->chips.changed, &_own->zolts.changed, &_own->victoryTokens.changed,
             &_own->onSngEntryTokensChanged, &_own->onLevelChanged})
        listen(*changed, &PlayerProfileDisplayView::showPurses);
    if (_drinks)
        listen(_drinks->onDrinkAdd, &PlayerProfileDisplayView::showDrinks);
    showPurses();
    showDrinks();
}

void PlayerProfileDisplayView::showPurses()
{
    const auto show = [this](const char* name, double amount) { setContextText(name, util::LocUtil::NUMBER().get({amount})); };
    show("level", _own->level());
    show("chips", _own->chips);
    show("zolts", _own->zolts);
    show("freeEntry", _own->sngEntryTokens());
    for (const char* id : {"chipsLabel", "currencyGroup"}) {
        if (auto* control = getControl<kit::Control>(id))
            control->invalidate();
    }
    for (int i = 0; i < getControlGroupLength("currencyEntries"); ++i) {
        if (auto* entry = getFromGroup<kit::Control>("currencyEntries", i))
            entry->invalidate();
    }
}

void PlayerProfileDisplayView::showDrinks()
{
    std::vector<int32_t> open;
    for (const auto& drink : _own->activeDrinkRefs)
        open.push_back(drink ? drink->specId : 0);
    for (const auto& drink : _own->activeDrinks) {
        if (drink && drink->specReference && _own->activeDrinkRefs.empty())
            open.push_back(drink->specReference->specId);
    }
    size_t slot = 0;
    const char* const images[] = {"drinkImage0", "drinkImage1"};
    for (const int32_t id : open) {
        const auto spec = _drinks ? _drinks->getSpec(id) : nullptr;
        auto* image = spec && slot < std::size(images) ? getZAZImage(images[slot]) : nullptr;
        if (!image)
            continue;
        image->setImageUrl(spec->iconName);
        ++slot;
    }
    setShown("emptyGlass0", slot < 1);
    setShown("emptyGlass1", slot < 2);
    for (; slot < std::size(images); ++slot) {
        if (auto* image = getZAZImage(images[slot]))
            image->setImageUrl({});
    }
}

void PlayerProfileDisplayView::describe(Describe<PlayerProfileDisplayView>& c)
{
    c.base<BaseView>();
}

}
