#include "blackjack/table/TableSeats.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/table/TableCards.h"
#include "blackjack/table/TableChips.h"
#include "blackjack/table/TableControls.h"
#include "blackjack/table/TableEffects.h"
#include "core/ConsoleModel.h"
#include "core/DeviceProfile.h"
#include "display/Filters.h"
#include "doors/Drinks.h"
#include "reflect/Describe.h"
#include "sounds/AnnouncerModel.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"

void ui::controls::DrinkImage::describe(Describe<DrinkImage>& c)
{
    using T = DrinkImage;
    c.base<ZAZImage>();
    c.fields<&T::specClass, &T::specId, &T::instanceId>();
}

namespace mediator {

using dataModel::TableData;
using ui::controls::DrinkImage;

TableSeats::TableSeats(TableViewMediator& table)
    : TablePart(table)
{
}

void TableSeats::setUp()
{
    listen(_model->onAddSeat, &TableSeats::add);
    listen(_model->onRemoveSeat, &TableSeats::remove);
    listen(_model->onChipsChange, &TableSeats::showChips);
    listen(_model->onPlaceChange, &TableSeats::showPlace);
    listen(_model->onStateChange, &TableSeats::stateChanged);
    for (int i = 0; i < getControlGroupLength("changeSeatButton"); ++i)
        listen(getButtonFromGroup("changeSeatButton", i), display::EventType::Triggered, [this, i] { changeSeat(i + 1); });
}

void TableSeats::tableBuilt()
{
    for (int32_t seat = 0; seat < MAX_SEATS; ++seat)
        _model->getSeat(seat) ? add(seat) : remove(seat);
    stateChanged(_model->state());
    if (_drinks)
        _drinks->onDrinkAdd.dispatch(_player->seatNumber());
}

// Adding and removing players

void TableSeats::add(int32_t seat)
{
    const SeatData* known = _model->getSeat(seat);
    if (!known || !isDrawn(seat))
        return;
    for (const char* group : {"timer", "pendingBetLabel"})
        show(group, seat, false);
    _table.cards().clearSeat(seat);
    _table.chips().clearSeat(seat);
    _table.cards().drawSeat(seat);
    _table.chips().drawSeat(seat);
    show("seat", seat);
    if (isDealer(seat))
        return;
    showPlayer(*known);
    showDrinks(*known);
    setShown(getButtonFromGroup("changeSeatButton", seat - 1), false);
    show("playerPointer", seat, !isOwn(seat));
    show("activePlayerPointer", seat, isOwn(seat));
    if (isOwn(seat))
        _table.controls().playerSeated(seat);
}

void TableSeats::remove(int32_t seat)
{
    if (!isDrawn(seat))
        return;
    show("seat", seat, false);
    _table.effects().putOutFire(seat);
    _table.cards().clearSeat(seat);
    _table.chips().clearSeat(seat);
}

void TableSeats::showPlayer(const SeatData& seat)
{
    if (auto* picture = getFromGroup<ui::controls::ProfilePicBase>("playerImage", seat.seatNumber))
        picture->setPlayerId(seat.player); // pressing it opens the profile
    write(getLocLabelFromGroup("playerNameLabel", seat.seatNumber), seat.player ? seat.player->firstName() : "");
    showChips(seat.seatNumber, seat.chips);
    showPlace(seat.seatNumber, _model->isInTournament() ? seat.place : 0);
}

void TableSeats::showChips(int32_t seat, double chips)
{
    auto* label = isDrawn(seat) && !isDealer(seat) ? getLocLabelFromGroup("playerChipsLabel", seat) : nullptr;
    if (label && isSet(chips))
        label->setData({chips});
}

void TableSeats::showPlace(int32_t seat, int32_t place)
{
    constexpr int32_t leap = 3; // places at once
    if (!isDrawn(seat))
        return;
    if (place > 0)
        layout().skinControl("placeRibbon", "Common/TourneyRibbon" + std::to_string(place), "texture", seat);
    show("placeRibbon", seat, place > 0);
    if (!isOwn(seat) || place <= 0)
        return;
    if (place <= _previousPlace - leap && _announcer)
        _announcer->playAnnouncerSound("impressive");
    _previousPlace = place;
}

void TableSeats::showPlaces(int32_t place)
{
    for (int32_t seat = 1; seat < MAX_SEATS; ++seat) {
        if (_model->getSeat(seat))
            showPlace(seat, place);
    }
}

// Drinks. The HUD shows the player's own.

void TableSeats::showDrinks(const SeatData& seat)
{
    auto* glasses = getFromGroup<display::Container>("drinks", seat.seatNumber);
    for (int i = 0; glasses && i < glasses->numChildren(); ++i) {
        auto* image = dynamic_cast<DrinkImage*>(glasses->childAt(i));
        if (!image)
            continue;
        image->setVisible(false);
        image->setImageUrl("");
        const dataModel::Drink* drink
            = seat.player && size_t(i) < seat.player->activeDrinks.size() ? seat.player->activeDrinks[size_t(i)].get() : nullptr;
        if (!drink || !drink->specReference || !_drinks || isOwn(seat.seatNumber))
            continue;
        const auto spec = _drinks->getSpec(drink->specReference->specId);
        if (!spec) {
            const Class* kind = drink->specReference->specClass;
            _console->logDebug("can't find drink spec: " + std::string(kind ? kind->simpleName() : "") + " "
                + std::to_string(drink->specReference->specId));
            continue;
        }
        image->specClass = drink->specReference->specClass;
        image->specId = drink->specReference->specId;
        image->instanceId = drink->id;
        image->setImageUrl(spec->iconName, bind([this, image = Weak(image), i] {
            if (image)
                placeDrink(*image, i);
        }));
    }
}

void TableSeats::placeDrink(DrinkImage& image, int number) const
{
    const auto& places = _table.settings<dataModel::settings::DrinkSettingsData>("drinkSettings");
    const bool isWidePhone = util::DeviceProfile::current && util::DeviceProfile::current->layoutVariants == util::widePhone;
    image.setWidth(places.drinkWidth);
    image.setPivotX(isWidePhone ? 0 : image.width() / 2);
    image.setPivotY(image.height());
    image.setX(number == 0 ? places.drink1X : places.drink2X);
    image.setY((number == 0 ? places.drink1Y : places.drink2Y) - image.height() / 2);
    image.setVisible(true);
}

// Another seat

void TableSeats::stateChanged(const std::string& state)
{
    if (state == TableData::BET_STATE || state == TableData::OUT_STATE)
        offerSeats(_player->pendingSeatNumber <= 0 && _player->completedBlackjackTutorial() && !_model->isInTournament());
    else if (state == TableData::INSURANCE_STATE || state == TableData::PLAY_STATE || state == TableData::DEAL_STATE
        || state == TableData::DONE_STATE || state == TableData::IDLE_STATE)
        offerSeats(false);
}

void TableSeats::offerSeats(bool isOffered)
{
    for (int i = 0; i < getControlGroupLength("changeSeatButton"); ++i) {
        auto* button = getButtonFromGroup("changeSeatButton", i);
        if (button && (!isOffered || !_model->getSeat(i + 1)))
            button->setVisible(isOffered);
    }
}

void TableSeats::changeSeat(int32_t seat)
{
    if (_model->isInTournament())
        return;
    if (_player->pendingSeatNumber > 0) {
        _console->logMessage("Seat change to " + std::to_string(_player->pendingSeatNumber) + " pending, can't request change.");
        return;
    }
    _console->logMessage(
        "Player requested SeatChange from " + std::to_string(_player->seatNumber()) + ".0 to " + std::to_string(seat) + ".0");
    _player->pendingSeatNumber = seat;
    _sit->dispatch(seat);
    offerSeats(false);
}

}
