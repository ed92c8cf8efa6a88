#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "base/Numbers.h"
#include "records/IDataModel.h"
#include "records/Login.h"

namespace dataModel::spec {
struct SpecReference;
}

namespace dataModel {

struct Drink;

// A player's public data, as other players see them.
struct PlayerIdentity : Record, IDataModel {
    static constexpr std::string_view HOUSE_SUIT[] = {"HEARTS", "DIAMONDS", "CLUBS", "SPADES"};

    std::string userId = "0"; // ids of bots begin with "-"
    std::string lastName, imageUrl;
    std::string network, platform, networkUserId; // network is one of enums::Network; networkUserId is the player's id there
    std::string locale, houseSuit;
    Date lastLogin;
    Ref<const Login> currentLogin;
    bool _online = false;
    int32_t hoursSinceLogin = 0;

    // "Guest" for accounts of this game whose first name begins with that word.
    std::string firstName() const { return shown(_firstName); }
    std::string fullName() const { return shown(_fullName); }
    std::string abbreviatedName() const; // "Max P."
    bool isCalled(const std::string& part) const; // for searches: the name contains it, in any letter case
    void setFirstName(std::string name) { _firstName = std::move(name); }
    void setFullName(std::string name) { _fullName = std::move(name); }

    bool isLoggedInAsGuest() const;
    bool isBot() const { return userId.starts_with('-'); }
    bool hasImageUrl() const { return !imageUrl.empty(); }
    std::string getHouseSuit() const; // bots have one too
    void computeHoursSinceLogin(double serverTime); // epoch milliseconds
    // The address of the picture for an e-mail address, at the given avatar service.
    static std::string getGravatarImage(std::string_view service, std::string_view email);

    Ref<PlayerIdentity> clone() const; // a copy without the fields that change with time
    virtual std::string toString() const { return firstName() + ":" + userId; }
    static void describe(Describe<PlayerIdentity>&);

private:
    std::string shown(const std::string& name) const { return isLoggedInAsGuest() ? "Guest" : name; }
    std::string _firstName, _fullName;
};

// A friend, or the player whose profile is open.
struct PlayerSummary : PlayerIdentity {
    // INVITE: doesn't play this game yet.
    static constexpr const char *ONLINE = "online", *OFFLINE = "offline", *INVITE = "invite";
    static constexpr const char *PROFILE_CUSTOM_TEXT_BIRTHDAY = "BIRTHDAY", *PROFILE_CUSTOM_TEXT_LOCATION = "LOCATION",
                                *PROFILE_CUSTOM_TEXT_STATUS = "STATUS";

    std::string status; // one of these three
    bool suggestedBuddy = false;
    double chips = 0, xp = 0;
    uint32_t level = 0;
    int32_t vipPoints = 0;
    Dictionary<int32_t, Date> viralsSent; // by request spec: when the last request went to this friend
    int32_t tableSpecId = -1; // spec of the friend's current game; -1: none
    std::string gameSpecClass;
    bool profileIsPrivate = false;
    std::vector<std::string> availableGifts; // "chipGift", "socialSpin", "drink" ...
    std::string availableGiftName; // the first of availableGifts
    double inboundViralCTR = unset, outboundViralCTR = unset; // share of requests that are answered: from and to this friend
    int32_t unopenedMysteryChests = 0;
    Dictionary<std::string, std::string> profileCustomFields;
    Dictionary<std::string, double> balances; // by currency

    // Empty if the player hasn't filled it in.
    std::string locationText() const { return profileText(PROFILE_CUSTOM_TEXT_LOCATION); }
    std::string birthdayText() const { return profileText(PROFILE_CUSTOM_TEXT_BIRTHDAY); }
    std::string statusText() const { return profileText(PROFILE_CUSTOM_TEXT_STATUS); }
    Date getViralSentTime(int32_t requestSpecId) const;

    // -1, 0 or 1. Order: friends to invite (fewest chips first), offline friends, online friends. Don't sort with it: two equal
    // invitable friends give -1 in both directions.
    static int compare(const PlayerSummary&, const PlayerSummary&);
    static void sortForLists(std::vector<Ref<PlayerSummary>>&); // the opposite order: online friends first
    static void sortByLastName(std::vector<Ref<PlayerSummary>>&); // as the language of the game does
    static void describe(Describe<PlayerSummary>&);

private:
    std::string profileText(std::string_view name) const;
};

// A player at a blackjack table.
struct TablePlayer : PlayerIdentity {
    std::string tournamentClass; // how the player has entered the tournament: "FREE", "PREMIUM", "TOKEN" or "BOT"
    int32_t tournamentEntryId = 0; // the premium entry that the player has bought
    int32_t vipSpecId = 0;
    bool botsAllowed = true;
    std::vector<Ref<Drink>> activeDrinks;
    void removeDrink(int32_t instanceId, const spec::SpecReference&);
    static void describe(Describe<TablePlayer>&);
};

// A player at a table, as shown in the lobby.
struct GamePlayerIdentity : PlayerIdentity {
    double tableBalance = unset, seatNum = unset;
    std::string toString() const override;
    static void describe(Describe<GamePlayerIdentity>&);
};

// The player's current or last game room.
struct GameReference : Record {
    static constexpr const char *POKER_TABLE_SPEC = "com.vuviruzuvoruz.poker.data.PokerTableSpec",
                                *TABLE_SPEC = "com.vuviruzuvoruz.rnx.data.TableSpec", // blackjack
                                    *SLOTS_SPEC = "com.vuviruzuvoruz.slots.data.SlotMachineSpec",
                                *BINGO_SPEC = "com.vuviruzuvoruz.bingo.data.BingoLocationSpec";
    std::string gameSpecClass;
    uint32_t gameSpecId = 0, gameId = 0;
    static void describe(Describe<GameReference>&);
};

}
