#pragma once
#include "base/Date.h"
#include "device/Forward.h"
#include "records/PlayerEvents.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"

class Injector;

namespace dataModel {
struct GenericToasterData;
}
namespace model {
class CTRLimiterModel;
class DailySubscriptionPoller;
class GenericFloaterModel;
class GenericToasterModel;
class IDrinksModel;
class IMutedPlayers;
class IGameSpecs;
class IMasterControlProgram;
class IQuestModel;
class ISlotsBankModel;
class LoginModel;
class PlayerModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class IPlayerService;
class IProductStoreService;
class IStatsService;
class IViralService;
}
namespace signals {
struct DisplayMessagePopupSignal;
struct OpenDirectMessageDialogSignal;
struct PublishFeedSignal;
struct ResponsibleGamingDisplaySignal;
}
namespace sounds {
class ISoundManager;
}
namespace util {
class IPackageUtil;
}
namespace view {
class ICelebrations;
class PopupManager;
}

// Commands that show events to the player. Each is mapped under the name of its event.
namespace command::event {

namespace events = dataModel::event::playerEvents;

// Base of the commands that continue after execute(). They end at logout at the latest.
class LastingCommand : public Command {
protected:
    void last();
    // The command continues until the toaster is gone, because the toaster's buttons use it.
    void queue(dataModel::GenericToasterData);

    Inject<model::GenericToasterModel> _toasters;
    Inject<model::LoginModel> _login;
};

// Other players

class BegEventPlayerEventCommand : public Command {
public:
    void execute(const events::BegEvent&);

private:
    Inject<model::GenericFloaterModel> _floaters;
};

class DirectMessagePlayerEventCommand : public LastingCommand {
public:
    void execute(const events::DirectMessage&);

private:
    InjectOptional<model::IMutedPlayers> _muted;
    InjectOptional<signals::OpenDirectMessageDialogSignal> _reply;
};

class DrinkKingEventPlayerEventCommand : public Command {
public:
    void execute(const events::DrinkKingEvent&);

private:
    InjectOptional<model::IDrinksModel> _drinks;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
};

// The player's own place in a leaderboard has changed. A reward for it can be shared.
class MoversListChangePlayerEventCommand : public LastingCommand {
public:
    void execute(const events::MoversListChange&);

private:
    bool mayShare(const dataModel::MoversListPendingReward*) const;
    void addButtons(dataModel::GenericToasterData&, const Ref<const dataModel::MoversListPendingReward>&);

    Inject<model::CTRLimiterModel> _limiter;
    Inject<model::IGameSpecs> _specs;
    Inject<service::IViralService> _viral;
    Inject<signals::PublishFeedSignal> _publish;
    Inject<sounds::ISoundManager> _sounds;
};

struct CollectionNews : Object {
    Date lastShown{0};
    std::map<int32_t, int32_t> completed; // by collection: how often the player has completed it, if that wasn't told yet
};

// For collections of other players. The player's own ones are delayed events. Toasters are at least two minutes apart.
class ObtainedCollectionPlayerEventCommand : public Command {
public:
    void execute(const events::ObtainedCollection&);

private:
    Inject<model::PlayerModel> _player;
    Inject<CollectionNews> _news;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
};

// The player's own pieces are delayed events: slot machines show them when their reels have stopped.
class ObtainedCollectiblePlayerEventCommand : public Command {
public:
    void execute(const events::ObtainedCollectible&) { }
};

// Shows each friend's spin as a floater. The spin is added when the floater is gone.
class SocialSpinsCollectionEventCommand : public Command {
public:
    void execute(const events::SocialSpinsCollectionEvent&);

private:
    InjectOptional<model::ISlotsBankModel> _bank;
    Inject<model::GenericFloaterModel> _floaters;
};

// Progress

class MissionProgressPlayerEventCommand : public Command {
public:
    void execute(const events::MissionProgressPlayerEvent&);

private:
    Inject<model::PlayerModel> _player;
};

class NewMissionEventPlayerEventCommand : public Command {
public:
    void execute(const events::NewMissionEvent&);

private:
    Inject<model::PlayerModel> _player;
};

class MysteryChestGrantedPlayerEventCommand : public LastingCommand {
public:
    void execute(const events::MysteryChestGranted&);

private:
    Inject<view::ICelebrations> _celebrations;
    Inject<service::IPlayerService> _players;
    Inject<view::PopupManager> _popups;
};

class QuestUpdatePlayerEventCommand : public Command {
public:
    void execute(const events::QuestUpdate&);

private:
    InjectOptional<model::IQuestModel> _quests;
};

// Money and purchases

class BustOutPlayerEventCommand : public LastingCommand {
public:
    void execute(const events::BustOutBonus&);

private:
    void open();
    void openInLobby();
    bool canPaySpin() const; // the lowest bet at any machine

    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _slotsBustOut{"ShowSlotsBustOutSignal"}, _interactive{"GameInteractiveSignal"}; // lobbies dispatch it
};

// The player has fulfilled the task of a campaign in another game of the makers.
class CrossPromoClaimEventCommand : public Command {
public:
    void execute(const events::CrossPromoClaimEvent&);

private:
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
};

class OneProductSalePlayerEventCommand : public Command {
public:
    void execute(const events::OneProductSale&);

private:
    Inject<model::PlayerModel> _player;
    Inject<view::PopupManager> _popups;
};

class PlayerLimitEventPlayerEventCommand : public Command {
public:
    void execute(const events::PlayerLimitEvent&);

private:
    InjectOptional<signals::ResponsibleGamingDisplaySignal> _display;
};

class PurchaseCompletePlayerEventCommand : public Command {
public:
    void execute(const events::PurchaseComplete&);

private:
    void thankForGift(const std::string& currency, double amount);

    Inject<model::DailySubscriptionPoller> _subscriptions;
    Inject<model::IGameSpecs> _specs;
    InjectOptional<service::IProductStoreService> _store;
    InjectOptional<util::IPackageUtil> _packages;
    Inject<view::PopupManager> _popups;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
};

class ThirdPartyIncentiveGrantCommand : public Command {
public:
    void execute(const events::ThirdPartyIncentiveGrant&);

private:
    Inject<service::IPlayerService> _players;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
};

}
