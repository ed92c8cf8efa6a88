#include "drinks/DrinkStoreService.h"
#include "doors/Accounts.h"
#include "drinks/DrinksModel.h"
#include "games/IMasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "records/GiftOffer.h"
#include "records/MessagePopupContent.h"
#include "server/ServiceHub.h"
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
    if (_spinningSince && now() - *_spinningSince < longestSpin)
        _isRefreshDue = true;
    else
        _players->forceUpdatePlayerData();
}

void DrinkStoreService::buyDrink(int32_t specId, const std::string& currencyType)
{
    const char* path = _mcp->isCurrentStateSlots() ? "slots/buyDrink"
        : _mcp->isCurrentStatePoker()              ? "poker/buyDrink"
                                                   : "bj/buyDrink";
    post(path, {{"drinkId", specId}, {"currencyType", currencyType}}, [this](const Value&) { served(); });
}

// The player record contains the result, so the answer isn't needed.
void DrinkStoreService::served()
{
    if (_sounds)
        _sounds->playSoundFromList("UI_Global_Buy");
    refresh();
}

void DrinkStoreService::treat(const dataModel::spec::DrinkSpec& drink, const dataModel::PlayerIdentity& recipient)
{
    dataModel::social::SendGiftData gift;
    gift.recipientId = recipient.userId;
    gift.setGift(gift.GIFT_TYPE_DRINK, uint32_t(drink.id));
    post("common/social/sendGift", gift.data(),
        [this, drink = Ref<const dataModel::spec::DrinkSpec>(&drink),
            recipient = Ref<const dataModel::PlayerIdentity>(&recipient)](
            const Value& answer, const dataModel::Response& response) { treated(*drink, *recipient, answer, response); });
}

void DrinkStoreService::treated(const dataModel::spec::DrinkSpec& drink, const dataModel::PlayerIdentity& recipient,
    const Value& answer, const dataModel::Response& response)
{
    if (!response.isOk()) {
        using util::i18n::Translation;
        _showPopup->tell({.title = Translation::get("UI", "BaseService_11"),
            .message = response.message.empty() ? Translation::get("UI", "PurchaseError_2") : response.message});
        return;
    }
    if (const std::string currency = answer["currency"].textOr(""); !currency.empty())
        _player->updateCurrency(currency, answer["newBalance"].toNumber());
    _toasters->queueToaster({.viewLayoutUrl = "drinkDeployToasterLayout.json",
        .icons = {{"drinkToShow", drink.iconName}, {"profilePic", recipient.imageUrl}},
        .labels = {{.controlId = "toasterText",
            .translation = util::i18n::Translation("{UI.drink_treated}"),
            .params = {recipient.abbreviatedName(), drink.name.get()}}}});
    if (_sounds)
        _sounds->playSoundFromList("UI_Global_Buy");
}

void DrinkStoreService::getDrinkStates()
{
    constexpr double pause = 30; // seconds
    if (_lastStatesRequest && now() - *_lastStatesRequest < pause)
        return;
    _lastStatesRequest = now();
    post("common/getDrinkStates", [this](const dataModel::DrinkStatesResponse& answer) {
        if (answer.isOk())
            _drinks->drinkStates = answer.states;
    });
}

}
