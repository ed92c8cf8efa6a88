#pragma once
#include "base/Date.h"
#include "base/Value.h"
#include "records/GiftOffer.h"

namespace dataModel {

// Base of the rewards in the player's inbox. Each kind has its own class.
struct PendingReward : Record {
    PendingReward();
    Date created; // server time; the current time until it is known

    virtual std::string_view rewardType() const { return {}; } // the server's name of the class
    virtual std::string toString() const { return {}; }
    // Whether both would be shown as the same reward. To find a reward in the player's list use isSameAs().
    virtual bool equals(const PendingReward& other) const { return created.isSet() && created == other.created; }
    bool isSameAs(const PendingReward& other) const { return rewardType() == other.rewardType() && created == other.created; }
    virtual bool countsInInbox() const { return true; }
    static void describe(Describe<PendingReward>&);

protected:
    // Default rule: same class, created at the same time.
    template <class T> bool equalsAs(const PendingReward& other) const
    {
        return dynamic_cast<const T*>(&other) && PendingReward::equals(other);
    }
};

// A reward that the support has granted.
struct AdminPendingReward : PendingReward {
    std::string title, subtitle;
    Value rewards;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.AdminPendingReward"; }
    bool equals(const PendingReward&) const override;
    static void describe(Describe<AdminPendingReward>&);
};

// Where an app link leads.
struct Extras : Record {
    static constexpr const char *IN_GAME = "IN_GAME", *LOBBY = "LOBBY";
    int32_t theme = 0; // spec of a machine or table
    std::string startLocation;
    std::string game; // "SLOTS", "BLACKJACK" ...
    static void describe(Describe<Extras>&);
};

struct AppLinkData : Record {
    std::string target_url;
    Ref<const Extras> extras;
    static void describe(Describe<AppLinkData>&);
};

// The reward of the link that has opened the game.
struct AppLinkPendingReward : PendingReward {
    Ref<const AppLinkData> appLinkData;
    Ref<const GrantableGeneric> grantable;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.events.AppLinkPendingReward"; }
    bool equals(const PendingReward& other) const override { return equalsAs<AppLinkPendingReward>(other); }
    bool countsInInbox() const override { return false; }
    static void describe(Describe<AppLinkPendingReward>&);
};

// A place on a leaderboard.
struct MoversListPendingReward : PendingReward {
    int32_t place = 0;
    double xp = 0;
    uint32_t feedId = 0; // spec of the post with which it can be shared; 0: none
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.MoversListPendingReward"; }
    std::string toString() const override;
    bool equals(const PendingReward&) const override;
    static void describe(Describe<MoversListPendingReward>&);
};

struct QuestAchievedReward : PendingReward {
    int32_t questId = 0;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.QuestAchievedReward"; }
    std::string toString() const override { return PendingReward::toString() + " Q#" + std::to_string(questId); }
    bool equals(const PendingReward&) const override;
    static void describe(Describe<QuestAchievedReward>&);
};

struct MissionPendingReward : PendingReward {
    std::vector<Ref<const GrantableGeneric>> rewards;
    int32_t missionId = 0;
    double specId = 0;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.missions.MissionPendingReward"; }
    bool countsInInbox() const override { return false; }
    static void describe(Describe<MissionPendingReward>&);
};

// The daily reward of a players club subscription.
struct PlayerSubscriptionPendingReward : PendingReward {
    int32_t specId = 0, rewardSpecId = 0; // specs of the package and of the reward
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.PlayerSubscriptionPendingReward"; }
    std::string toString() const override;
    bool equals(const PendingReward&) const override;
    static void describe(Describe<PlayerSubscriptionPendingReward>&);
};

// Opens the mystery chest of its suit; friends have given all keys.
struct MysteryBoxPendingReward : PendingReward {
    std::string suit;
    std::vector<Ref<const GrantableGeneric>> rewards;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.social.data.MysteryBoxPendingReward"; }
    static void describe(Describe<MysteryBoxPendingReward>&);
};

// A turn of the prize wheel. The server has already decided the prize. The daily turn is offered at once, the one for a new level
// waits in the inbox.
struct PrizeWheelPendingReward : PendingReward {
    int32_t wedgeIndex = 0;
    std::vector<double> wedgeValues;
    int32_t activeDays = 0; // consecutive days on which the player has come
    bool levelUp = false;
    int32_t activeFriendsPrize = 0;
    int32_t vipPoints = 0, level = 0; // the player's values when this turn was given
    Ref<const social::GiftOffer> giftOffer; // a gift for friends that comes with the prize
    Value signedData; // sent with the post if the player shares the prize
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.data.PrizeWheelPendingReward"; }
    std::string toString() const override;
    bool equals(const PendingReward& other) const override { return equalsAs<PrizeWheelPendingReward>(other); }
    bool countsInInbox() const override { return levelUp; }
    static void describe(Describe<PrizeWheelPendingReward>&);
};

}
