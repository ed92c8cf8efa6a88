#include "gifts/Gifts.h"
#include "doors/Accounts.h"
#include "doors/Drinks.h"
#include "doors/Sharing.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"

namespace service {

void CurrencyPackageStoreService::postConstruct()
{
    queuesRequests = repeatsRequests = true; // no request is dropped, and each is paid only once
    BaseService::postConstruct();
}

void CurrencyPackageStoreService::buyCurrencyPackage(
    int32_t packageId, const std::string& recipientId, const std::string& customMessage)
{
    Value fields = Value::map({{"packageId", packageId}});
    if (!recipientId.empty())
        fields.set("recipientId", recipientId);
    if (!customMessage.empty())
        fields.set("customMessage", customMessage);
    post("common/social/buyCurrencyPackage", std::move(fields), [this](const Value&) { _players->forceUpdatePlayerData(); });
}

}

namespace model {

using namespace dataModel;
using util::i18n::Translation;

namespace {

std::string socialText(std::string_view key, std::initializer_list<Value> arguments = {})
{
    return Translation::get("Social", key, arguments);
}

}

bool Gifts::isPackage(const Spec& gift)
{
    return dynamic_cast<const spec::CurrencyExchangePackageSpec*>(&gift);
}

std::vector<Ref<const Gifts::Spec>> Gifts::all() const
{
    std::vector<Ref<const Spec>> gifts;
    for (const auto& package : _specs->getSpecs<spec::CurrencyExchangePackageSpec>())
        gifts.push_back(package);
    for (const auto& drink : _specs->getSpecs<spec::DrinkSpec>())
        gifts.push_back(drink);
    std::erase_if(gifts, [](const auto& gift) { return !(gift->price() > 0); });
    std::ranges::stable_sort(gifts, {}, [](const auto& gift) { return std::pair(!isPackage(*gift), gift->price()); });
    return gifts;
}

Ref<const Gifts::Spec> Gifts::find(const SendGiftData& gift) const
{
    const auto id = int32_t(gift.giftId()); // a drink and a package may have the same
    if (gift.giftType() == gift.GIFT_TYPE_CHIPS)
        return _specs->getSpec<spec::CurrencyExchangePackageSpec>(id);
    return _specs->getSpec<spec::DrinkSpec>(id);
}

const char* Gifts::iconOf(std::string_view currency)
{
    return currency == "VICTORY_TOKENS"               ? "Common/VictoryToken"
        : currency == "ZOL_TS" || currency == "ZOLTS" ? "Common/ZoltsIconSimplified"
                                                      : "Common/ChipsIconSimplified";
}

void Gifts::send(const SendGiftData& gift)
{
    if (gift.giftType() == gift.GIFT_TYPE_CHIPS)
        _packages->buyCurrencyPackage(int32_t(gift.giftId()), gift.recipientId, gift.customMessage);
    else
        _players->sendGift(gift);
}

void Gifts::sendLater(double seconds, SendGiftData gift)
{
    later(seconds, [this, gift = std::move(gift)] { send(gift); });
}

void Gifts::postConstruct()
{
    listen(*_claimed, [this](const AcceptPendingRewardResult& result) {
        const auto isMeant = [&](const auto& claim) { return result.reward && claim->isSameAs(*result.reward); };
        if (std::erase_if(_claims, isMeant) && result.result == AcceptPendingRewardResult::SUCCESS)
            _players->forceUpdatePlayerData();
    });
}

void Gifts::claim(const PendingReward& reward)
{
    _claims.push_back(&reward);
    _viral->acceptPendingReward(reward);
    _player->removePendingReward(reward);
    _inboxChanged->dispatch();
}

Gifts::Look Gifts::lookOf(const GrantableGeneric* grant) const
{
    using G = GrantableGeneric;
    if (!grant)
        return {{}, "Shop/BuyPageCoins_06"};
    const std::string& type = grant->grantType();
    const double amount = double(std::max(grant->amount, type == G::SOCIAL_SPIN_CLASS ? grant->numSpins() : 0));
    if (type == G::DRINK_CLASS) {
        const auto drink = _drinks ? _drinks->getSpec(int32_t(grant->specId)) : nullptr;
        return drink ? Look{drink->name.get(), drink->iconName.empty() ? "Shop/BuyPageCoins_06" : drink->iconName}
                     : Look{{}, "Shop/BuyPageCoins_06"};
    }
    if (type == G::CHIPS_CLASS)
        return {socialText("rewardDesc_Chips", {amount}), "Shop/BuyPageCoins_02"};
    if (type == G::GET_ZOLTS_GIFT)
        return {socialText("currency_package_in_game_gift", {amount}), "Shop/BuyPageZolts_02"};
    if (type == G::TOURNAMENT_ENTRY_CLASS)
        return {socialText("rewardDesc_TournamentEntry", {std::max(amount, double(grant->quantity))}), "Common/TournamentCoin"};
    if (type == G::SOCIAL_SPIN_CLASS)
        return {socialText("rewardDesc_SocialSpins", {std::max(amount, 1.)}), "Common/SocialSpinsSymbolsStacked"};
    return {{}, "Shop/BuyPageCoins_06"};
}

}
