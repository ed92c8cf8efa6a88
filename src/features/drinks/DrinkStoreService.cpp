#include "drinks/DrinkStoreService.h"
#include "doors/Accounts.h"
#include "drinks/DrinksModel.h"
#include "games/IMasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "records/GiftOffer.h"
#include "server/ServiceHub.h"
#include "slots/SlotsBankModel.h"
#include "sounds/ISoundManager.h"

namespace service {

void DrinkStoreService::postConstruct()
{
    queuesRequests = true; // no order may be dropped
    repeatsRequests = true; // no order is paid twice if its answer gets lost
    BaseService::postConstruct();
    listen(*_reelsStarted, [this] { _spinningSince = now(); });
    listen(*_reelsStopped, [this] {
        _spinningSince.reset();
        if (std::exchange(_isRefreshDue, false))
            refresh();
    });
}

void DrinkStoreService::refresh()
{
    constexpr double longestSpin = 20; // seconds; no stop is reported after the player has left the machine
    if (_bank->isAtSlotMachine() && _spinningSince && now() - *_spinningSince < longestSpin)
        _isRefreshDue = true;
    else
        _players->forceUpdatePlayerData();
}

void DrinkStoreService::buyDrink(int32_t specId, const std::string& currencyType)
{
    const char* path = _mcp->isCurrentStateSlots() ? "slots/buyDrink"
        : _mcp->isCurrentStatePoker()              ? "poker/buyDrink"
                                                   : "bj/buyDrink";
    post(path, {{"drinkId", specId}, {"currencyType", currencyType}}, &DrinkStoreService::served, {.isCarriedThrough = true});
}

void DrinkStoreService::served(const Value&, const dataModel::Response& response)
{
    if (response.isOk())
        _sounds->playSoundFromList("UI_Global_Buy");
    _bank->lastUpdate = 0; // at a machine the drink comes with the news of the bank
    refresh(); // the player record contains the result
}

void DrinkStoreService::treat(const dataModel::spec::DrinkSpec& drink, const dataModel::PlayerIdentity& recipient)
{
    dataModel::social::SendGiftData gift;
    gift.recipientId = recipient.userId;
    gift.setGift(gift.GIFT_TYPE_DRINK, uint32_t(drink.id));
    post("common/social/sendGift", gift.data(),
        [this, drink = Ref<const dataModel::spec::DrinkSpec>(&drink),
            recipient = Ref<const dataModel::PlayerIdentity>(&recipient)](
            const Value& answer, const dataModel::Response& response) { treated(*drink, *recipient, answer, response); },
        {.isCarriedThrough = true});
}

void DrinkStoreService::treated(const dataModel::spec::DrinkSpec& drink, const dataModel::PlayerIdentity& recipient,
    const Value& answer, const dataModel::Response& response)
{
    if (!response.isOk())
        return;
    if (const std::string currency = answer["currency"].textOr(""); !currency.empty())
        _player->updateCurrency(currency, answer["newBalance"].toNumber());
    _toasters->queueToaster({.viewLayoutUrl = "drinkDeployToasterLayout.json",
        .icons = {{"drinkToShow", drink.iconName}, {"profilePic", recipient.imageUrl}},
        .labels = {{.controlId = "toasterText",
            .translation = util::i18n::Translation("{UI.drink_treated}"),
            .params = {recipient.abbreviatedName(), drink.name.source()}}}});
    _sounds->playSoundFromList("UI_Global_Buy");
}

void DrinkStoreService::getDrinkStates()
{
    constexpr double pause = 30; // seconds
    auto& last = _drinks->lastDrinkStatesRequest;
    if (last && now() - *last < pause)
        return;
    last = now();
    auto arrived = [this](const dataModel::DrinkStatesResponse& answer) {
        if (answer.isOk())
            _drinks->drinkStates = answer.states;
    };
    post("common/getDrinkStates", arrived, {.isQuiet = true});
}

}
