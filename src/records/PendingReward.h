#pragma once
#include "base/Date.h"
#include "base/Value.h"
#include "records/GiftOffer.h"

namespace dataModel {

// A reward that waits in the player's inbox. Each kind is a class of its own, which says how the server calls it.
struct PendingReward : Record {
    PendingReward();
    Date created; // now, until the server says when

    virtual std::string_view rewardType() const { return {}; } // the server's name of the class
    virtual std::string toString() const { return {}; }
    // Whether both stand for one reward on the screen. The player's list tells rewards apart by isSameAs.
    virtual bool equals(const PendingReward& other) const { return created.isSet() && created == other.created; }
    bool isSameAs(const PendingReward& other) const { return rewardType() == other.rewardType() && created == other.created; }
    virtual bool countsInInbox() const { return true; }
    static void describe(Describe<PendingReward>&);

protected:
    // The usual rule of a class: the same kind, made at the same time.
    template <class T> bool equalsAs(const PendingReward& other) const
    {
        return dynamic_cast<const T*>(&other) && PendingReward::equals(other);
    }
};

// Granted by hand.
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

// Comes with the link that opened the game.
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
    uint32_t feedId = 0; // to share; 0: none
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.MoversListPendingReward"; }
    std::string toString() const override;
    bool equals(const PendingReward&) const override;
    static void describe(Describe<MoversListPendingReward>&);
};

struct QuestAchievedReward : PendingReward {
    int32_t questId = 0;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.QuestAchievedReward"; }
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

// Today's share of a subscription of the players club.
struct PlayerSubscriptionPendingReward : PendingReward {
    int32_t specId = 0, rewardSpecId = 0; // the package, and what it pays
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.rnx.PlayerSubscriptionPendingReward"; }
    std::string toString() const override;
    bool equals(const PendingReward&) const override;
    static void describe(Describe<PlayerSubscriptionPendingReward>&);
};

// Opens the mystery chest of its suit: friends have given all keys.
struct MysteryBoxPendingReward : PendingReward {
    std::string suit;
    std::vector<Ref<const GrantableGeneric>> rewards;
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.social.data.MysteryBoxPendingReward"; }
    static void describe(Describe<MysteryBoxPendingReward>&);
};

// A turn of the prize wheel, whose end is known already. The daily one is offered at once; one for a new level waits.
struct PrizeWheelPendingReward : PendingReward {
    int32_t wedgeIndex = 0;
    std::vector<double> wedgeValues;
    int32_t activeDays = 0; // in a row
    bool levelUp = false;
    int32_t activeFriendsPrize = 0;
    int32_t vipPoints = 0, level = 0; // of the player when it was won
    Ref<const social::GiftOffer> giftOffer; // for friends, beside the prize
    Value signedData; // for who shares it
    std::string_view rewardType() const override { return "com.vuviruzuvoruz.common.data.PrizeWheelPendingReward"; }
    bool countsInInbox() const override { return levelUp; }
    static void describe(Describe<PrizeWheelPendingReward>&);
};

}
