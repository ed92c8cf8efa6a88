#pragma once
#include "events/PlayerEventCommands.h"
#include "popups/RewardNews.h"

// Commands for events that wait in the DelayedEventsModel until it is time to show them.
namespace command::event {

class ObtainedCollectibleDelayedEventCommand : public Command {
public:
    void execute(const events::ObtainedCollectible&);

private:
    Inject<model::PlayerModel> _player;
    Inject<BaseSignal> _delayedCollectible{"DelayedCollectibleEvent"}, _obtained{"ObtainedCollectible"};
};

// For the player's own collections.
class ObtainedCollectionDelayedEventCommand : public LastingCommand {
public:
    void execute(const events::ObtainedCollection&);

private:
    Inject<CollectionNews> _news;
    Inject<model::PlayerModel> _player;
    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _obtained{"ObtainedCollection"};
};

// Shows a new reward as a floater, or adds it to the inbox.
class PendingRewardNotificationPlayerEventCommand : public LastingCommand {
public:
    void execute(const events::PendingRewardNotification&);

private:
    void addToInbox(const dataModel::PendingReward&);
    void show(const dataModel::MysteryBoxPendingReward&);

    Inject<RewardNews> _news;
    Inject<model::GenericFloaterModel> _floaters;
    Inject<model::PlayerModel> _player;
    InjectOptional<service::IStatsService> _profiles;
    Inject<BaseSignal> _inboxChanged{"viral_requests_loaded"};
};

}
