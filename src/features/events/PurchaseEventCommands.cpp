#include "doors/Accounts.h"
#include "doors/Celebrations.h"
#include "doors/MakeView.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Store.h"
#include "events/DailySubscriptionPoller.h"
#include "events/PlayerEventCommands.h"
#include "games/IMasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "machines/SlotMachineSpec.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/CrossPromoSpecs.h"
#include "records/CurrencyType.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/SharedSpecs.h"
#include "server/StartupData.h"
#include "view/PopupManager.h"

namespace command::event {

using util::i18n::Translation;

namespace {

constexpr const char* dialog = "NewBustOutDialogView";

}

void BustOutPlayerEventCommand::execute(const events::BustOutBonus& event)
{
    for (const auto& bonus : event.packageBonuses) {
        if (bonus)
            _player->addPackageBonus(bonus);
    }
    if (_mcp->isCurrentStateSlots() && !_mcp->isCurrentStateLobby()) {
        _slotsBustOut->dispatch(); // the machine opens it when the player has seen how the last spin ends
        openInLobby();
    } else if (_mcp->isCurrentStateKeno() || _mcp->isCurrentStateVideoPoker()) {
        stay();
        _celebrations->ask(view::ICelebrations::Level, bind([this] { // when the player has seen the numbers or cards
            open();
            finish();
        }));
    } else
        open();
}

void BustOutPlayerEventCommand::open()
{
    _popups->open(dialog, {.persist = true, .once = true});
}

// For whoever leaves the machine before that, unless they have just declined it, or only this machine was too dear.
void BustOutPlayerEventCommand::openInLobby()
{
    last();
    listen(_popups->onShowModalPopup, [this] {
        if (!_popups->isOpen(dialog))
            return;
        _celebrations->isNew(dialog); // remembers it
        finish();
    });
    listen(*_interactive, [this] {
        if (!_mcp->isCurrentStateLobby())
            return;
        if (!canPaySpin() && _celebrations->isNew(dialog))
            open();
        finish();
    });
}

bool BustOutPlayerEventCommand::canPaySpin() const
{
    const auto* startup = _specs->startupData();
    return startup && std::ranges::any_of(startup->slotSpecs.as<dataModel::spec::SlotMachineSpec>(), [this](const auto& machine) {
        const auto bets = machine ? util::SlotsUtil::getValidLineBetsByLevel(_player->level(), *machine) : std::vector<int32_t>();
        const double price = bets.empty() || machine->tournament ? 0 : double(bets[0]) * machine->paylineCount;
        return price > 0 && _player->chips >= price; // a stroll costs nothing, and brings nothing
    });
}

void CrossPromoClaimEventCommand::execute(const events::CrossPromoClaimEvent& event)
{
    const auto campaign = _specs->getSpec<dataModel::spec::CrossPromoSpec>(event.crossPromoSpecId);
    const auto* seen = campaign ? _player->lastSeenCrossPromoVariants.find(campaign->campaignName) : nullptr;
    const auto* variant = seen ? campaign->variants.find(*seen) : nullptr;
    const auto* incentive = variant && *variant ? (*variant)->incentives.find(event.action) : nullptr;
    if (!incentive || !*incentive || (*incentive)->rewardMessage.isEmpty() || !isSet((*incentive)->rewardAmount))
        return;
    _showPopup->tell({.title = Translation::get("UI", "xpromo_reward_title"),
        .message = (*incentive)->rewardMessage.get({(*incentive)->rewardAmount}),
        .closeButton = true});
}

void OneProductSalePlayerEventCommand::execute(const events::OneProductSale& event)
{
    if (event.packageBonus)
        _player->addPackageBonus(event.packageBonus);
    _player->showedProductUpsell = true;
    _popups->open("OneProductSaleDialogView");
}

void PlayerLimitEventPlayerEventCommand::execute(const events::PlayerLimitEvent& event)
{
    if (_display)
        _display->dispatch({event.reason});
}

void PurchaseCompletePlayerEventCommand::execute(const events::PurchaseComplete& event)
{
    if (_store)
        _store->purchaseCompletedSignal.dispatch(event);
    const auto package = _specs->getSpec<dataModel::spec::PackageSpec>(event.productId);
    if (!package)
        return;
    const bool isSubscription = package->currency == dataModel::spec::PackageSpec::SUBSCRIPTION;
    const double amount = isSet(event.amount) ? event.amount
        : _packages                           ? _packages->computePurchaseAmount(package->id, !isSubscription)
                                              : 0;
    if (event.isGift)
        thankForGift(package->currency, amount);
    else if (!isSubscription) {
        std::string label = package->currency;
        if (const size_t blank = label.find('_'); blank != label.npos)
            label[blank] = ' ';
        _popups->open<view::MakePurchaseView>("PurchaseCompleteView", {}, amount, label);
    } else if (_subscriptions->checkForSubscriptions())
        _subscriptions->show(package->externalSpecId);
    else
        _subscriptions->waitForPlayerService(package->externalSpecId);
}

void PurchaseCompletePlayerEventCommand::thankForGift(const std::string& currency, double amount)
{
    const std::string name = currency == enums::CurrencyType::ZOL_TS ? Translation::get("UI", "zolts_text") : currency;
    _showPopup->tell({.title = Translation::get("UI", "success"),
        .message = Translation::get("Social", "currency_package_in_game_gift_send", {amount, name})});
}

void ThirdPartyIncentiveGrantCommand::execute(const events::ThirdPartyIncentiveGrant& event)
{
    if (!isSet(event.amount))
        return;
    const char* message
        = event.currency == enums::GrantType::ZOLTS ? "{UI.incentive_grant_message_zolts}" : "{UI.incentive_grant_message_chips}";
    _players->forceUpdatePlayerData();
    _showPopup->tell({.title = event.title.isEmpty() ? Translation::get("UI", "incentive_grant_title") : event.title.get(),
        .message = Translation(message).get({event.amount})});
}

}
