#include "events/DelayedEventCommands.h"
#include "base/Log.h"
#include "doors/Collections.h"
#include "doors/Profiles.h"
#include "player/PlayerModel.h"
#include "popups/GenericFloaterData.h"
#include "popups/GenericFloaterModel.h"
#include "popups/GenericToasterData.h"
#include "records/CollectionSpecs.h"
#include "server/LoginModel.h"
#include "view/PopupManager.h"

namespace command::event {

using namespace dataModel;

void ObtainedCollectibleDelayedEventCommand::execute(const events::ObtainedCollectible& event)
{
    if (!event.specId)
        return;
    const int32_t id = event.specId->specId;
    const bool isNew = !_player->inventory.has<spec::CollectibleSpec>(id);
    _delayedCollectible->dispatch();
    if (isNew)
        _player->inventory.addSpec("CollectibleSpec", id);
    _obtained->dispatch(id);
}

void ObtainedCollectionDelayedEventCommand::execute(const events::ObtainedCollection& event)
{
    if (!event.specId || !event.sender || event.sender->userId != _login->userId)
        return;
    const int32_t id = event.specId->specId;
    if (const auto* dialog = _popups->getPopupByClass<view::ICollectionDialog>(); dialog && dialog->specId() == id) {
        _obtained->dispatch(id, event.signedData);
        return;
    }
    last();
    const auto counted = _news->completed.extract(id);
    const int32_t times = counted ? counted.mapped() : _player->inventory.count<spec::CompleteCollectionSpec>(id) + 1;
    later(3, [this, id, times, signedData = event.signedData] {
        if (_player->inventory.count<spec::CompleteCollectionSpec>(id) < times) // a player record may have added it already
            _player->inventory.addSpec("CompleteCollectionSpec", id);
        _celebrations->ask(view::ICelebrations::Mission, bind([this, id, signedData] { // after its last piece has been seen
            _popups->open<view::MakeCollectionView>("CollectionCompleteDialogView", {.queueable = false}, id, signedData);
            finish();
        }));
    });
}

void PendingRewardNotificationPlayerEventCommand::execute(const events::PendingRewardNotification& event)
{
    if (!event.pendingReward)
        return;
    const auto* floatable = dynamic_cast<const IFloatablePendingReward*>(event.pendingReward.get());
    if (!floatable)
        addToInbox(*event.pendingReward);
    else if (dynamic_cast<const SocialGiftPendingReward*>(floatable) && !_floaters->canQueueFloater()) {
        addToInbox(*event.pendingReward);
        _floaters->onFloaterAdded.dispatch(); // floaters are also made from the inbox, after their cooldown
    } else
        _floaters->queueFloater(floatable->getFloaterData());
}

void PendingRewardNotificationPlayerEventCommand::addToInbox(const PendingReward& reward)
{
    const auto* mission = dynamic_cast<const MissionPendingReward*>(&reward);
    if (_player->hasPendingReward(reward)) {
        if (mission && !_news->hasShown(*mission)) // a player record was faster, but only the popup claims it
            _news->show(*mission);
        return;
    }
    log(Level::DEBUG, "Adding pending reward: " + std::string(reward.rewardType()) + " from " + reward.created.text());
    _player->pendingRewards.push_back(&reward);
    _inboxChanged->dispatch();
    if (auto* subscription = dynamic_cast<const PlayerSubscriptionPendingReward*>(&reward))
        _news->show(*subscription);
    else if (mission)
        _news->show(*mission);
    else if (auto* chest = dynamic_cast<const MysteryBoxPendingReward*>(&reward))
        show(*chest);
}

void PendingRewardNotificationPlayerEventCommand::show(const MysteryBoxPendingReward& chest)
{
    const std::string suit = chest.suit == "HEARTS" ? "Heart"
        : chest.suit == "DIAMONDS"                  ? "Diamond"
        : chest.suit == "CLUBS"                     ? "Clover"
                                                    : "Spade";
    GenericToasterData toaster{.viewLayoutUrl = "mysteryChestUnlockedToasterLayout.json",
        .ttl = GenericToasterData::LONG_TTL,
        .icons = {{"chestImage", "images2/MysteryChests/MysteryChest_" + suit + "_Closed_Large.jxr"}}};
    if (_profiles)
        toaster.buttons = {{.controlId = "openButton",
            .callback = bind([this] { _profiles->getPlayerProfile(_login->userId, true, "mysteryChests"); })}};
    queue(std::move(toaster));
}

}
