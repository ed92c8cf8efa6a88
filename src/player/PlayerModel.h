#pragma once
#include "player/KeyGuard.h"
#include "records/Concurrents.h"
#include "records/Drink.h"
#include "records/MapPopulation.h"
#include "records/MissionState.h"
#include "records/MysteryChest.h"
#include "records/PackageBonus.h"
#include "records/PendingReward.h"
#include "records/PlayerHistory.h"
#include "records/PlayerSettingsData.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <map>

namespace dataModel::spec {
struct LevelSpec;
}
namespace processes {
class ProcessManager;
}
namespace util {
class ErrorManager;
}

namespace model {

class ExperimentModel;
class IGameSpecs;
class LoginModel;

// The fields of the server's player record, grouped by subject. The names are the keys of the record.
struct PlayerProfile {
    std::string playerId, facebookId; // ids at the game server and at the social network
    std::string houseSuit;
    Ref<dataModel::PlayerSettingsData> settings; // null before the first record
    std::vector<std::string> permissions; // granted at the social network
    Date firstLogin;
    Ref<const dataModel::Login> previousLogin;
    bool newPlayer = false, buyer = false, hasValidEmail = false, emailOptedIn = false;
    double inviter = unset;
};

struct PlayerProgress {
    int32_t lastLevelUpSpinLevel = 0; // level of the last prize wheel that was given for a new level
    int32_t vipPoints = 0;
    int32_t unlockThemeCredits = 0;
    std::vector<uint32_t> playedTutorials; // 9999: the blackjack tutorial
    bool showingTutorial = false; // no floaters and no other help meanwhile
    std::vector<int32_t> unlockedSpecs, unlockedThemes, unlockedEmojiPacks; // unlocked before their level
    int32_t lastVSRProgress = -1; // the progress that the map has shown last
    Dictionary<int32_t, Ref<dataModel::MapPopulation>> mapPopulations; // players on each map, by id of the map
    Ref<dataModel::MissionData> missionData;
    std::vector<Ref<const dataModel::MissionReference>> dailyChallenges;
    Dictionary<std::string, Ref<const dataModel::MysteryChest>> mysteryChests;
    Value questsAchievedTime;
    Date lastPrizeWheelReward;
};

struct PlayerPurse {
    Dictionary<std::string, Ref<dataModel::PlayerCurrency>> currency; // by code
    double totalPurchasedToday = 0, totalPurchaseAmountInUSD = 0;
    Ref<const dataModel::PlayerHistory> history = make<dataModel::PlayerHistory>();
    Ref<dataModel::PlayerPaymentInfo> subInfo = make<dataModel::PlayerPaymentInfo>();
    // By package, then by source.
    Dictionary<int32_t, Dictionary<std::string, Ref<const dataModel::PackageBonus>>> activePackageBonuses;
    bool showedProductUpsell = false;
    double chipsForFriends = unset;
    Dictionary<std::string, double> counters; // "Slots.spin", "Social.gift_sent"
};

struct PlayerBelongings {
    dataModel::Inventory inventory;
    std::vector<Ref<dataModel::StatefulInventoryEntry>> statefulInventory;
    std::vector<Ref<dataModel::Drink>> activeDrinks; // at the current table
    std::vector<Ref<const dataModel::StatefulInventoryReference>> activeDrinkRefs;
    std::vector<Ref<const dataModel::PendingReward>> pendingRewards; // check hasPendingReward() before adding one
    Dictionary<std::string, std::string> handOffTickets; // by campaign
};

struct PlayerGames {
    Ref<const dataModel::GameReference> inGame, lastGame; // often the same object; a record replaces each one
    Dictionary<int32_t, double> lastSpecPlays; // epoch milliseconds, by spec
    int32_t inGameWagers = 0;
    bool reupActive = false;
};

struct PlayerCompany {
    PlayerCompany();
    Date lastConcurrentsRequest;
    std::vector<std::string> inGameFriends, igfInviteBlocks, internalInvitedInGameFriends;
    Dictionary<int32_t, double> feedsSent; // epoch milliseconds, by feed
    double inboundViralCTR = 1, outboundViralCTR = 1, requestCTR = 1, a2URequestCTR = 1, feedCTR = 1, openGraphCTR = 1;
    Date lastSeenMoversToaster, lastSeenSendGiftMFS, lastTicketFeedPost, lastSeenInviteFriendsMFS;
    Dictionary<std::string, std::string> lastSeenCrossPromoVariants; // by campaign
    std::vector<int32_t> recentEmojisSpecId{1, 2, 3, 4, 5, 6, 7, 8, 9};
    std::vector<Date> lastWatchedApplovin;
    std::vector<uint32_t> previouslyViewedMOTDs;
    bool seenCasinoListScrollAnimate = false, seenSlotListScrollAnimate = false, hasSeenGiftShop = false;
    bool showXPromo = false, isIpadPlayer = false;
    bool elligibleForIosInstallBonus = true, elligibleForRatingPrompt = true;
};

// The player. The same object is used for whoever logs in. Setters dispatch their signals at once, possibly while a record is
// being read, so listeners must not rely on other fields.
class PlayerModel : public Scoped,
                    public PlayerProfile,
                    public PlayerProgress,
                    public PlayerPurse,
                    public PlayerBelongings,
                    public PlayerGames,
                    public PlayerCompany {
public:
    using PlayerSummary = dataModel::PlayerSummary;
    using PendingReward = dataModel::PendingReward;
    using Friends = std::vector<Ref<PlayerSummary>>;

    // Identity. A player record updates the identity object in place, without onPlayerInfoChanged.
    dataModel::PlayerIdentity* identity() const { return _identity.get(); }
    void setIdentity(Ref<dataModel::PlayerIdentity>);
    const std::string& firstName() const { return _firstName; }
    const std::string& name() const { return _name; } // full name
    const std::string& imageUrl() const { return _imageUrl; }
    void setFirstName(const std::string&);
    void setName(const std::string&);
    void setImageUrl(const std::string&);
    BaseSignal onPlayerInfoChanged{"PlayerModel_playerInfoChangedSignal"};

    KeyGuard enteringChatText;
    // Keys are shortcuts now: the player isn't typing, no panel or console has the keyboard, and the settings allow it.
    bool usesShortcuts() const { return !enteringChatText && (!settings || settings->keyboardEnabled); }

    bool isEmpty() const { return !firstLogin.isSet(); }
    bool gameInteractive() const; // the splash screen has given way to the first screen
    bool hasPermission(std::string_view) const;
    bool hasSeenHelp(const std::string& title) const;
    void sawHelp(const std::string& title);
    BaseSignal onHelpSeen{"PlayerModel_onHelpSeen"}; // the settings have to be saved
    const std::string& getHouseSuit() const { return houseSuit; }
    static std::string getFriendlyHouseSuit(std::string_view suit); // as players read it
    static std::string getHouseName(std::string_view suit); // "HouseofHearts", part of the names of pictures

    // Experience never decreases. onLevelChanged is dispatched once, however many levels are gained. The first
    // record of a player is no new level, nor is a jump from level 1 to above 2.
    uint32_t xp() const { return _xp; }
    void setXp(uint32_t);
    int32_t level() const { return levelAt(_xp); } // 1 until the level spec is loaded
    BaseSignal onXpChanged{"PlayerModel_onXPChangedSignal"}; // experience
    BaseSignal onLevelChanged{"PlayerModel_onLevelChanged"}; // level
    virtual void setCurrentVIPSpec(uint32_t) { }

    bool isSpecUnlocked(int32_t specId) const;
    void unlockSpec(int32_t specId);
    void setBigWinAchieved(int32_t specId); // at this slot machine

    // Friends, sorted with those online first
    const Friends& friends() const { return _friends; }
    void setFriends(Friends);
    PlayerSummary* getFriendById(std::string_view userId) const;
    PlayerSummary* getFriendByNetworkId(std::string_view networkUserId) const;
    void setOnlineFriends(Friends friends) { merge(std::move(friends), PlayerSummary::ONLINE); }
    void setOfflineFriends(Friends friends) { merge(std::move(friends), PlayerSummary::OFFLINE); }
    void setNonAppFriends(Friends friends) { merge(std::move(friends), PlayerSummary::INVITE); }
    void updateOnlineFriendsStatus(const Value& onlineFriends); // [{userId, gameSpecId, gameSpecClass}]
    // true holds back onFriendsChanged; false dispatches it once if anything has changed meanwhile
    void suppressFriendsChangedSignal(bool);
    BaseSignal onFriendsChanged{"PlayerModel_friendsChangedSignal"};

    bool alreadyInGameFriends(std::string_view userId) const;
    bool alreadyInvitedInGameFriend(std::string_view userId) const;
    bool addInvitedInGameFriend(const std::string& userId); // returns false if already invited

    dataModel::Concurrents* concurrents() const { return _concurrents.get(); }
    void setConcurrents(Ref<dataModel::Concurrents>);
    BaseSignal concurrentsUpdatedSignal{"PlayerModel_concurrentsUpdatedSignal"};

    // The server's currency records, by code
    dataModel::PlayerCurrency* getCurrency(std::string_view currencyType) const;
    double getCurrencyAmount(std::string_view currencyType) const;
    virtual void spend(std::string_view currencyType, double amount); // call it when the server was asked to take the amount
    // These two return the new amount, or 0 for an unknown currency. See Balance before you add anything.
    virtual double addCurrency(std::string_view currencyType, double amount);
    virtual double updateCurrency(std::string_view currencyType, double amount);

    // Purchases
    using PackageBonus = dataModel::PackageBonus;
    void addPackageBonus(Ref<const PackageBonus>); // replaces the bonus of the same package and source
    void setPackageBonus(int32_t packageSpecId, double multiplier, Date expiration, const std::string& source);
    double getBestPackageBonusMultiplier(int32_t packageSpecId) const; // of the bonuses that haven't expired; at least 1
    std::vector<Ref<const PackageBonus>> getPackageBonusesBySource(std::string_view source) const;
    void removePackageBonusesBySource(std::string_view source); // when a sale is over
    bool hasPurchasedInLastNDays(int32_t n) const;
    int32_t timeLeftOnSubscription(int32_t subscriptionId) const; // days

    // Inventory
    bool hasTwoActiveDrinks() const { return activeDrinks.size() >= 2; }
    using Instances = std::vector<Ref<dataModel::InventoryInstance>>;
    int32_t countInStatefulInventory(const Class& specClass, int32_t specId = -1) const;
    Instances getAllFromStatefulInventory(const Class& specClass, int32_t specId = -1, int32_t instanceId = -1) const;
    dataModel::InventoryInstance* getFromStatefulInventory(const Class& specClass, int32_t specId, int32_t instanceId) const;
    dataModel::InventoryInstance* lookup(const dataModel::StatefulInventoryReference&) const; // null if it is used up

    uint32_t pendingRewardCount() const; // only rewards that count in the inbox
    static bool isIgnoredPendingReward(const PendingReward& reward) { return !reward.countsInInbox(); }
    bool hasPendingReward(const PendingReward&) const; // check it before adding one
    void removePendingReward(const PendingReward&);
    bool hasAppLink() const; // a link that the player has followed brings a reward

    void addOpenGraphSentById(int32_t specId);
    Date getLastOpenGraphSentById(int32_t specId) const;

    virtual void clear(); // at logout; dispatches no signals
    static void describe(Describe<PlayerModel>&);

protected:
    void postConstruct() override;
    virtual void leveledUp() { }
    virtual void forgetFormerPlayer(); // resets everything that the next player's record may not contain

    Inject<IGameSpecs> _specs;
    Inject<ExperimentModel> _experiments;
    Inject<processes::ProcessManager> _processes;

private:
    int32_t levelAt(uint32_t xp) const;
    void merge(Friends, const char* status);
    void friendsChanged(BaseSignal&);

    Inject<LoginModel> _login;
    Inject<util::ErrorManager> _errors;
    Inject<BaseSignal> _updateFriendsStatus{"UpdateFriendsStatusSignal"};

    Ref<dataModel::PlayerIdentity> _identity;
    std::string _firstName, _name, _imageUrl;
    uint32_t _xp = 0;
    bool _hasXp = false; // a record has set it
    mutable Ref<const dataModel::spec::LevelSpec> _levels;
    Friends _friends;
    bool _isFriendSignalHeld = false, _isFriendChangeWaiting = false;
    Ref<dataModel::Concurrents> _concurrents = make<dataModel::Concurrents>();
    std::map<int32_t, Date> _openGraphSent; // by spec
    std::vector<int32_t> _bigWins; // specs of slot machines
};

}
