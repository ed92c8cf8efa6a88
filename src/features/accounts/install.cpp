#include "Kernel.h"
#include "accounts/CheckMobileVersionCommand.h"
#include "accounts/ImageEditorViewMediator.h"
#include "accounts/LoginCommands.h"
#include "accounts/LoginService.h"
#include "accounts/MobileFacebookService.h"
#include "accounts/MobileLoginViewMediator.h"
#include "accounts/MobileLoginViewMediator2.h"
#include "accounts/ProcessLoginCommand.h"
#include "accounts/Reauthorization.h"
#include "accounts/SessionCommands.h"
#include "accounts/User.h"
#include "accounts/ZAZService.h"
#include "accounts/ZAZSlotsPlayerService.h"
#include "doors/Tracking.h"
#include "records/LevelSpec.h"
#include "records/PlayerEvents.h"
#include "records/SocialEvents.h"
#include "records/VIPSpec.h"
#include "server/DelayedEventsModel.h"
#include "server/EncryptedStorage.h"

namespace {

void registerClasses(Registry& classes)
{
    using namespace dataModel;
    classes.add<PlayerIdentity, PlayerSummary, GamePlayerIdentity, GameReference, Drink, DrinkKing, MysteryChest, PlayerDay,
        ProductData>();
    classes.add<PendingReward, AdminPendingReward, AppLinkPendingReward, MoversListPendingReward, QuestAchievedReward,
        MissionPendingReward>();
    classes.add<spec::LevelSpec, spec::VIPSpec, spec::PlayerVipTrialPackageSpec>();
    classes.add<mission::MissionState>();

    using namespace event;
    classes.add<playerEvents::BegEvent, playerEvents::BigWin, playerEvents::BustOut, playerEvents::BustOutBonus,
        playerEvents::CrossPromoClaimEvent, playerEvents::DirectMessage, playerEvents::DrinkKingEvent, playerEvents::JackpotWin,
        playerEvents::LevelUpPlayerEvent, playerEvents::MissionProgressPlayerEvent, playerEvents::MoversListChange,
        playerEvents::MysteryChestGranted, playerEvents::NewMissionEvent, playerEvents::ObtainedCollectible,
        playerEvents::ObtainedCollection, playerEvents::OneProductSale, playerEvents::PendingRewardNotification,
        playerEvents::PlayerLimitEvent, playerEvents::PurchaseComplete, playerEvents::QuestUpdate,
        playerEvents::SocialSpinsCollectionEvent, playerEvents::ThirdPartyIncentiveGrant, playerEvents::TicketAcquired,
        playerEvents::TicketUsed>();
    classes.add<socialEvents::Chat, socialEvents::Haaaay, socialEvents::MoversListChange, socialEvents::NowPlaying>();
}

void registerSignals(Injector& injector)
{
    for (const char* name : {// Login
             "fb_login_success", "fb_login_fail", "fb_friends_loaded", "fb_app_requests_loaded", "fb_request_sent",
             "fb_request_canceled", "fb_feed_posted", "fb_feed_canceled", "fb_purchase_canceled",
             "FacebookAppPermissionErrorSignal", "MobileFBLoginCommandSignal", "CreationTokenResponse", "LoginTokenResponse",
             "ZAZAccountActiveSignal", "ZAZAccountCreatedSignal", "ZAZAccountVerifiedSignal", "ZAZLoginSuccessSignal",
             "ZAZLoginFailedSignal", "ZAZLoginTokenSignal", "ZAZNoLoginKesIdSignal", "ZAZNoLoginTokenSignal",
             "DisplayMobileLoginViewSignal", "LoginFailedSignal", "LoginProcessedSignal", "AppLinkProcessedSignal",
             "LoadPlayerSignal", "MobileVersionSignal", "MobileLoginBarrier", "ZAZAccountCreatedFailedSignal",
             "ZAZAccountVerifiedFailedSignal",
             // Player data
             "PlayerDataLoadedSignal", "InitializePlayerSettingsSignal", "UpdateFriendsStatusSignal", "viral_requests_loaded",
             "CheckUnlockedGames", "DisplayVIPLevelUpSignal", "ClaimFreeChipsToasterSignal", "MapTicketNextStageSignal",
             "SettingsSavedSignal", "UseMysteryChestKeySuccess", "UseMysteryChestKeyFailed", "UnlockChestAcquiredSignal"})
        injector.singleton<BaseSignal>(name);
    for (const char* name : {"TrackLoginSignal", "TrackLogoutSignal", "TrackInstallSignal"})
        injector.singleton<signals::TrackWithKesIdSignal>(name);
}

}

namespace features {

void installLogin(Kernel& k)
{
    using namespace service;
    registerClasses(k.classes);
    registerSignals(k.injector);

    k.injector.bind<model::IEncryptedStorage, model::EncryptedStorage>();
    k.injector.singleton<model::PersistentGuestUtil>();
    k.injector.bind<model::PlayerModel, model::ZAZSlotsPlayerModel>();
    k.injector.singleton<model::DelayedEventsModel>();
    k.injector.value(make<dataModel::User>());

    k.injector.bind<IQLVService, ZAZService>();
    k.injector.bind<ILoginService, LoginService>();
    k.injector.bind<IFacebookService, MobileFacebookService>();
    k.injector.bind<IPlayerService, ZAZSlotsPlayerService>();
    k.injector.bind<IQLVSlotsPlayerService, ZAZSlotsPlayerService>();
    k.injector.singleton<MobileVersionService>();

    using namespace command::login;
    k.commands.map<BaseSignal, CheckMobileVersionCommand>("TranslationsLoadedSignal");
    k.commands.map<BaseSignal, CheckFacebookLoginCommand>("InitialDataBarrier");
    k.commands.map<BaseSignal, MobileFBLoginCommand>("fb_login_success");
    k.commands.map<BaseSignal, ZAZLoginCommand>("fb_login_fail");
    k.commands.map<BaseSignal, ZAZLoginTokenCommand>("ZAZLoginTokenSignal");
    k.commands.map<BaseSignal, ProcessLoginCommand>("LoginSuccessSignal");
    using SaveSettingsCommand = CallCommand<&IPlayerService::savePlayerSettings>;
    using PlayerDataCommand = CallCommand<&IPlayerService::updatePlayerData>;
    using CheckPlayerEventsCommand = CallCommand<&IPlayerService::checkPlayerEvents>;
    using ClaimFreeChipsCommand = CallCommand<&IPlayerService::claimFreeChips>;
    k.commands.map<BaseSignal, SaveSettingsCommand>("SaveSettingsSignal");
    k.commands.map<BaseSignal, PlayerDataCommand>("PlayerDataCommandSignal");
    k.commands.map<BaseSignal, CheckPlayerEventsCommand>("CheckPlayerEventsCommandSignal");
    k.commands.map<BaseSignal, ClaimFreeChipsCommand>("ClaimFreeChipsCommandSignal"); // asPending
}

void installAccounts(Kernel& k)
{
    installLogin(k);
    using namespace view;
    for (const char* signal : {"HideLoginSignal", "ZAZAccountAbortedSignal", "GameInteractiveSignal", "ReauthSuccessSignal",
             "ResetTableCommandSignal", "ShowLobbySignal", "HideLobbySignal", "HideLoadingViewSignal", "LoadingViewLoadedSignal"})
        k.injector.singleton<BaseSignal>(signal);
    k.mediators.map<MobileLoginView2, mediator::MobileLoginViewMediator2>();
    k.mediators.map<MobileLoginView, mediator::MobileLoginViewMediator>();
    k.mediators.map<ImageEditorView, mediator::ImageEditorViewMediator>();

    using namespace command::session;
    k.injector.singleton<service::Reauthorization>();
    k.commands.map<BaseSignal, LogoutCommand>("LogoutSignal");
    using ReauthorizeCommand = CallCommand<&service::Reauthorization::begin>;
    k.commands.map<BaseSignal, ReauthorizeCommand>("ReauthorizeSignal");
    k.commands.map<BaseSignal, DisplayMobileLoginViewCommand>("DisplayMobileLoginViewSignal");
    for (const char* firstTime : {"ZAZNoLoginKesIdSignal", "ZAZNoLoginTokenSignal", "ZAZAccountCreatedSignal",
             "ZAZAccountVerifiedSignal", "ZAZLoginFailedSignal"})
        k.commands.mapOnce<BaseSignal, DisplayMobileLoginViewCommand>(firstTime);
}

}
