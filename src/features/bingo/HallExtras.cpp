#include "bingo/HallExtras.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "bingo/PowerupStock.h"
#include "doors/Accounts.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/IGameSpecs.h"
#include "server/ExperimentModel.h"
#include "texts/LocUtil.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using model::BingoRoomModel;

namespace {

constexpr double QUARTER_CIRCLE_PERCENT = 0.25; // rotation of the dial when the meter is full

}

void HallExtras::registerListeners()
{
    listen(getButton("powerUpMeterCharges"), display::EventType::Triggered, &HallExtras::usePowerup);
    listen(getButton("catchUpButton"), display::EventType::Triggered, &HallExtras::catchUp);
    listen(getButton("minigameBet"), display::EventType::Triggered, &HallExtras::turnReels);
    listen(*_miniGame, [this] { later(1, &HallExtras::stopReels); });
    listen(*_powerupBought, &HallExtras::showInventory);

    const auto click = [this] { playSound("Powerup_Click"); };
    for (const char* id : {"catchUpButton", "minigameBet"})
        listen(getButton(id), display::EventType::Triggered, click);
    for (int i = 0; i < getControlGroupLength("buyButton"); ++i)
        listen(getControlFromGroup("buyButton", i), display::EventType::Triggered, click);
}

// Powerups

void HallExtras::showInventory()
{
    showPowerups(*this, *_specs, _player->inventory, "Powerups/Small");
}

void HallExtras::showPowerup()
{
    const auto powerup = _room->currentPowerup ? model::powerupOf(*_specs, _room->currentPowerup->specId) : nullptr;
    auto* button = getButton("powerUpMeterCharges");
    if (button && powerup) {
        layout().skinDisplayObject(button, "Powerups/" + powerup->imageUrl + "_NonFocus", "defaultSkin");
        layout().skinDisplayObject(button, "Powerups/" + powerup->imageUrl + "_Disable", "disabledSkin");
    }
    if (button && !_isCooling)
        button->setAlpha(powerup ? 1 : 0);
    if (!powerup)
        setShown("powerupReady", false);
    layout().skinDisplayObject(
        getControl("powerUpBG"), "Bingo/PowerupMeter_SmallContainer" + (powerup ? "_" + powerup->tier : std::string()));
}

void HallExtras::refreshMeter()
{
    showPowerup();
    if (!spec() || !_room->playerState || _room->isPowerupInUse)
        return;
    const double notches = spec()->powerUpNotches;
    const double filled = notches > 0 ? std::min<double>(_room->playerState->powerupNotches, notches) / notches : 0;
    const bool isReady = filled >= 0.999 || _room->powerupReady;
    if (isReady) {
        view().setPercent(QUARTER_CIRCLE_PERCENT, 0.1);
        if (auto* button = getButton("powerUpMeterCharges"))
            button->setEnabled(true);
    } else if (filled > 0)
        view().setPercent(QUARTER_CIRCLE_PERCENT * filled, 0.5);
    setShown("powerupReady", isReady && _room->currentPowerup);
}

void HallExtras::emptyMeter()
{
    view().setPercent(0, 0.1);
    if (auto* button = getButton("powerUpMeterCharges"))
        button->setEnabled(false);
    setShown("powerupReady", false);
}

void HallExtras::usePowerup()
{
    if (_room->clientState() != BingoRoomModel::CLIENT_STATE_IN_PLAY || !_room->currentPowerup)
        return;
    constexpr double untilBlast = 0.5, untilSound = 4.6; // seconds
    const int32_t id = _room->currentPowerup->specId;
    _service->powerup();
    playSound("Powerup_Click");
    if (const auto powerup = model::powerupOf(*_specs, id))
        later(id == model::dynamite ? untilBlast : untilSound, [this, sound = powerup->imageUrl] { playSound(sound); });
    _room->powerupReady = false;
    setShown("powerupReady", false);
    if (auto* button = getButton("powerUpMeterCharges"))
        button->setEnabled(false); // until the meter is full again
    if (_experiments->has(enums::ActiveExperiments::BINGO_POWERUP_CHARGING_COOLDOWN))
        coolDown();
    else
        view().setPercent(0, 0.1);
}

void HallExtras::coolDown()
{
    auto* button = getButton("powerUpMeterCharges");
    const double seconds = spec() ? spec()->cooldownSeconds : 0;
    if (!button)
        return;
    _isCooling = true;
    processManager().tweens.addUntracked(Tween::to(*button, 0.01, {{"alpha", 0}}));
    processManager().tweens.addUntracked(
        Tween::fromTo(*button, seconds / 2, {{"alpha", 0}}, {{"alpha", 1}}, {.delay = seconds / 2, .immediateRender = false}));
    setShown("powerupCooldown", true);
    later(0.1, [this, seconds] { view().setPercent(0, seconds); });
    later(seconds, [this] {
        _isCooling = false;
        setShown("powerupCooldown", false);
        showPowerup();
    });
}

// The offered card

void HallExtras::showUpsellPrice()
{
    if (!spec())
        return;
    const double cost = spec()->cardCost, full = spec()->upsellCardCost();
    setContextValue("upsellPrice", toInt32(cost + _cards.offeredShare() * (full - cost)));
}

// Marking all called numbers

void HallExtras::catchUp()
{
    if (!spec() || _room->clientState() != BingoRoomModel::CLIENT_STATE_IN_PLAY || !_cards.isAnythingMissing())
        return;
    const service::Price price{spec()->catchUpCurrency, double(spec()->catchUpCost)};
    if (!price.currency.empty() && price.amount > 0 && !canPay(price.currency, price.amount))
        return;
    _service->buyCatchUp(price);
    _cards.markCalled();
    if (auto* button = getButton("catchUpButton")) {
        constexpr double pause = 1; // a second tap doesn't pay for the ball that has just been called
        button->setEnabled(false);
        later(pause, [button] { button->setEnabled(true); });
    }
}

// The mini game

void HallExtras::turnReels()
{
    constexpr double startTime = 0.73; // seconds
    if (!spec() || !canPay("CHIPS", spec()->miniGameCost()))
        return;
    _service->betMiniGame({spec()->miniGameCurrency(), spec()->miniGameCost()});
    if (auto* button = getButton("minigameBet"))
        button->setEnabled(false);
    for (int i = 0; i < getControlGroupLength("reel"); ++i) {
        auto* reel = getFromGroup<ui::controls::VAVIvade>("reel", i);
        if (!reel)
            continue;
        reel->playAnimation("start", false);
        later(startTime, [this, i] {
            auto* reel = getFromGroup<ui::controls::VAVIvade>("reel", i);
            if (reel && !getButton("minigameBet")->isEnabled())
                reel->playAnimation("spin", true);
        });
    }
}

void HallExtras::stopReels()
{
    constexpr int symbols = 10;
    const double win = _room->lastMiniGameWin, cost = spec() ? spec()->miniGameCost() : 0;
    view().setContextText("miniWin", util::LocUtil::numberWithGrouping(win));
    view().setContextText("winOption", _room->lastMiniGameCurrency);
    if (win > 0) {
        playSound("UI_CHIPS");
        animations::AnimationUtil::animate(getControl("reelsWin", true), "show");
        _players->forceUpdatePlayerData();
    }
    const auto symbol = [this] { return int(random().whole(0, symbols - 1)); };
    const int a = symbol();
    int b = symbol();
    while (b == a)
        b = symbol();
    const double times = cost > 0 ? win / cost : 0;
    const int shown[] = {a, times < 1 ? b : a, times < 1 ? symbol() : times <= 2 ? b : a};
    for (int i = 0; i < std::min(getControlGroupLength("reel"), 3); ++i) {
        auto* reel = getFromGroup<ui::controls::VAVIvade>("reel", i);
        if (!reel)
            continue;
        if (times <= 3)
            reel->setSkin(std::to_string(shown[i]));
        reel->playAnimation("stop", false);
    }
    if (auto* button = getButton("minigameBet"))
        button->setEnabled(true);
}

}
